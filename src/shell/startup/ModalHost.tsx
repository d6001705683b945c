import { ReportTemplateModal } from '@/controls/bill/ReportTemplateModal'
import { ImageViewer, RenderComponent } from '@/controls/display'
import { AudioPlayer, AudioRecordModal, VideoPlayerModal } from '@/controls/media'
import { CustomAlert, LoaderModal, registerAlertBody, registerWidgetViews, Toasts, WidgetModal } from '@/core/dialogs'
import { Guard, lazyPart } from '@/core/ui'
import { GlobPopupModal } from '@/forms'
import { FieldsConfirmDialog } from './FieldsConfirmDialog'
import { OtpDialog } from './OtpDialog'
import { PaymentPasswordDialog } from './PaymentPasswordDialog'

const MenuPassword = lazyPart(async () => ({ default: (await import('./MenuPasswordDialog')).MenuPasswordDialog }))
registerAlertBody('passwordDialog', (options) => <MenuPassword {...options} />)

registerWidgetViews({
  screen: ({ config, data }) => <RenderComponent config={config ?? {}} value={data} expression={{}} screenKey="123" />,
})

/**
 * Every dialog of the app, once. Until this is drawn, opening one does nothing. `FieldsConfirmDialog`,
 * `PaymentPasswordDialog` and `OtpDialog` belong to what was agreed on: nothing here opens them.
 */
const dialogs = [
  CustomAlert,
  FieldsConfirmDialog,
  PaymentPasswordDialog,
  LoaderModal,
  OtpDialog,
  GlobPopupModal,
  WidgetModal,
  ImageViewer,
  ReportTemplateModal,
  AudioPlayer,
  VideoPlayerModal,
  AudioRecordModal,
  Toasts,
]

export const ModalHost = () =>
  dialogs.map((Dialog, index) => (
    // One that cannot be drawn closes.
    <Guard key={index}>
      <Dialog />
    </Guard>
  ))
