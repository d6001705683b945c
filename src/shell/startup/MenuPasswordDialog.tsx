import { type ReactNode, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { type AlertOptions, CustomAlert, hideToast, showToast } from '@/core/dialogs'
import { Buttons, Card, DialogPicture, dialogText, Heading } from '@/core/dialogs/parts'
import { translate } from '@/core/language'
import { failureKind } from '@/core/request'
import type { ServerResponse } from '@/core/types'
import { Button, Eye, Form, pictures, Spinner, space, TextField, touch } from '@/core/ui'
import { isBlank } from '@/core/values'
import { changeMenuPassword, checkMenuPassword, resetMenuPassword } from '@/session'

const half = { flex: 1 }
const notice = (key: string) => showToast(translate(key))
const accepted = ({ response }: ServerResponse) => response.status === 'success' && !isBlank(response.result)
const refused = ({ response }: ServerResponse) => response.status !== 'success' && (response.text || 'requestError')

interface ViewProps {
  menu: string
  busy: boolean
  /** Runs a request, and tells of its failure: the dialog stays, with what was typed. */
  run: (work: () => Promise<void>) => void
  /** To the other view. */
  turn: () => void
}

const Actions = ({ busy, children }: { busy: boolean; children: ReactNode }) =>
  busy ? <Spinner delay={0} style={{ height: touch }} /> : <Buttons>{children}</Buttons>

const Check = ({ menu, busy, run, turn, message, handler }: ViewProps & AlertOptions) => {
  const [password, setPassword] = useState('')
  const [shown, setShown] = useState(false)
  const [recovering, setRecovering] = useState(false)

  const check = () => {
    if (!password) return notice('enterPassword')
    run(async () => {
      const answer = await checkMenuPassword(menu, password)
      if (accepted(answer)) {
        hideToast()
        CustomAlert.hide()
        handler?.()
      } else notice(refused(answer) || 'passwordIncorrect')
    })
  }
  const recover = () => {
    setRecovering(false)
    run(async () => {
      notice(refused(await resetMenuPassword(menu)) || 'emailSentCheckSpam')
    })
  }

  if (recovering) {
    return (
      <>
        <Heading text={`${translate('recoverPassword')}?`} />
        <Buttons>
          <Button kind="secondary" style={half} title={translate('no')} onPress={() => setRecovering(false)} />
          <Button style={half} title={translate('yes')} onPress={recover} />
        </Buttons>
      </>
    )
  }
  return (
    <Form onSubmit={check}>
      {(send) => (
        <>
          <Heading text={dialogText(message)} color="#585858" />
          <TextField
            autoFocus
            accessibilityLabel={translate('password')}
            placeholder={translate('password')}
            autoComplete="off"
            value={password}
            onChangeText={setPassword}
            onSubmitEditing={send}
            secureTextEntry={!shown}
            right={<Eye open={shown} onPress={() => setShown(!shown)} />}
          />
          <View style={styles.links}>
            <Button
              kind="quiet"
              disabled={busy}
              title={translate('recoverPassword')}
              onPress={() => setRecovering(true)}
            />
            <Button kind="quiet" disabled={busy} title={translate('changePassword')} onPress={turn} />
          </View>
          <Actions busy={busy}>
            <Button kind="secondary" style={half} title={translate('close')} onPress={CustomAlert.hide} />
            <Button style={half} title={translate('accept')} onPress={send} />
          </Actions>
        </>
      )}
    </Form>
  )
}

const entries = ['currentPassword', 'newPassword', 'newPasswordRe']

const Change = ({ menu, busy, run, turn }: ViewProps) => {
  const [texts, setTexts] = useState(['', '', ''])
  const change = () => {
    const [current, next, repeated] = texts
    if (texts.includes('')) return notice('enterPassword')
    if (next !== repeated) return notice('passwordNotMatch')
    run(async () => {
      if (!accepted(await changeMenuPassword(menu, current, next, repeated))) return notice('passwordIncorrect')
      notice('changePasswordSuccess')
      turn()
    })
  }
  return (
    <Form onSubmit={change}>
      {(send) => (
        <>
          <Heading text={translate('changePassword')} />
          {entries.map((entry, index) => (
            <TextField
              key={entry}
              accessibilityLabel={translate(entry)}
              placeholder={translate(entry)}
              autoComplete="off"
              secureTextEntry
              value={texts[index]}
              onChangeText={(text) => setTexts(texts.with(index, text))}
              onSubmitEditing={send}
            />
          ))}
          <Actions busy={busy}>
            <Button kind="secondary" style={half} title={translate('back')} onPress={turn} />
            <Button style={half} title={translate('accept')} onPress={send} />
          </Actions>
        </>
      )}
    </Form>
  )
}

/** Asks for the password of a locked menu, and lets the user recover or change it. */
export const MenuPasswordDialog = (options: AlertOptions) => {
  const [changing, setChanging] = useState(false)
  const [busy, setBusy] = useState(false)
  const running = useRef(false)
  const run = async (work: () => Promise<void>) => {
    if (running.current) return
    running.current = true
    setBusy(true)
    await work().catch((error) => {
      // A lost session has ended on a message of its own.
      if (failureKind(error) !== 'sessionLost') notice(error.message)
    })
    running.current = false
    setBusy(false)
  }
  const props = { menu: String(options.config?.metadataid ?? ''), busy, run, turn: () => setChanging(!changing) }
  return (
    <Card>
      <DialogPicture source={pictures['inputModalDesctription.png']} />
      {changing ? <Change {...props} /> : <Check {...options} {...props} />}
    </Card>
  )
}

const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.s },
})
