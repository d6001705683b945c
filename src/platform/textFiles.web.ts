import { readOne, write } from './database.web'

export const readTextFile = async (name: string): Promise<string | null> => (await readOne('files', name)) ?? null
export const writeTextFile = (name: string, text: string): Promise<void> => write('files', [[name, text]])
export const deleteTextFile = (name: string): Promise<void> => write('files', [[name, null]])
