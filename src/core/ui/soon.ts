import { type ComponentType, lazy } from 'react'

/** A small part that is loaded when it is first shown. Its place waits for it while there is no network. */
export const soon = <Part extends ComponentType<any>>(load: () => Promise<{ default: Part }>) => {
  const arrival = async (pause: number): Promise<{ default: Part }> => {
    try {
      return await load()
    } catch {
      await new Promise((done) => setTimeout(done, pause))
      return arrival(Math.min(2 * pause, 60_000))
    }
  }
  return lazy(() => arrival(2000))
}
