const titles = new Map<object, string>()

/** The window is named after the topmost page; one that goes names none any more. */
export const nameWindow = (owner: object, title?: string): void => {
  if (title) titles.set(owner, title)
  else titles.delete(owner)
  const name = [[...titles.values()].at(-1), 'Tolvarin'].filter(Boolean).join(' – ')
  // Browsers take milliseconds for it, also for the same name.
  if (document.title !== name) document.title = name
}
