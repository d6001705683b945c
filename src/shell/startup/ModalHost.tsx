import { CustomAlert, LoaderModal, Toasts, WidgetModal } from '@/core/dialogs'
import './MenuPasswordDialog'

/** Every dialog of the app, once. Until this is drawn, opening one does nothing. */
export const ModalHost = () => (
  <>
    <CustomAlert />
    <LoaderModal />
    <WidgetModal />
    <Toasts />
  </>
)
