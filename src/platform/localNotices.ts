import {
  AndroidImportance,
  AndroidNotificationPriority,
  scheduleNotificationAsync,
  setBadgeCountAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications'

const channelId = '1'

/** Notices of the app itself: they show while it is open, too. */
export const prepareNotices = async () => {
  setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: false,
    }),
  })
  await setNotificationChannelAsync(channelId, {
    name: 'Boundary Channel',
    description: 'A channel to categorise your notifications',
    sound: 'default',
    importance: AndroidImportance.HIGH,
    enableVibrate: true,
  })
}

export const showNotice = async (title: string, body: string) => {
  const content = { title, body, sound: 'default', priority: AndroidNotificationPriority.MAX }
  await scheduleNotificationAsync({ content, trigger: { channelId } })
}

/** Phones get the server's notices from the push service, which shows them. */
export const noticeOutside = (_title: string, _body: string, _pressed: () => void): boolean => true
export const askForNotices = () => {}

/** The count of unread notices on the app's icon goes: with the app open, the user sees them. */
export const clearBadge = () => setBadgeCountAsync(0)
