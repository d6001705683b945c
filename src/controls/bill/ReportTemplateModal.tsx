import { appDialog } from '@/core/dialogs'
import { translate } from '@/core/language'
import { Layer, lazyPart } from '@/core/ui'

const BillView = lazyPart(() => import('./BillView'))

const dialog = appDialog<{ image: string }>()
const show = (image: string) => dialog.open({ image })
const hide = () => dialog.close()

const Host = () => {
  const content = dialog.useContent()
  return content ? (
    <Layer place="full" label={translate('printBill')} onClose={hide}>
      <BillView image={content.image} onClose={hide} />
    </Layer>
  ) : null
}

/** The bill of a saved record, a picture as base64, and the way to print it. */
export const ReportTemplateModal = Object.assign(Host, { show, hide })
