import { loadAsync } from 'expo-font'
import { firstFonts, laterFonts } from './fontFiles'

/** Ends when the first screen's fonts are there; the others follow by themselves. */
export const loadFonts = async () => {
  await loadAsync(firstFonts).catch(() => {})
  loadAsync(laterFonts).catch(() => {})
}
