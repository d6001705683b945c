export { ChooseLocationMap } from './ChooseLocationMap'
export { FormMap } from './FormMap'
export { latitudeDelta, longitudeDelta } from './markers'
export { RecordMap } from './RecordMap'
