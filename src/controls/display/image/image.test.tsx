import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { whileWaiting } from '@/core/dialogs'
import type { Dict, FieldMeta } from '@/core/types'
import { openDocument } from '@/platform/documents'
import { PlaceContext, type RecordPlace, recordPlace } from '../../field/place'
import { ImageViewer, RenderImage } from '..'
import { getErrorImages } from './picture'
import { RenderMultiAvatar } from './RenderMultiAvatar'

jest.mock('@/platform/documents', () => ({ openDocument: jest.fn(async () => true) }))

const draw = (place: RecordPlace, item: FieldMeta) =>
  render(
    <PlaceContext.Provider value={place}>
      <RenderImage item={{ paramrealpath: 'photo', labelname: 'Photo', rendertype: 'image', ...item }} />
    </PlaceContext.Provider>,
  )
const source = () => screen.root!.queryAll(({ type }) => type === 'Image')[0]?.props.source

test('a picture that cannot be loaded gives way to the fallback, and a new one is tried again', async () => {
  const record: Dict = { photo: 'https://a.mn/gone.png' }
  const place = recordPlace(record)
  await draw(place, {})
  const first = screen.root!.queryAll(({ type }) => type === 'Image')[0]
  await fireEvent(first, 'error')
  expect(source()).not.toHaveProperty('uri', record.photo)
  record.photo = 'https://a.mn/new.png'
  await act(async () => place.publish())
  expect(source()).toHaveProperty('uri', record.photo)
})

test('of several people whoever has no portrait, or one that is lost, has the picture that stands for people', async () => {
  const place = recordPlace({ photo: 'storage/uploads/a.png,storage/uploads/b.png' }, { kind: 'listRow' })
  await render(
    <PlaceContext.Provider value={place}>
      <RenderMultiAvatar item={{ paramrealpath: 'photo', errorimage: 'avatar' }} />
    </PlaceContext.Provider>,
  )
  const portraits = () => screen.root!.queryAll(({ type }) => type === 'Image')
  await fireEvent(portraits()[0], 'error')
  expect(portraits().map(({ props }) => props.source)).toEqual([
    getErrorImages('avatar'),
    { uri: expect.stringContaining('b.png') },
  ])
})

test('a file of the record whose picture cannot be loaded shows none', async () => {
  const values = { uploadedfiles: [{ id: '1', physicalpath: 'https://a.mn/gone.png' }] }
  await draw(recordPlace({}, { values: () => values }), { rendertype: 'multiFile' })
  expect(source()).toHaveProperty('uri', 'https://a.mn/gone.png')
  await fireEvent(screen.root!.queryAll(({ type }) => type === 'Image')[0], 'error')
  expect(source()).not.toHaveProperty('uri', 'https://a.mn/gone.png')
})

test.each([
  ['form', 1],
  ['listRow', 0],
] as const)('files can be added in forms, not in the rows of a list: %s', async (kind, ways) => {
  await draw(recordPlace({}, { kind, file: jest.fn() }), { rendertype: 'multiFile' })
  expect(screen.queryAllByLabelText('Файл хавсаргах')).toHaveLength(ways)
})

test('a file added by mistake is taken out again; one that the record has already stays', async () => {
  const files = [
    { id: '1', filename: 'old.pdf' },
    { id: '2', filename: 'wrong.pdf', isNew: true },
  ]
  const file = jest.fn()
  await draw(recordPlace({}, { file, values: () => ({ uploadedfiles: files }) }), { rendertype: 'multiFile' })
  expect(screen.queryAllByLabelText(/^Устгах/)).toHaveLength(1)
  await fireEvent.press(screen.getByLabelText('Устгах: wrong.pdf'))
  expect(file).toHaveBeenCalledWith(expect.anything(), 'remove', files[1])
})

test.each([
  ['the first place', '1', 'Б'],
  ['the place after a title', '2', 'Д'],
  ['the place after a pencil', '3', 'Т'],
])('somebody without a portrait in %s has the letter of his name', async (_, position, letter) => {
  const record = { photo: '', title: 'Ажил', two: 'Батаа', three: 'О.Дорж', four: 'Туяа' }
  const at = (paramrealpath: string, themepositionno: string) => ({ paramrealpath, themepositionno })
  const ShowColumn = [at('title', '1'), at('two', '2'), at('three', '3'), at('four', '4')]
  ShowColumn[Number(position) - 1].paramrealpath = 'photo'
  const place = recordPlace(record, { kind: 'listRow', config: () => ({ isDataView: '1', ShowColumn }) })
  await draw(place, { rendertype: 'avatar', position })
  screen.getByText(letter)
})

