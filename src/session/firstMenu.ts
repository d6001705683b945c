import type { Dict } from '@/core/types'

/** Loads the top menu and opens the first screen. In mode 1 it gives the menu screen's parameters instead. */
type CallFirstMenu = (mode?: 1) => Promise<Dict | undefined>

export let callFirstMenu: CallFirstMenu = async () => undefined

/** The shell knows the screens. */
export const installFirstMenu = (call: CallFirstMenu): void => {
  callFirstMenu = call
}
