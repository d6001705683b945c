import { CustomAlert } from '@/core/dialogs'
import { clearUserInfo, setLoginUserInfo } from '@/core/sessionUser'
import { clearLocalStorage } from '@/core/storage'
import { isOwner } from '@/platform/biometrics'
import { areCredentialsKept, dropCredentials, keepCredentials, keptCredentials } from '@/platform/credentials'
import { forgetFormerApp, handleLoginButton, login } from '@/session'
import { noteUser } from '@/session/lastUser'
import { moveSignIn } from '@/session/signInState'
import { enrolCard, fingerPrint, fingerPrintCheckBox, signIn } from './biometrics'
import { emptyForm } from './loginForm'

jest.mock('@/platform/biometrics', () => ({ biometricKind: async () => 'finger', isOwner: jest.fn(async () => true) }))
jest.mock('@/platform/credentials', () => ({
  asksToKeep: false,
  areCredentialsKept: jest.fn(),
  dropCredentials: jest.fn(async () => {}),
  keepCredentials: jest.fn(async () => {}),
  keptCredentials: jest.fn(),
}))
jest.mock('@/session', () => ({
  ...jest.requireActual('@/session'),
  handleLoginButton: jest.fn(),
  login: jest.fn(async () => {}),
}))

const shown = jest.spyOn(CustomAlert, 'show')
const typed = { ...emptyForm(), username: 'dorj', password: 'secret' }
beforeEach(() => {
  jest.clearAllMocks()
  clearUserInfo()
  noteUser({ id: '7' })
})

test('name and password are kept for the finger only once the server has accepted them', async () => {
  await fingerPrintCheckBox(false)
  jest.mocked(handleLoginButton).mockImplementation(async () => void moveSignIn({ type: 'refused' }))
  await signIn(typed)
  expect(keepCredentials).not.toHaveBeenCalled()
  jest.mocked(handleLoginButton).mockImplementation(async () => void moveSignIn({ type: 'connected' }))
  await signIn(typed)
  expect(jest.mocked(keepCredentials).mock.calls[0][0]).toEqual({ username: 'dorj', password: 'secret' })
})

test.each([
  ['they are shown to the server', async () => ({ username: 'a', password: 'b' }), 1, []],
  ['a finger that is not the owner’s signs nobody in', () => Promise.reject(new Error('cancelled')), 0, []],
  ['what was lost with the former finger is told', async () => undefined, 0, ['unsuccess']],
])('kept name and password: %s', async (_, answer, logins, titles) => {
  jest.mocked(areCredentialsKept).mockResolvedValue(true)
  jest.mocked(keptCredentials).mockImplementation(answer)
  await fingerPrint(emptyForm())
  expect(jest.mocked(login).mock.calls).toHaveLength(logins)
  expect(shown.mock.calls.map(([{ messageTitle }]) => messageTitle).filter(Boolean)).toEqual(titles)
})

test('a password that was changed elsewhere is kept for the finger once its user has typed it', async () => {
  jest.mocked(areCredentialsKept).mockResolvedValue(true)
  jest.mocked(keptCredentials).mockResolvedValue({ username: 'dorj', password: 'former' })
  jest.mocked(handleLoginButton).mockImplementation(async () => void moveSignIn({ type: 'connected' }))
  jest.mocked(login).mockResolvedValueOnce(true).mockResolvedValueOnce(true)
  await fingerPrint(emptyForm())
  await signIn({ ...typed, username: 'bat' })
  // The server has refused it for another reason.
  await signIn({ ...typed, password: 'former' })
  // The phone is somebody else's.
  jest.mocked(isOwner).mockResolvedValueOnce(false)
  await signIn(typed)
  expect(keepCredentials).not.toHaveBeenCalled()
  await fingerPrint(emptyForm())
  await signIn(typed)
  expect(jest.mocked(keepCredentials).mock.calls.map(([kept]) => kept)).toEqual([
    { username: 'dorj', password: 'secret' },
  ])
})

test('what an iPhone has kept of an app that was deleted signs nobody in', async () => {
  clearLocalStorage('oldUserName')
  jest.mocked(areCredentialsKept).mockResolvedValue(true)
  await fingerPrint(emptyForm())
  expect(keptCredentials).not.toHaveBeenCalled()
  expect(login).not.toHaveBeenCalled()
  // Nor does it wait for the first user.
  await forgetFormerApp()
  expect(dropCredentials).toHaveBeenCalledTimes(1)
})

test('from the profile only a card with its PIN can be kept', async () => {
  setLoginUserInfo({ sessionid: 's', id: '7' })
  expect(await enrolCard()).toBe(false)
  setLoginUserInfo({ sessionid: 's', id: '7', cardnumber: '12', pincode: '34' })
  expect(await enrolCard()).toBe(true)
  expect(jest.mocked(keepCredentials).mock.calls.map(([kept]) => kept)).toEqual([{ username: '12', password: '34' }])
})
