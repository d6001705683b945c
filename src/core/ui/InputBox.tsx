import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { Platform, type StyleProp, StyleSheet, TextInput, type TextStyle, View, type ViewStyle } from 'react-native'
import { Colors, FontSize, Fonts } from '../config'
import { Ground, inkOn, useGroundIn } from './ground'
import { palette, radius, readable, space } from './look'
import { noteKey, useTyping } from './typing'

export interface InputBoxProps extends ComponentProps<typeof TextInput> {
  required?: boolean
  /** Something is the matter with the value; somebody else says what. */
  'aria-invalid'?: boolean
  /** At the ends of the box: an icon, a button. */
  left?: ReactNode
  right?: ReactNode
  boxStyle?: StyleProp<ViewStyle>
}

/** The line around a box tells what is the matter with it, and where the focus is. Flat boxes have only the line below. */
export const boxSign = (wrong: boolean, focused: boolean): ViewStyle | undefined => {
  if (!wrong && !focused) return undefined
  const color = wrong ? palette.danger : readable(Colors.DEFAULT_COLOR)
  return { borderColor: color, borderBottomColor: color, ...(focused && { boxShadow: `inset 0 -1px 0 ${color}` }) }
}

/** A box of several lines is as high as its text. Phones see to that by themselves. */
const growing = (Platform.OS === 'web' ? { fieldSizing: 'content', resize: 'none' } : {}) as TextStyle

/** While nobody types, a browser says that there is more of a text than its line shows. */
const shortened = (Platform.OS === 'web' ? { textOverflow: 'ellipsis' } : {}) as TextStyle

/** Left to itself, a browser looks for the direction of a text after each of its lines: 100,000 lines take it minutes. */
const straight = (Platform.OS === 'web' ? { dir: 'ltr' } : {}) as object

/** For passwords, codes and searches: a phone's keyboard would begin them with a capital, or make other words of them. */
export const withoutCorrections = { autoCapitalize: 'none', autoCorrect: false, spellCheck: false } as const

/** What every text is typed into. */
export const InputBox = (props: InputBoxProps) => {
  const { required, left, right, boxStyle, style, onFocus, onBlur, onChangeText, editable, ...rest } = props
  const [focused, setFocused] = useState(false)
  // A box of one line and one of several are two: what is typed would be lost with the first.
  const multiline = useRef(rest.multiline)
  if (!focused) multiline.current = rest.multiline
  // A search or a comment is not cut in two by a message either. Fields say themselves how their typing ends.
  const typing = useTyping()
  const ground = useGroundIn([styles.box, boxStyle])
  const hint = { color: rest.placeholderTextColor ?? palette.faint }
  return (
    <View style={[styles.box, editable === false && styles.off, boxStyle, boxSign(!!rest['aria-invalid'], focused)]}>
      {left ? <Ground.Provider value={ground}>{left}</Ground.Provider> : null}
      <TextInput
        aria-required={required || undefined}
        editable={editable}
        // In a browser the focus would be lost with it.
        blurOnSubmit={Platform.OS !== 'web'}
        onFocus={(event) => {
          setFocused(true)
          typing.enter()
          onFocus?.(event)
        }}
        onBlur={(event) => {
          setFocused(false)
          typing.leave()
          onBlur?.(event)
        }}
        onChangeText={(text) => {
          noteKey()
          onChangeText?.(text)
        }}
        style={[styles.input, multiline.current && growing, style, inkOn(ground, styles.input, style)]}
        {...straight}
        {...(rest.inputMode === 'search' && withoutCorrections)}
        {...rest}
        placeholderTextColor={inkOn(ground, hint)?.color ?? hint.color}
        multiline={multiline.current}
      />
      {right ? <Ground.Provider value={ground}>{right}</Ground.Provider> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 46,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
  off: { backgroundColor: palette.ground },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    color: palette.ink,
    fontFamily: Fonts.nunito,
    fontSize: Math.max(16, FontSize[15]),
    outlineStyle: 'none' as 'solid',
    ...shortened,
  },
})
