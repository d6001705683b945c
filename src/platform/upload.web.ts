import { type Sending, sendForm } from './sendForm'
import type { UploadFile } from './upload'

export const postFile = async (address: string, file: UploadFile, texts: Record<string, string>, sending?: Sending) => {
  const content = await (await fetch(file.uri)).blob()
  const form = new FormData()
  form.append(file.name, new Blob([content], { type: file.type }), file.name)
  for (const [name, text] of Object.entries(texts)) form.append(name, text)
  return sendForm(address, form, sending)
}
