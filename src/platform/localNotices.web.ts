export const prepareNotices = async () => {}

const areAllowed = () => typeof Notification === 'function' && Notification.permission === 'granted'

/** Only where the user has allowed notices: a page that asks out of the blue is refused for good. */
export const showNotice = async (title: string, body: string) => {
  if (areAllowed()) new Notification(title, { body })
}

/** The browser's own notice, for a page that is not looked at. False where the page has to show it itself. */
export const noticeOutside = (title: string, body: string, pressed: () => void): boolean => {
  if (!areAllowed() || document.visibilityState === 'visible') return false
  const notice = new Notification(title, { body })
  notice.onclick = () => {
    window.focus()
    notice.close()
    pressed()
  }
  return true
}

/** To be called while the user presses something: only then do browsers ask. */
export const askForNotices = () => {
  if (typeof Notification === 'function' && Notification.permission === 'default') void Notification.requestPermission()
}

export const clearBadge = async () => {}
