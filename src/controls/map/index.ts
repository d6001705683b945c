import { lazyPart } from '@/core/ui'

export { coordinateField } from './coordinates'
export const ChooseLocationMap = lazyPart(async () => ({
  default: (await import('./ChooseLocationMap')).ChooseLocationMap,
}))
export const FormMap = lazyPart(async () => ({ default: (await import('./FormMap')).FormMap }))
export const RecordMap = lazyPart(async () => ({ default: (await import('./RecordMap')).RecordMap }))
