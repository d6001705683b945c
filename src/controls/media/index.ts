import type { FieldMeta } from '@/core/types'
import { lazyPart } from '@/core/ui'

export { AudioPlayer } from './AudioPlayer'
export { AudioRecordModal } from './AudioRecordModal'
export { showMedia } from './showMedia'
export { VideoPlayerModal } from './VideoPlayerModal'

interface Props {
  item: FieldMeta
}
const recordings = () => import('./recordings')

// Players and recorders are loaded with the first field that needs them.
export const VideoPlayer = lazyPart<Props>(async () => ({ default: (await import('./VideoPlayer')).VideoPlayer }))
export const AudioRecorder = lazyPart<Props>(async () => ({ default: (await recordings()).AudioRecorder }))
export const AudioRecorderComp = lazyPart<Props>(async () => ({ default: (await recordings()).AudioRecorderComp }))
export const StoredSound = lazyPart<Props>(async () => ({ default: (await recordings()).StoredSound }))
