export interface UploadFile {
  uri: string
  type: string
  name: string
}

/** Posts a file and some texts as a form, and gives the answer's text. The system reads the file, however large. */
export const postFile = (address: string, file: UploadFile, texts: Record<string, string>): Promise<string> =>
  new Promise((resolve, reject) => {
    const form = new FormData()
    form.append(file.name, file as unknown as Blob)
    for (const [name, text] of Object.entries(texts)) form.append(name, text)
    const request = new XMLHttpRequest()
    request.onload = () => resolve(request.responseText)
    request.onerror = request.onabort = () => reject(new Error('Upload failed'))
    request.open('POST', address)
    request.setRequestHeader('Content-Type', 'multipart/form-data')
    request.send(form)
  })
