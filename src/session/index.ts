export {
  addBoundary,
  areasForgotten,
  attendanceNow,
  handleAreaEvent,
  isAtWork,
  sendAttendance,
  setAttendance,
  watchWhenAllowed,
} from './attendance'
export { type ChangeEnd, type ChangeOptions, sendChange } from './change'
export * from './commands'
export * from './company'
export * from './configValue'
export * from './dataViews'
export { endSession, onSessionEnd } from './end'
export { forgetFingerPrint, forgetFormerApp, isFingerPrintKept } from './fingerPrint'
export { installFirstMenu } from './firstMenu'
export * from './indicators'
export { clearCasheGlob } from './kept'
export type { Credentials } from './login'
export * from './metadata'
export { handleFromNotification, remindOfNotice, runNotification, showPushMessage, takeNotice } from './notifications'
export * from './otherAccounts'
export * from './profile'
export { installPushOrders, openPushSocket, pushChannel } from './pushChannel'
export * from './pushToken'
export * from './signIn'
export { useSignIn } from './signInState'
export * from './startup'
export { checkSystemConfig, isUpdateRequired, useUpdateRequired } from './systemCheck'
export { getCustomerAddress } from './tenant'
export { setCustomerConfig } from './tenantSettings'
export * from './viewLog'
