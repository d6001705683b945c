import { uuid } from 'expo-modules-core'

/** A text that nobody can guess. */
export const secretText = (): string => uuid.v4()
