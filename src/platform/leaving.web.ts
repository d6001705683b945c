let staysUntil = 0

export const askBeforeLeaving = (isNeeded: () => boolean): void =>
  window.addEventListener('beforeunload', (event) => {
    if (Date.now() > staysUntil && isNeeded()) event.preventDefault()
  })

export const noteStaying = (): void => {
  // The browser tells of it a little later.
  staysUntil = Date.now() + 1000
}
