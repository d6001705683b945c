import { Platform } from 'react-native'
import { settings } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import type { Dict } from '@/core/types'
import { secretText } from '@/platform/secretText'
import { openSignInPage, returnAddress } from '@/platform/signInPage'

const accounts = {
  google: {
    page: 'https://accounts.google.com/o/oauth2/v2/auth',
    provider: 'google.com',
    scope: 'openid email profile',
  },
  facebook: {
    page: 'https://www.facebook.com/v21.0/dialog/oauth',
    provider: 'facebook.com',
    scope: 'public_profile email',
  },
}
type OtherAccount = keyof typeof accounts

/** These services lead back to pages only: on phones to one that leads on into the app. */
const returnPage = () => (Platform.OS === 'web' ? returnAddress() : settings.returnPage)

/** Without the company's own ids at these services there is nothing to offer. */
export const offersAccount = (account: OtherAccount): boolean =>
  !!settings.identityUrl && !!settings.accountIds[account] && !!returnPage()

/** Members of the answer stand behind the "#" or the "?" of the address. */
const answerIn = (address: string) => new URLSearchParams(address.replace(/^[^?#]*[?#]/, '').replace('#', '&'))

/** The token that the service has given for its user. */
const askForToken = async (account: OtherAccount): Promise<string> => {
  const { page, scope } = accounts[account]
  const state = secretText()
  const query = new URLSearchParams({
    client_id: settings.accountIds[account],
    redirect_uri: returnPage(),
    response_type: 'token',
    scope,
    state,
  })
  const address = await openSignInPage(`${page}?${query}`)
  if (!address) throw new Error('User cancelled the login process')
  const answer = answerIn(address)
  const token = answer.get('access_token')
  // An answer to another question may be another person's attempt to sign the user in to their own account.
  if (!token || answer.get('state') !== state) throw new Error('Something went wrong obtaining access token')
  return token
}

/**
 * Signs the user in to the identity service with an account elsewhere, and gives what it answers; nothing after a failure,
 * of which the user is told. It opens no session at the company's server.
 */
export const signInElsewhere = async (account: OtherAccount): Promise<Dict | undefined> => {
  try {
    const access_token = await askForToken(account)
    const postBody = String(new URLSearchParams({ access_token, providerId: accounts[account].provider }))
    const answer = await fetch(settings.identityUrl, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ postBody, requestUri: returnPage(), returnSecureToken: true }),
    })
    const result = await answer.json()
    if (!answer.ok) throw new Error(result.error?.message ?? 'requestError')
    return result
  } catch (error) {
    CustomAlert.show({ message: 'error', messageTitle: (error as Error).message })
    return undefined
  }
}
