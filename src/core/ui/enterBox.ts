import { takeFocus } from '@/platform/focus'

interface Stop {
  focus(): void
  tagName?: string
  select?(): void
}

/**
 * Gives the focus as the Tab key does where the browser itself follows it: what is typed takes the place of the text that is
 * there. Phones put the cursor behind it.
 */
export const enterBox = (element: Stop | null | undefined = null) => {
  takeFocus(element)
  // Not before: Chrome would give the focus with it, and leave the box out of sight.
  if (element?.tagName === 'INPUT') element.select?.()
}
