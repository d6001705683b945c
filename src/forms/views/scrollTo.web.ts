import type { HostInstance } from 'react-native'

/** The browser knows where parts are that it has not laid out yet. */
export const scrollToView = (view: HostInstance) =>
  (view as unknown as HTMLElement).scrollIntoView({ block: 'center', behavior: 'smooth' })
