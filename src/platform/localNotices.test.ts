import { scheduleNotificationAsync, setNotificationChannelAsync, setNotificationHandler } from 'expo-notifications'
import type * as localNotices from './localNotices'

jest.mock('expo-notifications', () => ({
  AndroidImportance: { HIGH: 6 },
  AndroidNotificationPriority: { MAX: 'max' },
  scheduleNotificationAsync: jest.fn(async () => {}),
  setNotificationChannelAsync: jest.fn(async () => {}),
  setNotificationHandler: jest.fn(),
}))
const { prepareNotices, showNotice } = jest.requireActual<typeof localNotices>('./localNotices')

test('a notice of the app is shown and heard at once, also while the app is open', async () => {
  await prepareNotices()
  await showNotice('Ирц', 'Ирлээ')
  const { handleNotification } = jest.mocked(setNotificationHandler).mock.lastCall![0]!
  expect(await handleNotification({} as never)).toMatchObject({ shouldShowBanner: true, shouldPlaySound: true })
  // Android shows nothing in a channel that was not made.
  const [channelId] = jest.mocked(setNotificationChannelAsync).mock.lastCall!
  expect(scheduleNotificationAsync).toHaveBeenCalledWith({
    content: expect.objectContaining({ title: 'Ирц', body: 'Ирлээ', sound: 'default' }),
    trigger: { channelId },
  })
})
