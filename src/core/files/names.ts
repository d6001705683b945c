const own = new Map<string, string>()

/** Files are stored under names that tell them apart. The user who has sent one goes on seeing the name that they know. */
export const noteStoredAs = (name: string, known: string) => {
  if (known) own.set(name, known)
}

/** Somebody else knows them by the names that all others see. */
export const forgetFileNames = () => own.clear()

export const nameOfFile = (stored: unknown): string => own.get(String(stored)) ?? String(stored ?? '')
