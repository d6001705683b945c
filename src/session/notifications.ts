import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { appConfig } from '@/core/config'
import { CustomAlert, showToast, WidgetModal, whileWaiting } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translate } from '@/core/language'
import { replaceRoute } from '@/core/navigationRef'
import { serverData } from '@/core/request'
import { isSignedIn, loginUserInfo } from '@/core/sessionUser'
import type { MenuItem } from '@/core/types'
import { firstRecord, isBlank, isOn } from '@/core/values'
import { askForNotices, noticeOutside } from '@/platform/localNotices'
import type { PushMessage } from '@/platform/push'
import { onSessionEnd } from './end'
import { lastUser } from './lastUser'
import { senNoticationReadRequest } from './pushToken'

const tell = ({ data }: MenuItem | PushMessage) =>
  CustomAlert.show({ message: data?.fullMessage, messageTitle: 'Мэдэгдэл', lasting: true })

/** A notice that was pressed while nobody was signed in waits for the one to whom it was sent. */
const keepForLater = (work: object) => {
  globValue.notificationLoginAfter = { ...work, forUser: lastUser()?.id }
}

/** The notice pressed last. When its screen is still loading as the session ends, the next sign-in opens it again. */
let opening: { work: object; navigated: unknown } | undefined
onSessionEnd((reason) => {
  const isOnItsWay = globValue.runNextScreen && opening?.navigated === globValue.navigated
  if (reason === 'lost' && isOnItsWay) keepForLater(opening!.work)
  opening = undefined
})

/** What the waiting notice wants of the first screen. It is used up, also when somebody else has signed in. */
export const takeNotice = () => {
  const { notificationLoginAfter: waiting } = globValue
  globValue.notificationLoginAfter = null
  if (isBlank(waiting)) return undefined
  const isMeant = isBlank(waiting.forUser) || String(waiting.forUser) === String(loginUserInfo?.id)
  return isMeant ? waiting : undefined
}

/**
 * The first screen when a notice brought the user here. `mode` says what the first screen would otherwise be;
 * `notificationOpened` tells the way back that the menu lies below the notice's form.
 */
export const handleFromNotification = (notice: MenuItem, mode: 'home' | 'bigMenu'): void => {
  const { bigMenus } = globValue
  if (!isOn(notice.onlyAlert)) {
    globValue.notificationOpened = true
    globValue.selectDataViewItemValue = notice.json
    replaceRoute('Home', notice)
    return
  }
  if (mode === 'home') replaceRoute('Home', { item: bigMenus })
  else replaceRoute('BigMenu', { menus: bigMenus, menuKey: appConfig.menuPageKey })
  tell(notice)
}

/** Opens the record that the notice is about; without one, its text is all there is. */
export const callnotifProcess = async (message: PushMessage, signal?: AbortSignal): Promise<void> => {
  const parameters = { notificationId: message.data?.notId }
  const { response } = await serverData('OMS_NOTIFICATION_GET_LIST_004', parameters, 'dev', { signal })
  if (response.status !== 'success') return
  const id = firstRecord(response.result)?.processmetadataid
  if (isBlank(id)) {
    if (isSignedIn()) tell(message)
    else keepForLater({ ...message, onlyAlert: '1' })
    return
  }
  const process = { actionmetatypeid: ACTION_TYPE_ID.PROCESS, metadataid: id, actionmetadataid: id }
  const record = { id: message.data?.id }
  const target = { ...process, translatedname: '', item: { ...record, ...process }, json: record, message }
  if (!isSignedIn()) {
    keepForLater(target)
    return
  }
  CustomAlert.dropQuestion()
  WidgetModal.dropChoice()
  navigator.open(target.item, record)
  // Not before: the screen that is left has a pressed row of its own.
  globValue.selectDataViewItemValue = record
  opening = { work: target, navigated: globValue.navigated }
}

/** The user has pressed a notice. */
export const runNotification = async (message: PushMessage): Promise<void> => {
  globValue.notification = message
  senNoticationReadRequest(message, loginUserInfo).catch(() => {})
  if (isBlank(message.data?.notId)) {
    if (isSignedIn()) tell(message)
    else keepForLater({ ...message, onlyAlert: '1' })
    return
  }
  // The user has been told of a failure.
  await whileWaiting((signal) => callnotifProcess(message, signal).catch(() => {}))
  globValue.notification = ''
}

/** Shows a notice again whose place on the screen something else has taken. */
export const remindOfNotice = (notice: MenuItem): void => showPushMessage(notice.message ?? notice)

/** A notice has come while the app is open. */
export const showPushMessage = (message: PushMessage): void => {
  const text = message.data?.fullMessage ?? ''
  const open = () => void runNotification(message)
  const title = translate('Мэдэгдэл')
  if (noticeOutside(title, text, open)) return
  const pressed = () => {
    askForNotices()
    open()
  }
  showToast({ title, text, onPress: pressed })
}
