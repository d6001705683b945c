import { appConfig } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { replaceRoute } from '@/core/navigationRef'
import { isOn } from '@/core/values'

/**
 * The first screen when a notice brought the user here. `mode` says what the first screen would otherwise be. The
 * notice is used up; `notificationOpened` tells the way back that the menu lies below its form.
 */
export const handleFromNotification = (mode: 'home' | 'bigMenu'): void => {
  const { notificationLoginAfter: target, notification, bigMenus } = globValue
  globValue.notificationLoginAfter = null
  if (!isOn(target?.onlyAlert)) {
    globValue.notificationOpened = true
    replaceRoute('Home', target)
    return
  }
  CustomAlert.show({ message: notification?.data?.fullMessage, messageTitle: 'Мэдэгдэл' })
  if (mode === 'home') replaceRoute('Home', { item: bigMenus })
  else replaceRoute('BigMenu', { menus: bigMenus, menuKey: appConfig.menuPageKey })
}
