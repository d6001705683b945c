import type { KeptCredentials } from './credentials'

// Never in plain browser storage.
export const asksToKeep = false
export const keepCredentials = async (_credentials: KeptCredentials, _prompt: string): Promise<void> => {}
export const areCredentialsKept = async () => false
export const keptCredentials = async (_prompt: string): Promise<KeptCredentials | undefined> => undefined
export const dropCredentials = async (): Promise<void> => {}
