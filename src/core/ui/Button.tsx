import { useEffect, useRef } from 'react'
import {
  ActivityIndicator,
  type HostInstance,
  Platform,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  type ViewStyle,
} from 'react-native'
import { Colors, Fonts } from '../config'
import { Icon } from './Icon'
import { palette, radius, readable, solid, space, textOn, touch } from './look'
import { Press } from './Press'
import { Txt } from './Txt'

interface Props {
  title: string
  onPress?: () => void
  /** Primary: the one thing that the screen is for. Secondary: the others. Quiet: a text that can be pressed. */
  kind?: 'primary' | 'secondary' | 'quiet'
  /** In place of the accent. */
  color?: string
  icon?: string
  /** Its work is under way: it cannot be pressed, and shows so. */
  busy?: boolean
  disabled?: boolean
  /** Takes the focus when it appears, so that Enter presses it. */
  autoFocus?: boolean
  style?: StyleProp<ViewStyle>
  titleStyle?: StyleProp<TextStyle>
  testID?: string
}

export const Button = ({
  title,
  kind = 'primary',
  color,
  icon,
  busy,
  disabled,
  autoFocus,
  style,
  titleStyle,
  ...rest
}: Props) => {
  const accent = color || Colors.DEFAULT_COLOR
  const text = kind === 'primary' ? textOn(accent) : kind === 'secondary' ? palette.ink : readable(accent)
  const button = useRef<HostInstance>(null)
  useEffect(() => {
    if (autoFocus && Platform.OS === 'web') button.current?.focus()
  }, [])
  return (
    <Press
      ref={button}
      disabled={disabled || busy}
      aria-busy={busy || undefined}
      style={[
        styles.button,
        kind !== 'quiet' && styles[kind],
        kind === 'primary' && { backgroundColor: solid(accent) },
        style,
      ]}
      {...rest}
    >
      {busy ? (
        <ActivityIndicator size="small" color={text} />
      ) : icon ? (
        <Icon name={icon} size={18} color={text} />
      ) : null}
      {/* As large as the buttons of a form, beside which it may stand. */}
      <Txt allowFontScaling={false} style={[styles.title, { color: text }, titleStyle]}>
        {title}
      </Txt>
    </Press>
  )
}

const styles = StyleSheet.create({
  button: {
    minHeight: touch,
    minWidth: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderRadius: radius.m,
  },
  primary: {},
  secondary: { backgroundColor: palette.fill },
  title: { fontFamily: Fonts.nunitoBold, textAlign: 'center', flexShrink: 1 },
})
