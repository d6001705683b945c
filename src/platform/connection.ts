import { Platform } from 'react-native'
import { onAppState } from './appState'

/** The servers asked since the app last rested; none before it has. */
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
export const freshConnection = async (address: string): Promise<void> => {
  if (!asked) return
  const server = address.split('/', 3).join('/')
  const answer = asked.get(server) ?? fetch(address).catch(() => {})
  asked.set(server, answer)
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise((resolve) => {
    timer = setTimeout(resolve, patience)
  })
  await Promise.race([answer, late])
  clearTimeout(timer)
}
