export { ChooseLocationMap } from './ChooseLocationMap'
export { FormMap } from './FormMap'
export { RecordMap } from './RecordMap'
