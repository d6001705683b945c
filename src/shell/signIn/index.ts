import './inForms'

export { enrolCard } from './biometrics'
export { ChooseScanQr } from './ChooseScanQr'
export { Login } from './Login'
