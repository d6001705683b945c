export { checkDisabled, checkIsShow } from './state'
