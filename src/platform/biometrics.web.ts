// A browser keeps no password for the app: its own password manager does that.
export const biometricKind = async (): Promise<'face' | 'finger' | undefined> => undefined
export const isOwner = async (_promptMessage: string) => false
