import { installHosts } from '@/core/hosts'

/** Outside the app a sample leads nowhere. */
export const standAlone = () =>
  installHosts({ navigator: { open: () => {}, openMenu: () => {}, back: () => {}, screenBelow: () => undefined } })
