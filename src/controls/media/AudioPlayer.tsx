import { appDialog } from '@/core/dialogs'
import { translate } from '@/core/language'
import { Layer, lazyPart } from '@/core/ui'
import { endViewTime } from '@/session'

const AudioPlayerView = lazyPart(() => import('./AudioPlayerView'))

export interface SoundContent {
  address: string
  fileName?: string
}
const dialog = appDialog<SoundContent>()

const show = (address: string, fileName?: string) => dialog.open({ address, fileName })
const hide = () => {
  dialog.close()
  endViewTime()
}

const Host = () => {
  const content = dialog.useContent()
  return content ? (
    <Layer label={translate('audioPlayer')} onClose={hide}>
      <AudioPlayerView key={content.address} {...content} onClose={hide} />
    </Layer>
  ) : null
}

/** The one window that plays a file's sound. */
export const AudioPlayer = Object.assign(Host, { show, hide })
