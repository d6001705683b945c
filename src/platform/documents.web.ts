import type { openDocument as onPhone } from './documents'

/** Kinds that a browser shows by itself, and that cannot run anything there. */
const shown: Record<string, string> = { pdf: 'application/pdf', txt: 'text/plain', mp3: 'audio/mpeg' }

const bring = async (address: string, signal?: AbortSignal): Promise<Blob | undefined> => {
  try {
    const answer = await fetch(address, { signal })
    return answer.ok ? await answer.blob() : undefined
  } catch {
    return undefined
  }
}

/** Shows the document in a tab of its own, or offers to keep it. The tab has an address that says nothing of the session. */
export const openDocument: typeof onPhone = async (address, extension, title, wait) => {
  const type = Object.hasOwn(shown, extension) ? shown[extension] : undefined
  // Opened now: later, the browser would take it for an advertisement.
  const tab = type ? window.open('', '_blank') : null
  const read = (signal?: AbortSignal) => bring(address, signal)
  const brought = wait ? await wait(read) : { result: await read() }
  if (!brought?.result) {
    tab?.close()
    return brought && false
  }
  const file = URL.createObjectURL(new Blob([brought.result], { type: type ?? 'application/octet-stream' }))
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
}
