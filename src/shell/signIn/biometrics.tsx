import { Keyboard } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { CustomAlert, showToast } from '@/core/dialogs'
import { Buttons, Card, Picture } from '@/core/dialogs/parts'
import { translate } from '@/core/language'
import { loginUserInfo } from '@/core/sessionUser'
import { clearLocalStorage, setLocalStorage } from '@/core/storage'
import { Button, pictures, readable, Txt } from '@/core/ui'
import { isBlank } from '@/core/values'
import { biometricKind, isOwner } from '@/platform/biometrics'
import { dropCredentials, keepCredentials, keptCredentials } from '@/platform/credentials'
import { handleLoginButton, login } from '@/session'
import { signInState } from '@/session/signInState'
import type { LoginForm } from './loginForm'

const hints = { face: ['FaceId.png', 'scanFaceID'], finger: ['fingerPrint.png', 'scanFingerprint'] } as const

const BiometricPromptBody = ({ kind }: { kind: 'face' | 'finger' }) => {
  const [picture, hint] = hints[kind]
  return (
    <Card>
      <Picture source={pictures[picture]} />
      <Txt style={{ color: readable(Colors.DEFAULT_COLOR), fontFamily: Fonts.nunitoBold }}>{translate('hello')}</Txt>
      <Txt style={{ textAlign: 'center' }}>{translate(hint)}</Txt>
      <Buttons>
        <Button style={{ flex: 1 }} title={translate('close')} onPress={CustomAlert.hide} />
      </Buttons>
    </Card>
  )
}

/** Asks for finger or face. Where the device knows neither, the user is told. */
const ask = async (): Promise<boolean> => {
  const kind = await biometricKind().catch(() => undefined)
  if (!kind) {
    showToast(translate('notOnThisDevice'))
    return false
  }
  const shown = CustomAlert.show({ type: 'custom', renderBody: () => <BiometricPromptBody kind={kind} /> })
  const confirmed = await isOwner(translate(hints[kind][1])).catch(() => false)
  shown.cancel()
  return confirmed
}

const complain = (message?: string) =>
  CustomAlert.show({ type: 'alert', message, messageTitle: 'unsuccess', color: Colors.RED })

// Ticked in this run of the app: the next sign-in stores what it was done with.
let enrolling = false

/** Whether the box is ticked after the press. */
export const fingerPrintCheckBox = async (ticked: boolean): Promise<boolean> => {
  if (!ticked && !(await biometricKind().catch(() => undefined))) {
    showToast(translate('notOnThisDevice'))
    return false
  }
  enrolling = !ticked
  if (enrolling) setLocalStorage('loginFingerPrint', { fingerPrint: true })
  else {
    clearLocalStorage('loginFingerPrint')
    await dropCredentials().catch(() => complain())
  }
  return enrolling
}

/** Signs in with the stored name and password once the owner has shown finger or face. */
export const fingerPrint = async (form: LoginForm): Promise<void> => {
  if (!(await ask())) return
  try {
    const kept = await keptCredentials()
    if (!kept?.username || !kept.password) return void complain()
    Keyboard.dismiss()
    await login({ ...form, ...kept })
  } catch {
    complain('No credentials stored')
  }
}

const wasAccepted = () => ['choosingKey', 'connecting', 'signedIn'].includes(signInState().step)

/** The sign-in button. What is to be stored for finger or face is stored only after the server has accepted it. */
export const signIn = async (form: LoginForm): Promise<void> => {
  const { username, password } = form
  const enrols = enrolling && !!username && !!password
  if (enrols && !(await ask())) return
  await handleLoginButton(form)
  if (!enrols || !wasAccepted()) return
  enrolling = false
  await keepCredentials({ username, password }).catch(() => {})
}

/** From the profile: finger or face stand for the user's card number and PIN. False when it came to nothing. */
export const enrolCard = async (): Promise<boolean> => {
  const { cardnumber, pincode } = loginUserInfo ?? {}
  if (isBlank(cardnumber) || isBlank(pincode)) {
    complain()
    return false
  }
  if (!(await ask())) return false
  await keepCredentials({ username: String(cardnumber), password: String(pincode) })
  setLocalStorage('loginFingerPrint', true)
  CustomAlert.show({ message: 'success', messageTitle: 'Aмжилттай' })
  return true
}
