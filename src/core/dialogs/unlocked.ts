import type { MenuItem } from '../types'
import { isYes } from '../values'
import { CustomAlert } from './CustomAlert'

export const isLocked = ({ islocked }: MenuItem) => isYes(islocked)

/** Runs `open` at once, or when the password of a locked menu has been given. */
export const unlocked = (menu: MenuItem, open: () => unknown) => {
  if (!isLocked(menu)) {
    open()
    return
  }
  const { metadataid } = menu
  CustomAlert.show({ type: 'passwordDialog', message: 'enterKeyPassword', config: { metadataid }, handler: open })
}
