import { createContext, type ReactNode, useContext } from 'react'
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewProps, type ViewStyle } from 'react-native'
import { colorOver } from '../values/colours'
import { isColoured, legible, palette } from './look'

/** The colour under texts and icons where it is not the one that theirs were chosen for, such as a row's own. */
export const Ground = createContext<string | undefined>(undefined)

/** What lies on such a ground with a colour of its own under its texts, such as a box, or opens from it as a window. */
export const OnItsOwn = ({ children }: { children: ReactNode }) => (
  <Ground.Provider value={undefined}>{children}</Ground.Provider>
)

/** The ground in a box of that colour. All light ones are the same to the texts on them. */
const groundIn = (own: unknown, around: string | undefined) => {
  const color = own && own !== 'transparent' ? colorOver(own, around ?? palette.card) : undefined
  return color ? (isColoured(color) ? color : palette.card) : around
}
export const useGroundIn = (box: StyleProp<ViewStyle>) =>
  groundIn(StyleSheet.flatten(box)?.backgroundColor, useContext(Ground))

/** What lies in a box of that look. */
export const InBox = ({ look, children }: { look: StyleProp<ViewStyle>; children: ReactNode }) => (
  <Ground.Provider value={useGroundIn(look)}>{children}</Ground.Provider>
)

/** A view of that look, and what lies in it. */
export const Box = ({ style, children, ...rest }: ViewProps & { children: ReactNode }) => (
  <View style={style} {...rest}>
    <InBox look={style}>{children}</InBox>
  </View>
)

/** The colour in which that look can be read on the ground; nothing if it can be as it is. */
export const inkOn = (around: string | undefined, ...look: unknown[]): TextStyle | undefined => {
  if (!around) return undefined
  const { color, backgroundColor } = StyleSheet.flatten(look as TextStyle[]) ?? {}
  const ground = groundIn(backgroundColor, around)!
  // On light ones the usual colours are read, only not the white that was meant for what lies around.
  const least = ground === palette.card ? 1.5 : undefined
  const ink = typeof color === 'string' ? legible(color, ground, least) : undefined
  return ink === color ? undefined : { color: ink }
}
/** The same for where it stands. */
export const useInk = (...look: unknown[]): TextStyle | undefined => inkOn(useContext(Ground), ...look)
