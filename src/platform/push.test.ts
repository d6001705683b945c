import { clearLastNotificationResponse, getLastNotificationResponse, requestPermissionsAsync } from 'expo-notifications'
import type * as push from './push'

let press: (response: unknown) => void
jest.mock('expo-notifications', () => ({
  IosAuthorizationStatus: { PROVISIONAL: 3 },
  addNotificationResponseReceivedListener: (listener: typeof press) => {
    press = listener
  },
  clearLastNotificationResponse: jest.fn(),
  getLastNotificationResponse: jest.fn(),
  requestPermissionsAsync: jest.fn(),
}))
const { askPushPermission, onNoticePressed } = jest.requireActual<typeof push>('./push')

const notice = (identifier: string, trigger: object | null) => ({
  notification: { request: { identifier, trigger, content: { data: { id: '7' } } } },
})

test('each notice that the server has sent is opened once, also the one that has started the app', () => {
  const apple = notice('a', { type: 'push', payload: { notId: '5' } })
  const google = notice('b', { type: 'push', remoteMessage: { data: { notId: '6' } } })
  jest.mocked(getLastNotificationResponse).mockReturnValue(apple as never)
  const pressed = jest.fn()
  onNoticePressed(pressed)
  // Not again at the next start.
  expect(clearLastNotificationResponse).toHaveBeenCalled()
  press(apple)
  press(google)
  press(notice('of the app itself', null))
  expect(pressed.mock.calls).toEqual([[{ data: { id: '7', notId: '5' } }], [{ data: { id: '7', notId: '6' } }]])
})

test.each([
  [{ granted: true }, true],
  [{ granted: false, ios: { status: 3 } }, true],
  [{ granted: false, ios: { status: 1 } }, false],
])('%j allows notices: %s', async (answer, isAllowed) => {
  jest.mocked(requestPermissionsAsync).mockResolvedValue(answer as never)
  expect(await askPushPermission()).toBe(isAllowed)
})
