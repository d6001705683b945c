import { appDialog } from '@/core/dialogs'
import { translate } from '@/core/language'
import { Layer, lazyPart } from '@/core/ui'

const PaymentEntry = lazyPart(() => import('./PaymentEntry'))

/** Pays with the password. False: the password is wrong. It fails when nobody knows whether the payment was made. */
export type Pay = (password: string) => Promise<boolean>

const state = appDialog<{ pay: Pay }>()

const Host = () => {
  const content = state.useContent()
  return content ? (
    <Layer label={translate('pay')} onClose={state.close}>
      <PaymentEntry {...content} onClose={state.close} />
    </Layer>
  ) : null
}

/** Asks for the password of a payment. */
export const PaymentPasswordDialog = Object.assign(Host, {
  show: (pay: Pay) => state.open({ pay }),
  hide: state.close,
})
