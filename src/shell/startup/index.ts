export { AppStateWatcher } from './AppStateWatcher'
export { ModalHost } from './ModalHost'
export { StartupSplash } from './StartupSplash'
export { UpdateScreen } from './UpdateScreen'
