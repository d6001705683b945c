import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Card, DialogPicture, Heading } from '@/core/dialogs/parts'
import { translate } from '@/core/language'
import { Button, CloseButton, Form, palette, pictures, TextField, Txt } from '@/core/ui'
import type { Pay } from './PaymentPasswordDialog'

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

const Paid = ({ onClose }: { onClose: () => void }) => (
  <>
    <DialogPicture source={pictures['passwordSuccess.png']} />
    <Heading text={translate('congrats')} />
    <Txt style={{ textAlign: 'center', color: palette.soft }}>{translate('purchaseSuccess')}</Txt>
    <Button autoFocus style={wide} title={translate('close')} onPress={onClose} />
  </>
)

export default function PaymentEntry({ pay, onClose }: { pay: Pay; onClose: () => void }) {
  const [paid, setPaid] = useState(false)
  return (
    <Card>
      <View style={styles.corner}>
        <CloseButton onPress={onClose} />
      </View>
      {paid ? <Paid onClose={onClose} /> : <Entry pay={pay} onPaid={() => setPaid(true)} />}
    </Card>
  )
}

const styles = StyleSheet.create({ corner: { position: 'absolute', top: 0, right: 0 } })
