import { openAuthSessionAsync } from 'expo-web-browser'
import { openSignInPage } from './signInPage'

jest.mock('expo-web-browser', () => ({ openAuthSessionAsync: jest.fn() }))

test.each([
  [{ type: 'success', url: 'tolvarinv2://signIn#state=a' }, 'tolvarinv2://signIn#state=a'],
  [{ type: 'cancel' }, undefined],
  [{ type: 'dismiss' }, undefined],
])('the page of another service ends with %j', async (end, address) => {
  jest.mocked(openAuthSessionAsync).mockResolvedValue(end as never)
  expect(await openSignInPage('https://accounts')).toBe(address)
  // By this the phone knows that the page has led back.
  expect(openAuthSessionAsync).toHaveBeenCalledWith('https://accounts', 'tolvarinv2://signIn')
})