test.each([
  ['', 'Нэмэх'],
  ['storage/a.png', 'Засах'],
])('the way to a photo is called by what it does: "%s"', async (photo, word) => {
  await draw(recordPlace({ photo }, { file: jest.fn() }), { rendertype: 'editImage' })
  screen.getByText(word)
})

test('a file that was just picked shows before the server has it', async () => {
  const own = { paramrealpath: 'photo', photolocal: 'file:///photo.jpg' }
  await draw(recordPlace({ photo: 'storage/1.jpg' }, { config: () => ({ showFields: [own] }) }), {})
  expect(source()).toHaveProperty('uri', 'file:///photo.jpg')
})

test.each([
  ['a/photo_sm.png', 'a/photo_mid.png'],
  ['a/logo_small.png', 'a/logo_small.png'],
])('of %s the viewer shows %s', async (path, larger) => {
  const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }
  await render(<ImageViewer />, {
    wrapper: ({ children }) => <SafeAreaProvider initialMetrics={metrics}>{children}</SafeAreaProvider>,
  })
  await act(async () => ImageViewer.show(null, null, 0, path))
  await waitFor(() => expect(source()).toHaveProperty('uri', expect.stringContaining(larger)), { timeout: 5000 })
  // Nobody is left before a black page.
  await fireEvent(screen.root!.queryAll(({ type }) => type === 'Image')[0], 'error')
  screen.getByText('Файлыг нээж чадсангүй')
  await act(async () => ImageViewer.hide())
})

test.each<[string, FieldMeta, Dict, unknown, photo?: string]>([
  ['opens', {}, {}, 'view'],
  ['takes another', { chooseimage: '1' }, {}, 'pick'],
  ['opens the camera', { chooseimage: 2 }, {}, 'takePhoto'],
  ['only opens on a screen for viewing', { chooseimage: '1' }, { actiontype: 'view' }, 'view'],
  ['that is still to come takes one', { rendertype: 'editImage' }, {}, 'pick', ''],
])('a press on a picture %s', async (_, members, config, action, photo = 'https://a.mn/1.png') => {
  const file = jest.fn()
  const opened = jest.spyOn(ImageViewer, 'show').mockReset()
  await draw(recordPlace({ photo }, { file, config: () => config }), members)
  await fireEvent.press(screen.getByRole('button', { name: 'Photo' }))
  expect(file.mock.calls.map(([, asked]) => asked)).toEqual(action === 'view' ? [] : [action])
  expect(opened.mock.calls.length).toBe(action === 'view' ? 1 : 0)
})

test('the picture of a template is one in the rows of a form, too; without a template a file has its name', async () => {
  const place = recordPlace({ photo: 'storage/uploads/a.png' }, { kind: 'groupRow', file: jest.fn() })
  await draw(place, { rendertype: undefined, datatype: 'image' })
  expect([!!source(), screen.queryByText('a.png')]).toEqual([true, null])
  await draw(place, { rendertype: undefined, datatype: 'file' })
  expect(screen.getByText('a.png')).toBeTruthy()
})

test('a picture may be no button, and a missing one is none', async () => {
  const file = jest.fn()
  await draw(recordPlace({ photo: 'https://a.mn/1.png' }, { file }), { onPressImage: '0' })
  expect(screen.queryByRole('button')).toBeNull()
  await draw(recordPlace({ photo: '' }, { file }), {})
  expect(screen.queryByRole('button')).toBeNull()
})

test("a form shows a file's name, with the ways to change and remove it only where it may be edited", async () => {
  const file = jest.fn()
  const record = { photo: 'storage/a/contract.pdf' }
  await draw(recordPlace(record, { file }), { rendertype: '' })
  await fireEvent.press(screen.getByText('contract.pdf'))
  expect(openDocument).toHaveBeenCalledWith(
    expect.stringContaining('contract.pdf'),
    'pdf',
    expect.anything(),
    whileWaiting,
  )
  await fireEvent.press(screen.getByRole('button', { name: /Устгах.*contract/ }))
  expect(file.mock.calls.map(([, action]) => action)).toEqual(['remove'])
  await draw(recordPlace(record, { file, config: () => ({ actiontype: 'view' }) }), { rendertype: '' })
  expect(screen.getAllByRole('button')).toHaveLength(1)
})
