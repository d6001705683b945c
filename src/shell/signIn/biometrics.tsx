import { useEffect, useState } from 'react'
import { Keyboard } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { CustomAlert, showToast } from '@/core/dialogs'
import { Buttons, Card, DialogPicture } from '@/core/dialogs/parts'
import { translate } from '@/core/language'
import { loginUserInfo } from '@/core/sessionUser'
import { setLocalStorage } from '@/core/storage'
import { Button, pictures, readable, Txt } from '@/core/ui'
import { biometricKind, isOwner } from '@/platform/biometrics'
import { asksToKeep, type KeptCredentials, keepCredentials, keptCredentials } from '@/platform/credentials'
import { forgetFingerPrint, handleLoginButton, isFingerPrintKept, login } from '@/session'
import { signInState } from '@/session/signInState'
import type { LoginForm } from './loginForm'

const hints = { face: ['FaceId.png', 'scanFaceID'], finger: ['fingerPrint.png', 'scanFingerprint'] } as const

const BiometricPromptBody = ({ kind }: { kind: 'face' | 'finger' }) => {
  const [picture, hint] = hints[kind]
  return (
    <Card>
      <DialogPicture source={pictures[picture]} />
      <Txt style={{ color: readable(Colors.DEFAULT_COLOR), fontFamily: Fonts.nunitoBold }}>{translate('hello')}</Txt>
      <Txt style={{ textAlign: 'center' }}>{translate(hint)}</Txt>
      <Buttons>
        <Button style={{ flex: 1 }} title={translate('close')} onPress={CustomAlert.hide} />
      </Buttons>
    </Card>
  )
}

/** By what this device knows its owner. Where it does not, nothing of the kind is offered. */
export const useBiometrics = (): 'face' | 'finger' | undefined => {
  const [kind, setKind] = useState<'face' | 'finger'>()
  useEffect(() => {
    biometricKind().then(setKind, () => {})
  }, [])
  return kind
}

/** Runs what the device asks for finger or face, with a word about it behind. Nothing when the owner did not show them. */
const withOwner = async <Result,>(run: (hint: string) => Promise<Result>): Promise<Result | undefined> => {
  const kind = await biometricKind().catch(() => undefined)
  if (!kind) {
    showToast(translate('notOnThisDevice'))
    return undefined
  }
  const shown = CustomAlert.show({ type: 'custom', renderBody: () => <BiometricPromptBody kind={kind} /> })
  try {
    return await run(translate(hints[kind][1]))
  } catch {
    return undefined
  } finally {
    shown.cancel()
  }
}

const complain = () => {
  CustomAlert.show({ type: 'alert', messageTitle: 'unsuccess', color: Colors.RED })
}

// Ticked in this run of the app: the next sign-in stores what it was done with.
let enrolling = false
/** What was stored and refused in this run. Another password that is accepted takes its place: it was changed elsewhere. */
let refused: KeptCredentials | undefined

/** Whether the box is ticked after the press. */
export const fingerPrintCheckBox = async (ticked: boolean): Promise<boolean> => {
  enrolling = !ticked
  if (enrolling) setLocalStorage('loginFingerPrint', { fingerPrint: true })
  else await forgetFingerPrint().catch(complain)
  return enrolling
}

/** Signs in with the stored name and password once the owner has shown finger or face. */
export const fingerPrint = async (form: LoginForm): Promise<void> => {
  if (!(await isFingerPrintKept().catch(() => false))) return complain()
  const answer = await withOwner(async (hint) => ({ kept: await keptCredentials(hint) }))
  if (!answer) return
  if (!answer.kept?.username || !answer.kept.password) return complain()
  Keyboard.dismiss()
  refused = (await login({ ...form, ...answer.kept })) ? answer.kept : undefined
}

const wasAccepted = () => ['choosingKey', 'connecting', 'signedIn'].includes(signInState().step)

const isOwnerHere = async () => asksToKeep || !!(await withOwner(isOwner))

const keep = async (credentials: KeptCredentials): Promise<boolean> => {
  const store = async (hint: string) => {
    await keepCredentials(credentials, hint)
    return true
  }
  return !!(await (asksToKeep ? withOwner(store) : store('').catch(() => false)))
}

/** The sign-in button. What is to be stored for finger or face is stored only after the server has accepted it. */
export const signIn = async (form: LoginForm): Promise<void> => {
  const { username, password } = form
  const enrols = enrolling && !!username && !!password
  if (enrols && !(await isOwnerHere())) return
  await handleLoginButton(form)
  const isOther = username === refused?.username && password !== refused.password
  // The user may have given it up since.
  const renews = isOther && (await isFingerPrintKept().catch(() => false))
  if (!(enrols || renews) || !wasAccepted()) return
  enrolling = false
  refused = undefined
  // Nobody has asked for it this time: whose finger it is to open to has to agree.
  if (!enrols && !(await isOwnerHere())) return
  await keep({ username, password })
}

/** From the profile: finger or face stand for the user's card number and PIN. False when it came to nothing. */
export const enrolCard = async (): Promise<boolean> => {
  const { cardnumber, pincode } = loginUserInfo ?? {}
  if (!cardnumber || !pincode) {
    complain()
    return false
  }
  if (!(await isOwnerHere())) return false
  if (!(await keep({ username: String(cardnumber), password: String(pincode) }))) return false
  setLocalStorage('loginFingerPrint', true)
  CustomAlert.show({ message: 'success', messageTitle: 'succeeded' })
  return true
}
