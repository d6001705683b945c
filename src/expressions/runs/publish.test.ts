import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { withLoader } from './publish'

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
