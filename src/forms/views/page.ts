import type { HostInstance } from 'react-native'
import { windowContext } from '@/core/ui'

/** What the parts of a page ask of it. */
export interface Page {
  /** Scrolls to something on the page. A text field of that name takes the focus. */
  reveal(view: HostInstance | null, field?: string): void
}
export const PageContext = windowContext<Page>({ reveal: () => {} })

/** How much of the window lies free on each side of the page: a band of colour reaches over it. */
export const BesideContext = windowContext(0)

/** Of groups that fold, one is open: its path, and the way to open another. */
export const OpenGroupContext = windowContext<[open: string | undefined, setOpen: (path?: string) => void]>([
  undefined,
  () => {},
])
