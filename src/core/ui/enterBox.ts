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
  if (element?.tagName === 'INPUT') element.select?.()
  takeFocus(element)
}
