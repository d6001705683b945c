import { freshConnection, onceMark } from './connection'
import { type Sending, sendForm } from './sendForm'

export interface UploadFile {
  uri: string
  type: string
  name: string
}

/** Posts a file and some texts as a form, and gives the answer's text. The system reads the file, however large. */
export const postFile = async (address: string, file: UploadFile, texts: Record<string, string>, sending?: Sending) => {
  const form = new FormData()
  form.append(file.name, file as unknown as Blob)
  for (const [name, text] of Object.entries(texts)) form.append(name, text)
  await freshConnection(address, 'form')
  return sendForm(address, form, sending, onceMark)
}
