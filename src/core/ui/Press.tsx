import type { ComponentProps } from 'react'
import { Pressable, type StyleProp, type ViewStyle } from 'react-native'
import { withTypingEnded } from './typing'

interface Props extends Omit<ComponentProps<typeof Pressable>, 'style'> {
  style?: StyleProp<ViewStyle>
  /** What a screen reader says; needed where the content has no text. */
  label?: string
}

/** Everything that can be pressed: it answers at once, by touch, mouse and keyboard. */
export const Press = ({ style, label, disabled, onPress, ...rest }: Props) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    // Browsers tell of no button that it is selected.
    aria-current={(!rest.role && rest['aria-selected']) || undefined}
    disabled={disabled}
    onPress={withTypingEnded(onPress)}
    style={({ pressed }) => [style, disabled ? { opacity: 0.45 } : pressed && { opacity: 0.6 }]}
    {...rest}
  />
)
