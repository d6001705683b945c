export { ChooseLocationMap } from './ChooseLocationMap'
export { coordinateField } from './coordinates'
export { FormMap } from './FormMap'
export { RecordMap } from './lazyMap'
