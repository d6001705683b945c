import { createContext } from 'react'
import type { HostInstance } from 'react-native'

/** What the parts of a page ask of it. */
export interface Page {
  /** Scrolls to something on the page. A text field of that name takes the focus. */
  reveal(view: HostInstance | null, field?: string): void
}
export const PageContext = createContext<Page>({ reveal: () => {} })

/** How much of the window lies free on each side of the page: a band of colour reaches over it. */
export const BesideContext = createContext(0)

/** Of groups that fold, one is open: its path, and the way to open another. */
export const OpenGroupContext = createContext<[open: string | undefined, setOpen: (path?: string) => void]>([
  undefined,
  () => {},
])
