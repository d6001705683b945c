import { appDialog, askFirst } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord } from '@/core/types'
import { lazyPart, Sheet } from '@/core/ui'
import type { newRecorder } from './useRecorder'

const AudioRecordView = lazyPart(() => import('./AudioRecordView'))

export interface RecorderContent {
  /** Gets the recording when the user sends it. */
  take: (file: AttachmentRecord) => unknown
  /** Lasts as long as the window is open, whatever that has to move into. */
  recorder?: ReturnType<typeof newRecorder>
}
const dialog = appDialog<RecorderContent>(({ recorder }) => recorder?.end())

/** Lets the user speak, listen and send. Closed without that, nothing is kept. */
const show = (take: RecorderContent['take']) => dialog.open({ take })
const hide = () => dialog.close()

const Host = () => {
  useLanguage()
  const content = dialog.useContent()
  const leave = () => askFirst(content?.recorder?.holdsSound() ? 'leaveUnsaved' : undefined, hide)
  return content ? (
    <Sheet title={translate('recordAudio')} onClose={leave}>
      <AudioRecordView content={content} onClose={hide} />
    </Sheet>
  ) : null
}

/** The one window that records. */
export const AudioRecordModal = Object.assign(Host, { show, hide })
