import type { ComponentProps, ReactNode } from 'react'
import { Platform, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { withTypingEnded } from './typing'

interface Props extends Omit<ComponentProps<typeof Pressable>, 'style'> {
  style?: StyleProp<ViewStyle>
  /** What a screen reader says; needed where the content has no text. */
  label?: string
}

/** In a browser no button is selected; one of several can be the current one. */
const chosenInBrowser = (rest: Omit<Props, 'style'>) =>
  Platform.OS === 'web' && !rest.role && rest['aria-selected'] !== undefined
    ? { 'aria-selected': undefined, 'aria-current': rest['aria-selected'] || undefined }
    : undefined

/** Everything that can be pressed: it answers at once, by touch, mouse and keyboard. */
export const Press = ({ style, label, disabled, onPress, ...rest }: Props) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={withTypingEnded(onPress)}
    style={({ pressed }) => [style, disabled ? { opacity: 0.45 } : pressed && { opacity: 0.6 }]}
    {...rest}
    {...chosenInBrowser(rest)}
  />
)

interface AroundProps extends Omit<Props, 'children'> {
  children: ReactNode
}

/**
 * Around content that has buttons of its own. A finger presses the whole; for the keyboard and screen readers all buttons
 * stand beside each other, this one with the content as its name.
 */
export const PressAround = ({ nativeID, testID, style, children, disabled, onPress, ...button }: AroundProps) => (
  <Press
    nativeID={nativeID}
    testID={testID}
    accessible={false}
    accessibilityRole="none"
    tabIndex={-1}
    style={style}
    disabled={disabled}
    onPress={onPress}
  >
    <Press
      {...button}
      disabled={disabled}
      aria-labelledby={nativeID}
      style={StyleSheet.absoluteFill}
      onPress={onPress}
    />
    {children}
  </Press>
)
