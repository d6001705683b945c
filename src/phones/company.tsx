import { fireEvent, render, screen } from '@testing-library/react-native'
import { NativeModules } from 'react-native'
import { url } from '@/core/config'
import { currentRouteName, isRootAway, navigationRef } from '@/core/navigationRef'
import '@/rooms'
import { endSession } from '@/session'
import { AppRoot } from '@/shell/AppRoot'
import { startServer } from '../../sample-server/server'
import { phone, slideTime } from './phone'
import { wait } from './wait'

export { wait }

// Pages slide as long as windows do: the one that is left is still there. The preset's animations end after one frame.
NativeModules.NativeAnimatedModule.startAnimatingNode.mockImplementation(
  (_id: number, _node: number, { type }: { type: string }, end?: (how: { finished: boolean }) => void) =>
    void setTimeout(() => end?.({ finished: true }), type === 'spring' ? slideTime : 16),
)

// One for all tests of a file: the app keeps its address.
const tests = globalThis as { sampleServer?: ReturnType<typeof startServer> }
if (!tests.sampleServer) afterAll(async () => void (await tests.sampleServer)?.close())

/** The whole app on the phone, beside the sample server. */
export const startApp = async () => {
  tests.sampleServer ??= startServer({ test: true })
  const server = await tests.sampleServer
  const rest = `${server.address}/erp-services/RestWS/`
  const commands = `${rest}runJsonz`
  const imageUrl = `${server.address}/`
  Object.assign(url, { serverUrl: commands, cloudServerUrl: commands, javaUrl: rest, imageUrl, pushUrl: '' })
  Object.assign(url, { kpiServerUrl: `${server.address}/restapi` })
  // A new root goes on where the last one was.
  if (isRootAway()) endSession()
  await draw(4000)
  return server
}

const draw = async (time: number) => {
  await render(<AppRoot />)
  await wait(time)
  const count = () => navigationRef.getRootState()?.routes[0].state?.routes.length ?? 0
  let [page, before] = [currentRouteName(), count()]
  navigationRef.addListener('state', () => {
    // One that closes below a window, as the scanner has read a code, hides nothing.
    if (page !== currentRouteName() && count() >= before) phone.page(currentRouteName() ?? '')
    ;[page, before] = [currentRouteName(), count()]
  })
}

export const enterAs = async (user = 'bold') => {
  await fireEvent.changeText(screen.getByLabelText('Нэвтрэх нэр'), user)
  await fireEvent.changeText(screen.getByLabelText('Нууц үг'), `${user}123`)
  await fireEvent.press(screen.getByText('Нэвтрэх'))
  await wait(5000)
}

export const spokenName = (node: any): string => {
  if (typeof node === 'string') return /[\uE000-\uF8FF]/.test(node) ? '' : node
  const { props = {}, children = [] } = node ?? {}
  return [props['aria-label'] ?? props.accessibilityLabel, ...children.map(spokenName)]
    .filter(Boolean)
    .join(' ')
    .slice(0, 50)
}
export const around = (node: any): any[] => (node ? [node, ...around(node.parent)] : [])
const isWindow = ({ props }: any) => /^window \d/.test(props?.nativeID ?? '')
const isHidden = ({ props = {} }: any) =>
  [props.style].flat(9).some((style: any) => style?.display === 'none') ||
  props.accessibilityElementsHidden ||
  props.importantForAccessibility === 'no-hide-descendants'

const isPage = ({ props }: any) => props?.role === 'main'

/** What a finger can reach: only what is in the topmost window, if there is one, or else in the page that lies on the others. */
export const reachable = (wanted: (node: any) => unknown): any[] => {
  const top = phone.top()
  const window = screen.container.queryAll(({ props }) => !!top && props.nativeID === top)[0]
  // On iPhones several can share a native window: the last one lies over the others.
  const place = window?.queryAll(({ props }) => props.accessibilityViewIsModal).at(-1) ?? window ?? screen.container
  const open = around(screen.container.queryAll(isPage).at(-1))
  return place.queryAll((node: any) => {
    if (!wanted(node)) return false
    const outside = around(node)
    if (!top && outside.some((one) => isPage(one) && !open.includes(one))) return false
    return !outside.some(isHidden) && (!!top || !outside.some(isWindow))
  })
}

/** Presses what has this text or name: the last one of several, or the one at the place. */
export const press = async (name: string, at = -1, pause = 2000) => {
  const found = [...screen.queryAllByText(name), ...screen.queryAllByLabelText(name)].at(at)
  if (!found) throw new Error(`Nothing is called "${name}"`)
  await fireEvent.press(found)
  await wait(pause)
}

/** Android takes the app's root away and makes another one: a keyboard was connected, or the letters made larger. */
export const makeAnew = async (meanwhile?: () => unknown) => {
  await screen.unmount()
  await meanwhile?.()
  await draw(2000)
}

/** The system has ended the app, and the user starts it again: all that it has is what the phone has kept. */
export const startAgain = async () => {
  await screen.unmount()
  process.env.RNTL_SKIP_AUTO_CLEANUP = 'true'
  const { fetch } = Object.getOwnPropertyDescriptors(globalThis)
  jest.resetModules()
  const again = jest.requireActual('./company')
  // The packages have put their own in its place once more.
  Object.defineProperties(globalThis, { fetch })
  await again.startApp()
  return require('@testing-library/react-native').screen as typeof screen
}
