export { ChooseLocationMap } from './ChooseLocationMap'
export { coordinateField, FormMap } from './FormMap'
export { RecordMap } from './RecordMap'
