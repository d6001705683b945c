import { appDialog } from '@/core/dialogs'
import { translate } from '@/core/language'
import { Layer, lazyPart } from '@/core/ui'

const OtpEntry = lazyPart(() => import('./OtpEntry'))

export interface Content {
  code: string
  onContinue?: (code: string) => void
}
const state = appDialog<Content>()
const Host = () => {
  const content = state.useContent()
  return content ? (
    <Layer label={translate('enterOTP')} onClose={state.close}>
      <OtpEntry {...content} onClose={state.close} />
    </Layer>
  ) : null
}

/** Asks for the code that came by message. */
export const OtpDialog = Object.assign(Host, {
  show: (code = '', onContinue?: Content['onContinue']) => state.open({ code, onContinue }),
  hide: state.close,
})
