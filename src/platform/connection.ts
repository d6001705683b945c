import { Platform } from 'react-native'
import { appState, onAppState } from './appState'

/** Goes with each request that must not be sent twice: iPhones repeat no POST, and Android has SendOnce.java, which takes it away. */
export const onceMark: Record<string, string> = Platform.OS === 'android' ? { 'Send-Once': '1' } : {}

/** Each has connections of its own. */
const ways = {
  fetch: (address: string) => fetch(address).catch(() => {}),
  form: (address: string) =>
    new Promise<void>((answered) => {
      const request = new XMLHttpRequest()
      request.onload = request.onerror = () => answered()
      request.open('GET', address)
      request.send()
    }),
}

/** The servers asked since the app last rested, by each way; none before it has. */
let asked: Map<string, Promise<unknown>> | undefined

// iPhones only: they drop an app's connections while it rests, and a save that meets such a one is lost.
if (Platform.OS === 'ios') {
  onAppState((state) => {
    if (state === 'background') asked = new Map()
  })
}

/** Longer than that nobody waits for it before a save. */
const patience = 3000

/** Waits for a connection that holds: iOS itself asks again for what is only read. Whatever the server answers will do. */
export const freshConnection = async (address: string, way: keyof typeof ways): Promise<void> => {
  if (!asked) return
  const server = `${way} ${address.split('/', 3).join('/')}`
  // In the background it rests again each time, and nothing tells of that.
  const known = appState() === 'background' ? undefined : asked.get(server)
  const answer = known ?? ways[way](address)
  asked.set(server, answer)
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise((resolve) => {
    timer = setTimeout(resolve, patience)
  })
  await Promise.race([answer, late])
  clearTimeout(timer)
}
