import type { FieldMeta } from '@/core/types'
import { later } from '@/core/ui'

export { AudioPlayer } from './AudioPlayer'
export { AudioRecordModal } from './AudioRecordModal'
export { showMedia } from './showMedia'
export { VideoPlayerModal } from './VideoPlayerModal'

interface Props {
  item: FieldMeta
}
const recordings = () => import('./recordings')

// Players and recorders are loaded with the first field that needs them.
export const VideoPlayer = later<Props>(async () => ({ default: (await import('./VideoPlayer')).VideoPlayer }))
export const AudioRecorder = later<Props>(async () => ({ default: (await recordings()).AudioRecorder }))
export const AudioRecorderComp = later<Props>(async () => ({ default: (await recordings()).AudioRecorderComp }))
export const StoredSound = later<Props>(async () => ({ default: (await recordings()).StoredSound }))
