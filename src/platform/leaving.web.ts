export const askBeforeLeaving = (isNeeded: () => boolean): void =>
  window.addEventListener('beforeunload', (event) => {
    if (isNeeded()) event.preventDefault()
  })
