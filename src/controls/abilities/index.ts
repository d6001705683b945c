// What fields can do of themselves, the same wherever they stand. A place only says where that is.
export { type CountStep, counterClick, onCountChange } from './counts'
export { extensionOf, filesIn, openFile, openFiles, showFileType } from './files'
export { takePosition } from './position'
export { handleButtonPress, isOffered, pressButton, pressField, readCode, registerButtons } from './press'
