import { Asset } from 'expo-asset'
import { Fonts } from '../config'
import { firstFonts, laterFonts } from './fontFiles'

const face = (family: string, file: number, weight = 'normal') =>
  `@font-face{font-family:"${family}";font-weight:${weight};font-display:swap;src:url("${Asset.fromModule(file).uri}")}`

/** Ends when the first screen's fonts are there. The browser itself fetches the others when a text needs them. */
export const loadFonts = async () => {
  const style = document.createElement('style')
  style.textContent = [
    ...Object.entries({ ...firstFonts, ...laterFonts }).map(([family, file]) => face(family, file)),
    // Styles that only ask for bold get the real one.
    face(Fonts.nunito, firstFonts[Fonts.nunitoBold], 'bold'),
  ].join('\n')
  document.head.append(style)
  await Promise.all(Object.keys(firstFonts).map((family) => document.fonts.load(`16px "${family}"`))).catch(() => {})
}
