import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { startTyping } from '@/core/ui'
import { withLoader } from './publish'

test('slow work waits with its loading sign until the user has left the text box', async () => {
  jest.useFakeTimers()
  jest.spyOn(CustomAlert, 'isOpen').mockReturnValue(false)
  const show = jest.spyOn(LoaderModal, 'show').mockClear()
  const leaveBox = startTyping(() => {})
  const work = withLoader(new Promise((done) => setTimeout(done, 3000)))
  jest.advanceTimersByTime(2000)
  expect(show).not.toHaveBeenCalled()
  leaveBox()
  jest.advanceTimersByTime(1000)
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
  const work = withLoader(new Promise((done) => setTimeout(done, 3000)))
  jest.advanceTimersByTime(3000)
  await work
  expect(show).toHaveBeenCalledTimes(loaders)
})

test('a script that waits for ever does not shut the user out', () => {
  jest.useFakeTimers()
  jest.spyOn(CustomAlert, 'isOpen').mockReturnValue(false)
  const hide = jest.spyOn(LoaderModal, 'hide').mockClear()
  void withLoader(new Promise(() => {}))
  jest.advanceTimersByTime(30_000)
  expect(hide).not.toHaveBeenCalled()
  jest.advanceTimersByTime(60_000)
  expect(hide).toHaveBeenCalledTimes(1)
})
