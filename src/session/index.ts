export { addBoundary, handleAreaEvent, sendLocalNotification } from './attendance'
export * from './commands'
export * from './company'
export * from './configValue'
export * from './dataViews'
export { endSession, onSessionEnd, type SessionEnd } from './end'
export { installFirstMenu } from './firstMenu'
export { getStandartData } from './indicators'
export { clearCasheGlob } from './kept'
export {
  type Credentials,
  isCurrentPassword,
  loginRequest,
  passwordChanged,
  registerDevice,
  sendLoginRequest,
} from './login'
export * from './metadata'
export { handleFromNotification } from './notificationTarget'
export { pushChannel } from './pushChannel'
export * from './pushToken'
export * from './signIn'
export { nextSignIn, type SignInEvent, type SignInState, useSignIn } from './signInState'
export * from './startup'
export { checkSystemConfig, compareAppVersion, isUpdateRequired } from './systemCheck'
export { fileDownload, getCustomerAddress, getCustomerConfig } from './tenant'
export { setCustomerConfig, setServerUrls } from './tenantSettings'
export * from './viewLog'
