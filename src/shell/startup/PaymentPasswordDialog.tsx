import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { appDialog } from '@/core/dialogs'
import { Card, DialogPicture, Heading } from '@/core/dialogs/parts'
import { translate } from '@/core/language'
import { Button, CloseButton, Form, Layer, palette, pictures, TextField, Txt } from '@/core/ui'

/** Pays with the password. False: the password is wrong. It fails when nobody knows whether the payment was made. */
type Pay = (password: string) => Promise<boolean>

const state = appDialog<{ pay: Pay }>()
const wide = { alignSelf: 'stretch' } as const

const Entry = ({ pay, onPaid }: { pay: Pay; onPaid: () => void }) => {
  const [password, setPassword] = useState('')
  const [busy, setBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const submit = async () => {
    if (busy || !password) return
    setBusy(true)
    const found = await pay(password).then(
      (paid) => (paid ? '' : 'passwordIncorrect'),
      () => 'changeAnswerLost',
    )
    setBusy(false)
    setProblem(found)
    if (!found) onPaid()
  }
  return (
    <Form onSubmit={submit}>
      {(send) => (
        <>
          <DialogPicture source={pictures['password.png']} />
          <Heading text={translate('enterPassword')} />
          <TextField
            autoFocus
            secureTextEntry
            autoComplete="off"
            label={translate('password')}
            value={password}
            onChangeText={setPassword}
            onSubmitEditing={send}
            error={translate(problem)}
          />
          <Button style={wide} busy={busy} title={translate('pay')} onPress={send} />
        </>
      )}
    </Form>
  )
}

const Paid = () => (
  <>
    <DialogPicture source={pictures['passwordSuccess.png']} />
    <Heading text={translate('congrats')} />
    <Txt style={{ textAlign: 'center', color: palette.soft }}>{translate('purchaseSuccess')}</Txt>
    <Button autoFocus style={wide} title={translate('close')} onPress={state.close} />
  </>
)

const Body = ({ pay }: { pay: Pay }) => {
  const [paid, setPaid] = useState(false)
  return (
    <Card>
      <View style={styles.corner}>
        <CloseButton onPress={state.close} />
      </View>
      {paid ? <Paid /> : <Entry pay={pay} onPaid={() => setPaid(true)} />}
    </Card>
  )
}

const Host = () => {
  const content = state.useContent()
  return content ? (
    <Layer label={translate('pay')} onClose={state.close}>
      <Body {...content} />
    </Layer>
  ) : null
}

/** Asks for the password of a payment. */
export const PaymentPasswordDialog = Object.assign(Host, {
  show: (pay: Pay) => state.open({ pay }),
  hide: state.close,
})

const styles = StyleSheet.create({ corner: { position: 'absolute', top: 0, right: 0 } })
