// A page has no folder: the browser's own cache keeps the file, under the address that it came from.

/** Ends when the picture shows: a server may forbid reading a file that it lets a page draw. */
const drawn = (address: string) =>
  new Promise<void>((resolve, reject) => {
    const picture = new Image()
    picture.onload = () => resolve()
    picture.onerror = () => reject(new Error('No picture'))
    picture.src = address
  })

export const saveFile = async (address: string, _name: string, milliseconds: number): Promise<string> => {
  const answer = await fetch(address, { signal: AbortSignal.timeout(milliseconds) }).catch(() => undefined)
  if (!answer) await drawn(address)
  else if (!answer.ok) throw new Error(`Status ${answer.status}`)
  return address
}

export const savedFile = (address: string): string => address
