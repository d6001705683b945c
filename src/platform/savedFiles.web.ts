// A page has no folder: the browser's own cache keeps the file, under the address that it came from.

/** Ends when the picture shows: a server may forbid reading a file that it lets a page draw. */
const drawn = (address: string, patience: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    patience.throwIfAborted()
    patience.onabort = () => reject(patience.reason)
    const picture = new Image()
    picture.onload = () => resolve()
    picture.onerror = () => reject(new Error('No picture'))
    picture.src = address
  })

export const saveFile = async (address: string, _name: string, milliseconds: number): Promise<string> => {
  const patience = AbortSignal.timeout(milliseconds)
  const answer = await fetch(address, { signal: patience }).catch(() => undefined)
  if (!answer) await drawn(address, patience)
  else if (!answer.ok) throw new Error(`Status ${answer.status}`)
  return address
}

export const savedFile = (address: string): string => address
