/** Kinds that a browser shows by itself, and that cannot run anything there. */
const shown: Record<string, string> = { pdf: 'application/pdf', txt: 'text/plain', mp3: 'audio/mpeg' }

/** Shows the document in a tab of its own, or offers to keep it. The tab has an address that says nothing of the session. */
export const openDocument = async (address: string, extension: string, title: string): Promise<boolean> => {
  const type = Object.hasOwn(shown, extension) ? shown[extension] : undefined
  // Opened now: later, the browser would take it for an advertisement.
  const tab = type ? window.open('', '_blank') : null
  try {
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`Status ${answer.status}`)
    const file = URL.createObjectURL(new Blob([await answer.blob()], { type: type ?? 'application/octet-stream' }))
    if (tab) {
      tab.opener = null
      tab.location.href = file
    } else {
      const link = document.createElement('a')
      link.href = file
      link.download = title.includes('.') ? title : `${title || 'file'}.${extension}`
      link.click()
    }
    // The tab and the download have it by then.
    setTimeout(() => URL.revokeObjectURL(file), 60_000)
    return true
  } catch {
    tab?.close()
    return false
  }
}
