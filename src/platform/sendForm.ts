import { Platform } from 'react-native'

export interface Sending {
  /** The part that has gone, from 0 to 1. */
  onProgress?: (share: number) => void
  /** Gives it up. */
  signal?: AbortSignal
}

/** Milliseconds in which nothing moves. An Android phone that has lost its network never gives up by itself. */
const patience = 60_000
/** Nothing moves either while the server works on what has come. */
const patienceForAnswer = 300_000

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
    const wait = (time = patience) => {
      clearTimeout(timer)
      timer = setTimeout(() => request.abort(), time)
    }
    request.onload = () => resolve(request.responseText)
    request.onerror = request.onabort = request.ontimeout = () => reject(new Error('Upload failed'))
    request.upload.onprogress = ({ loaded, total }) => {
      wait(total && loaded >= total ? patienceForAnswer : patience)
      if (total) onProgress?.(loaded / total)
    }
    signal?.addEventListener('abort', () => request.abort())
    if (signal?.aborted) {
      reject(new Error('Upload failed'))
      return
    }
    request.open('POST', address)
    // An iPhone would give up after a minute without a word. Elsewhere this is the time for the whole journey.
    if (Platform.OS === 'ios') request.timeout = patienceForAnswer
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(form)
    wait()
  }).finally(() => clearTimeout(timer))
}
