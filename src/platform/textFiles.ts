import { File, Paths } from 'expo-file-system'

const inDocuments = (name: string) => new File(Paths.document, name)

/** Null when there is no such file. */
export const readTextFile = async (name: string): Promise<string | null> => {
  const file = inDocuments(name)
  return file.exists ? file.text() : null
}

export const writeTextFile = async (name: string, text: string): Promise<void> => {
  const file = inDocuments(name)
  if (!file.exists) file.create()
  await file.write(text)
}

export const deleteTextFile = async (name: string): Promise<void> => {
  const file = inDocuments(name)
  if (file.exists) file.delete()
}
