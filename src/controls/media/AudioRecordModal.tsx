import { appDialog } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord } from '@/core/types'
import { later, Sheet } from '@/core/ui'

const AudioRecordView = later(() => import('./AudioRecordView'))

const dialog = appDialog<{ done: (file: AttachmentRecord | null) => void }>()

const finish = (file: AttachmentRecord | null) => {
  const open = dialog.current()
  dialog.close()
  open?.done(file)
}
const hide = () => finish(null)

/** Lets the user speak, listen and send. Null when he closes the window instead: then nothing is kept. */
const show = () =>
  new Promise<AttachmentRecord | null>((done) => {
    hide()
    dialog.open({ done })
    if (!dialog.isMounted()) done(null)
  })

const Host = () => {
  useLanguage()
  return dialog.useContent() ? (
    <Sheet title={translate('recordAudio')} onClose={hide}>
      <AudioRecordView onSend={finish} />
    </Sheet>
  ) : null
}

/** The one window that records. */
export const AudioRecordModal = Object.assign(Host, { show, hide })
