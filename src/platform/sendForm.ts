export interface Sending {
  /** The part that has gone, from 0 to 1. */
  onProgress?: (share: number) => void
  /** Gives it up. */
  signal?: AbortSignal
}

/** Milliseconds in which nothing moves. An iPhone gives up by itself then; an Android phone that has lost its network never does. */
const patience = 60_000

/** Posts a form and gives the answer's text. */
export const sendForm = (
  address: string,
  form: FormData,
  { onProgress, signal }: Sending = {},
  headers: Record<string, string> = {},
): Promise<string> => {
  let timer: ReturnType<typeof setTimeout> | undefined
  return new Promise<string>((resolve, reject) => {
    const request = new XMLHttpRequest()
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => request.abort(), patience)
    }
    request.onload = () => resolve(request.responseText)
    request.onerror = request.onabort = () => reject(new Error('Upload failed'))
    request.upload.onprogress = ({ loaded, total }) => {
      wait()
      if (total) onProgress?.(loaded / total)
    }
    signal?.addEventListener('abort', () => request.abort())
    if (signal?.aborted) {
      reject(new Error('Upload failed'))
      return
    }
    request.open('POST', address)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(form)
    wait()
  }).finally(() => clearTimeout(timer))
}
