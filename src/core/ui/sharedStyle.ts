import { StyleSheet, type TextStyle, type ViewStyle } from 'react-native'
import type { Dict } from '../types'
import { remembered } from '../values/remembered'

/** `padding` means all four sides, whatever the style below says of two of them. */
const withSides = (style: Dict, name: 'padding' | 'margin'): Dict => {
  const { [name]: all, [`${name}Vertical`]: vertical = all, [`${name}Horizontal`]: horizontal = all, ...rest } = style
  if (all === undefined) return style
  const [top, right, bottom, left] = ['Top', 'Right', 'Bottom', 'Left'].map((side) => name + side)
  return { [top]: vertical, [bottom]: vertical, [left]: horizontal, [right]: horizontal, ...rest }
}

const byLook = remembered((look: string) => {
  const style = withSides(withSides(JSON.parse(look), 'padding'), 'margin')
  return StyleSheet.create({ style }).style as object
})

/** For styles that are put together while drawing. In a browser a class costs far less than styles set on every element. */
export const sharedStyle = <Style extends ViewStyle | TextStyle>(style: Style): Style =>
  byLook(JSON.stringify(style)) as Style
