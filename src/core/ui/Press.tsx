import type { ComponentProps } from 'react'
import { Platform, Pressable, type StyleProp, type ViewStyle } from 'react-native'
import { withTypingEnded } from './typing'

interface Props extends Omit<ComponentProps<typeof Pressable>, 'style'> {
  style?: StyleProp<ViewStyle>
  /** What a screen reader says; needed where the content has no text. */
  label?: string
  /** What is being typed is given up with the press, not written before it. */
  givesUp?: boolean
}

/** In a browser no button is selected; one of several can be the current one. */
const chosenInBrowser = (rest: Omit<Props, 'style'>) =>
  Platform.OS === 'web' && !rest.role && rest['aria-selected'] !== undefined
    ? { 'aria-selected': undefined, 'aria-current': rest['aria-selected'] || undefined }
    : undefined

/** Everything that can be pressed: it answers at once, by touch, mouse and keyboard. */
export const Press = ({ style, label, disabled, givesUp, onPress, ...rest }: Props) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={givesUp ? onPress : withTypingEnded(onPress)}
    style={({ pressed }) => [style, disabled ? { opacity: 0.45 } : pressed && { opacity: 0.6 }]}
    {...rest}
    {...chosenInBrowser(rest)}
  />
)
