import { renderHook } from '@testing-library/react-native'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { Turn, Turns } from '@/core/turns'
import { startTyping } from '@/core/ui'
import { useSheet } from '@/core/ui/opener'
import { withLoader } from './publish'

/** The work of a turn, which waits for the server or for somebody else. */
const begin = (work: Promise<unknown>, forServer = true) => {
  const turn = new Turn(new Turns())
  return turn.do(() => withLoader(turn, forServer ? work : turn.follow(() => work)))
}

test('slow work waits with its loading sign until the user has left the text box', async () => {
  jest.useFakeTimers()
  jest.spyOn(CustomAlert, 'isOpen').mockReturnValue(false)
  const show = jest.spyOn(LoaderModal, 'show').mockClear()
  const leaveBox = startTyping(() => {})
  const work = begin(new Promise((done) => setTimeout(done, 3000)))
  await jest.advanceTimersByTimeAsync(2000)
  expect(show).not.toHaveBeenCalled()
  leaveBox()
  await jest.advanceTimersByTimeAsync(1000)
  await work
  expect(show).toHaveBeenCalledTimes(1)
})

test('slow work does not come between somebody and the choice or signature that he is about', async () => {
  jest.useFakeTimers()
  jest.spyOn(CustomAlert, 'isOpen').mockReturnValue(false)
  const show = jest.spyOn(LoaderModal, 'show').mockClear()
  const sheet = await renderHook(useSheet)
  const work = begin(new Promise((done) => setTimeout(done, 3000)))
  await jest.advanceTimersByTimeAsync(2000)
  expect(show).not.toHaveBeenCalled()
  await sheet.unmount()
  await jest.advanceTimersByTimeAsync(1000)
  await work
  expect(show).toHaveBeenCalledTimes(1)
})

test.each([
  ['blocks the app', false, 1],
  ['leaves what the user is asked meanwhile', true, 0],
])('slow work %s', async (_, isAsked, loaders) => {
  jest.useFakeTimers()
  jest.spyOn(CustomAlert, 'isOpen').mockReturnValue(isAsked)
  const show = jest.spyOn(LoaderModal, 'show').mockClear()
  const work = begin(new Promise((done) => setTimeout(done, 3000)))
  await jest.advanceTimersByTimeAsync(3000)
  await work
  expect(show).toHaveBeenCalledTimes(loaders)
})

test.each([
  ['a server that does not answer shuts the user out for ten seconds', true, 1],
  ['a script that waits for somebody shuts nobody out', false, 0],
])('%s', async (_, forServer, loaders) => {
  jest.useFakeTimers()
  jest.spyOn(CustomAlert, 'isOpen').mockReturnValue(false)
  const show = jest.spyOn(LoaderModal, 'show').mockClear()
  const hide = jest.spyOn(LoaderModal, 'hide').mockClear()
  void begin(new Promise(() => {}), forServer)
  await jest.advanceTimersByTimeAsync(9000)
  expect(hide).not.toHaveBeenCalled()
  await jest.advanceTimersByTimeAsync(60_000)
  expect([show, hide].map(({ mock }) => mock.calls.length)).toEqual([loaders, loaders])
})
