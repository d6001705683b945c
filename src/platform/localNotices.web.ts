export const prepareNotices = async () => {}

/** Only where the user has allowed notices: a page that asks out of the blue is refused for good. */
export const showNotice = async (title: string, body: string) => {
  if (typeof Notification === 'function' && Notification.permission === 'granted') new Notification(title, { body })
}

export const clearBadge = async () => {}
