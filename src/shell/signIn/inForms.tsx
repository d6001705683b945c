import { useState } from 'react'
import { registerButtons } from '@/controls/abilities'
import { type ControlProps, registerControls } from '@/controls/field'
import { Switch } from '@/controls/input'
import { pushRoute } from '@/core/navigationRef'
import { getLocalStorage } from '@/core/storage'
import { isEmpty } from '@/core/values'
import {
  type Credentials,
  forgetFingerPrint,
  forgetPassword,
  handleLoginButton,
  offersAccount,
  signInElsewhere,
} from '@/session'

/** It only takes back what was agreed on; agreeing happens at the sign-in. */
const FingerPrintSwitch = (props: ControlProps) => {
  const [on, setOn] = useState(() => !isEmpty(getLocalStorage('loginFingerPrint')))
  const turnOff = () => {
    forgetFingerPrint().catch(() => {})
    setOn(false)
  }
  return <Switch {...props} on={on} onPress={turnOff} />
}

// What any form of a company can have of the sign-in.
registerControls({ FingerPrintSwitch })
registerButtons({
  loginbuttons: { press: (place) => handleLoginButton(place.record() as Credentials) },
  forgetpassword: { press: forgetPassword },
  register: { press: () => pushRoute('Register') },
  googlelogin: { press: () => signInElsewhere('google'), isOffered: () => offersAccount('google') },
  facebooklogin: { press: () => signInElsewhere('facebook'), isOffered: () => offersAccount('facebook') },
})
