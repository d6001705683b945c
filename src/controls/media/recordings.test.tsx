import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react-native'
import { newScreenTicket } from '@/core/screenTicket'
import { startRecording } from '@/platform/microphone'
import { Field, type FieldPlace, PlaceContext, recordPlace } from '../field'
import { spokenIn, unreadIn } from '../input'
import '..'
import { useRecorder } from './useRecorder'

jest.mock('@/platform/sound', () => ({ openSound: () => ({ close: () => {} }) }))
jest.mock('@/platform/microphone', () => ({ startRecording: jest.fn() }))

const sound = { path: 'file:///a.mp3', size: 1, extension: 'mp3' }
const stop = jest.fn(async () => sound)
beforeEach(() => {
  jest.mocked(startRecording).mockResolvedValue({ stop, length: () => 0 } as never)
})

const open = async (take: jest.Mock, value = '', rendertype = 'recordAudio', kind: FieldPlace['kind'] = 'form') => {
  const place = { ...recordPlace({ f: value }), take, kind }
  const field = {
    paramrealpath: 'f',
    labelname: 'Note',
    datatype: rendertype === 'recordAudio' ? 'file' : 'string',
    rendertype,
  }
  await render(
    <PlaceContext.Provider value={place}>
      <Field field={field} />
    </PlaceContext.Provider>,
  )
  return place
}
const press = async (name: RegExp) => fireEvent.press(await screen.findByRole('button', { name }))

test.each<FieldPlace['kind']>(['form', 'rowEditor'])(
  'no record is saved without what is said into the microphone: from there it goes to the %s at once',
  async (kind) => {
    const take = jest.fn()
    const place = await open(take, '', 'recordAudio', kind)
    const lacks = () => [spokenIn((one) => one === place), unreadIn((one) => one === place)]
    await press(/Дуу бичих/)
    const recording = [['Note'], expect.stringMatching(/^Note: .*зогсоо/)]
    await waitFor(() => expect([lacks(), lacks()]).toEqual([recording, recording]))
    // The device takes its time to write it.
    stop.mockReturnValueOnce(new Promise(() => {}))
    await press(/Зогсоох/)
    await waitFor(() => expect([take.mock.calls.length, ...lacks()]).toEqual([1, [], undefined]))
    await press(/Дуу бичих/)
    await waitFor(() => expect(lacks()).toEqual(recording))
    // As when a notice is opened, or another tab of the form.
    newScreenTicket()
    await screen.unmount()
    await waitFor(() => expect(take).toHaveBeenCalledTimes(2))
  },
)

test('a recording can be stopped, and comes, also where a script has locked its field meanwhile', async () => {
  const take = jest.fn()
  const place = await open(take)
  await press(/Дуу бичих/)
  await screen.findByRole('button', { name: /Зогсоох/ })
  place.expression = () => ({ fdisable: 'disable' })
  await act(() => place.publish())
  await press(/Зогсоох/)
  await waitFor(() => expect(take).toHaveBeenCalledTimes(1))
})

test.each(['mp3', 'm4a'])(
  'where somebody has spoken in place of writing, a recording as %s is played',
  async (kind) => {
    await open(jest.fn(), `storage/uploads/1.${kind}`, 'inputOrAudio')
    expect(await screen.findByRole('button', { name: /Тоглуулах/ })).toBeTruthy()
  },
)

test('a microphone that wakes up only when its field has gone does not go on listening', async () => {
  const discard = jest.fn()
  let wake = (_: unknown) => {}
  jest.mocked(startRecording).mockReturnValueOnce(new Promise((resolve) => (wake = resolve as never)))
  const { result, unmount } = await renderHook(() => useRecorder(() => {}))
  void result.current.start()
  await unmount()
  wake({ discard })
  await waitFor(() => expect(discard).toHaveBeenCalled())
})
