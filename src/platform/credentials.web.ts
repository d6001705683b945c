import type { KeptCredentials } from './credentials'

// Never in plain browser storage.
export const keepCredentials = async (_credentials: KeptCredentials): Promise<void> => {}
export const keptCredentials = async (): Promise<KeptCredentials | undefined> => undefined
export const dropCredentials = async (): Promise<void> => {}
