/** The signs of an icon font are no words. */
const hasWords = (text: string | null) => /[\p{L}\p{N}]/u.test(text ?? '')

export const showTooltips = (): void =>
  document.addEventListener('mouseover', ({ target }) => {
    const button = (target as Element).closest?.<HTMLElement>('[role="button"][aria-label]')
    if (button && !hasWords(button.textContent)) button.title = button.ariaLabel ?? ''
  })
