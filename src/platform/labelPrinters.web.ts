/** A browser prints on whatever printer the computer has. */
export const labelPrinters = undefined

/** Opens the browser's window for printing, with the picture as wide as the paper. */
export const printPicture = (address: string): Promise<void> =>
  new Promise((done, failed) => {
    const frame = document.createElement('iframe')
    frame.setAttribute('aria-hidden', 'true')
    frame.tabIndex = -1
    frame.style.cssText = 'position: fixed; right: 0; bottom: 0; width: 1px; height: 1px; border: 0; opacity: 0'
    document.body.append(frame)
    const { contentDocument: page, contentWindow: window } = frame
    const picture = page!.createElement('img')
    picture.alt = ''
    picture.style.cssText = 'display: block; width: 100%; max-width: 148mm; margin: 0 auto'
    picture.onload = () => {
      window!.addEventListener('afterprint', () => setTimeout(() => frame.remove()))
      try {
        window!.focus()
        window!.print()
        done()
      } catch (error) {
        frame.remove()
        failed(error)
      }
    }
    picture.onerror = () => {
      frame.remove()
      failed(new Error('notPrinted'))
    }
    picture.src = address
    page!.body.append(picture)
  })
