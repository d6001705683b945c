import { File } from 'expo-file-system'
import { LoaderModal } from '@/core/dialogs'
import { ImageViewer } from '../display/image/ImageViewer'
import { recordPlace } from '../field'
import { openFile, openFiles } from './files'

jest.mock('expo-file-system', () => ({
  File: Object.assign(jest.fn(), { preview: jest.fn(async () => {}), downloadFileAsync: jest.fn() }),
  Paths: {},
}))
jest.mock('react-native/Libraries/Components/ToastAndroid/ToastAndroid', () => ({ default: { show: jest.fn() } }))

test('a document that takes its time says so; who stops waiting is not shown it later', async () => {
  let arrive = () => {}
  jest.mocked(File.downloadFileAsync).mockImplementation(() => new Promise<any>((done) => (arrive = done as never)))
  const [busy, ready] = [jest.spyOn(LoaderModal, 'show'), jest.spyOn(LoaderModal, 'hide')]
  const open = () => openFiles(recordPlace({}), [], { physicalpath: 'https://erp.mn/1.pdf' })
  const first = open()
  expect([busy, ready].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  arrive()
  expect([await first, ready.mock.calls.length]).toEqual([true, 1])

  const second = open()
  busy.mock.lastCall![0]!()
  // Once more, it must not meet the first one in its place.
  expect(jest.mocked(File.downloadFileAsync).mock.lastCall![2]?.signal?.aborted).toBe(true)
  arrive()
  expect(await second).toBe(false)
  expect(File.preview).toHaveBeenCalledTimes(1)
})

test('a row without its file opens no empty viewer', async () => {
  const viewer = jest.spyOn(ImageViewer, 'show').mockImplementation(() => {})
  const open = (file: string) => openFile(recordPlace({ file }, { kind: 'listRow' }), { paramrealpath: 'file' })
  await open('')
  expect(viewer).not.toHaveBeenCalled()
  await open('uploads/1.png')
  expect(viewer).toHaveBeenCalledTimes(1)
})
