import { settings } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { openSignInPage } from '@/platform/signInPage'
import { offersAccount, signInElsewhere } from './otherAccounts'

jest.mock('@/platform/signInPage', () => ({
  openSignInPage: jest.fn(),
  returnAddress: () => 'app://signIn',
}))
jest.mock('@/platform/secretText', () => ({ secretText: () => 'secret' }))

const shown = jest.spyOn(CustomAlert, 'show')
const sent = jest.spyOn(globalThis, 'fetch')

beforeEach(() => {
  jest.clearAllMocks()
  const returnPage = 'https://app.mn/signIn.html'
  Object.assign(settings, {
    identityUrl: 'https://identity.mn',
    accountIds: { google: '12', facebook: '' },
    returnPage,
  })
  sent.mockResolvedValue(new Response(JSON.stringify({ localId: '7' })))
})

test('an account elsewhere signs in to the identity service', async () => {
  jest.mocked(openSignInPage).mockResolvedValue('app://signIn#state=secret&access_token=t1')
  expect([offersAccount('google'), offersAccount('facebook')]).toEqual([true, false])
  expect(await signInElsewhere('google')).toEqual({ localId: '7' })
  const asked = new URL(jest.mocked(openSignInPage).mock.lastCall![0]).searchParams
  // No such service leads back to an app's own address.
  expect([asked.get('client_id'), asked.get('redirect_uri')]).toEqual(['12', 'https://app.mn/signIn.html'])
  expect(JSON.parse(String(sent.mock.lastCall?.[1]?.body)).postBody).toBe('access_token=t1&providerId=google.com')
})

test('a phone offers nothing that would end on an error page', () => {
  settings.returnPage = ''
  expect(offersAccount('google')).toBe(false)
})

test.each([
  ['an answer to a question that was not asked', 'app://signIn#state=other&access_token=t1', 'Something went wrong'],
  ['the user has closed the page', undefined, 'User cancelled the login process'],
])('%s signs nobody in', async (_, address, reason) => {
  jest.mocked(openSignInPage).mockResolvedValue(address)
  expect(await signInElsewhere('google')).toBeUndefined()
  expect(sent).not.toHaveBeenCalled()
  expect(shown.mock.lastCall?.[0].messageTitle).toContain(reason)
})
