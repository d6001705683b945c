import { followed } from '@/core/followed'
import type { LoginUserInfo } from '@/core/sessionUser'
import { isOn } from '@/core/values'

/** Where signing in stands. */
type SignInState =
  | { step: 'signedOut' }
  /** The password is on its way. */
  | { step: 'checking' }
  /** The password is right, but the user may not work with anything. */
  | { step: 'noRights' }
  | { step: 'choosingKey'; user: LoginUserInfo }
  /** The session is being opened with the user's first key. */
  | { step: 'connecting'; user: LoginUserInfo }
  | { step: 'signedIn' }

type SignInEvent =
  | { type: 'submitted' }
  /** `companyKnown`: the user's company was found by name, and has vouched for them. */
  | { type: 'accepted'; user: LoginUserInfo; companyKnown: boolean }
  | { type: 'keyChosen'; user: LoginUserInfo }
  | { type: 'connected' }
  /** The server said no, or could not be asked. */
  | { type: 'refused' }
  | { type: 'ended' }

const hasSeveralKeys = ({ userkeys }: LoginUserInfo) => (userkeys?.length ?? 0) > 1

const nextSignIn = (state: SignInState, event: SignInEvent): SignInState => {
  switch (event.type) {
    case 'submitted':
      return { step: 'checking' }
    case 'accepted': {
      const { user, companyKnown } = event
      if (hasSeveralKeys(user)) return { step: 'choosingKey', user }
      const mayWork = !!user.userkeys?.length || isOn(user.userkeyid) || companyKnown
      return mayWork ? { step: 'connecting', user } : { step: 'noRights' }
    }
    case 'keyChosen':
      return { step: 'connecting', user: event.user }
    case 'connected':
      return { step: 'signedIn' }
    case 'refused':
      // Another key may be accepted.
      return state.step === 'connecting' && hasSeveralKeys(state.user)
        ? { step: 'choosingKey', user: state.user }
        : { step: 'signedOut' }
    case 'ended':
      return { step: 'signedOut' }
  }
}

const state = followed<SignInState>({ step: 'signedOut' })
export const signInState = state.now
export const useSignIn = state.use

export const moveSignIn = (event: SignInEvent): SignInState => {
  state.set(nextSignIn(state.now(), event))
  return state.now()
}
