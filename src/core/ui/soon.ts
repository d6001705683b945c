import { type ComponentType, lazy } from 'react'
import { onReturn } from '@/platform/network'

/** Ends sooner when the network is back. */
const waited = (pause: number) =>
  new Promise<void>((done) => {
    const end = () => {
      clearTimeout(timer)
      stop()
      done()
    }
    const timer = setTimeout(end, pause)
    const stop = onReturn(end)
  })

/** A small part that is loaded when it is first shown. Its place waits for it while there is no network. */
export const soon = <Part extends ComponentType<any>>(load: () => Promise<{ default: Part }>) => {
  const arrival = async (pause: number): Promise<{ default: Part }> => {
    try {
      return await load()
    } catch {
      await waited(pause)
      return arrival(Math.min(2 * pause, 60_000))
    }
  }
  return lazy(() => arrival(2000))
}
