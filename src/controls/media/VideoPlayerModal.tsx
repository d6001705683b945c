import { appDialog } from '@/core/dialogs'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { Layer, lazyPart } from '@/core/ui'
import { endViewTime } from '@/session'

const VideoPlayerView = lazyPart(() => import('./VideoPlayerView'))

export interface VideoContent {
  address: string
  /** The record that the file belongs to; it may say where the video starts. */
  record?: Dict | null
}
const dialog = appDialog<VideoContent>()

const show = (address: string, record?: Dict | null) => dialog.open({ address, record })
const hide = () => {
  dialog.close()
  endViewTime()
}

const Host = () => {
  const content = dialog.useContent()
  return content ? (
    <Layer place="full" shade="#000" label={translate('video')} onClose={hide}>
      <VideoPlayerView {...content} onClose={hide} />
    </Layer>
  ) : null
}

/** The one full-screen player of videos. */
export const VideoPlayerModal = Object.assign(Host, { show, hide })
