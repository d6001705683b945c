export { ChooseScanQr } from './ChooseScanQr'
export { Login } from './Login'
