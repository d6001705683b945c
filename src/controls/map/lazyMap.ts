import { lazyPart } from '@/core/ui'

export const RecordMap = lazyPart(async () => ({ default: (await import('./RecordMap')).RecordMap }))
