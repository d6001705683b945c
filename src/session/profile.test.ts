import { url } from '@/core/config'
import { clearUserInfo, setLoginUserInfo } from '@/core/sessionUser'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import { dropCredentials } from '@/platform/credentials'
import { sendLoginRequest, typedCredentials } from './login'
import { changePassword } from './profile'
import { commandServer, refusal, success } from './testServer'

jest.mock('@/platform/credentials', () => ({ dropCredentials: jest.fn(async () => {}) }))

let server: Awaited<ReturnType<typeof commandServer>>
beforeAll(async () => {
  server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
})
afterAll(async () => {
  clearUserInfo()
  await server.close()
})

test.each([
  ['the former password goes', { fingerPrint: true }, success({}), 1],
  ['a card and its PIN stay', true, success({}), 0],
  ['after a refusal all stays', { fingerPrint: true }, refusal('Too short'), 0],
])('what finger or face stand for when the password is changed: %s', async (_, enrolled, answer, dropped) => {
  jest.mocked(dropCredentials).mockClear()
  setLoginUserInfo({ sessionid: 's', id: '7', username: 'dorj' })
  setLocalStorage('loginFingerPrint', enrolled)
  server.answers.changePasswordMain = answer
  await changePassword({ old: 'secret', next: 'secret2', again: 'secret2' })
  expect(dropCredentials).toHaveBeenCalledTimes(dropped)
  expect(getLocalStorage('loginFingerPrint')).toEqual(dropped ? null : enrolled)
})

test.each([
  ['with the new password', { username: 'dorj', password: 'secret' }, 'secret2'],
  ['after a sign-in by card, with its PIN', { username: '12', password: '34' }, '34'],
])('who changes his branch afterwards is signed in there %s', async (_, typed, password) => {
  server.answers.login = success({})
  await sendLoginRequest(typed)
  setLoginUserInfo({ sessionid: 's', id: '7', username: 'dorj', cardnumber: '12', pincode: '34' })
  server.answers.changePasswordMain = success({})
  await changePassword({ old: 'secret', next: 'secret2', again: 'secret2' })
  expect(typedCredentials()).toEqual({ ...typed, password })
})

test.each([
  // Servers leave the name out, or write it in their own way.
  [{}, 'oldPasswordWrong'],
  [{ username: 'Dorj' }, 'oldPasswordWrong'],
  // A card has a PIN, and not the password. Some users are called by its number.
  [{ username: 'bold', cardnumber: 'dorj', pincode: 'secret' }, undefined],
  [{ username: 'dorj', cardnumber: 'dorj', pincode: '34' }, 'oldPasswordWrong'],
])('a new password with a wrong old one, signed in as %j', async (user, complaint) => {
  server.answers.login = success({})
  await sendLoginRequest({ username: 'dorj', password: 'secret' })
  setLoginUserInfo({ sessionid: 's', id: '7', ...user })
  server.answers.changePasswordMain = success({})
  expect(await changePassword({ old: 'guessed', next: 'secret2', again: 'secret2' })).toBe(complaint)
})
