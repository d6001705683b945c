import './inForms'

export { ChooseScanQr } from './ChooseScanQr'
export { Login } from './Login'
