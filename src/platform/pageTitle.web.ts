const titles = new Map<object, string>()

/** The window is named after the topmost page; one that goes names none any more. */
export const nameWindow = (owner: object, title?: string): void => {
  if (title) titles.set(owner, title)
  else titles.delete(owner)
  document.title = [[...titles.values()].at(-1), 'Tolvarin'].filter(Boolean).join(' – ')
}
