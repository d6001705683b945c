import { reloadAppAsync } from 'expo'

export const restart = (): Promise<void> => reloadAppAsync('restart')
