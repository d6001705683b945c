import type { ComponentProps } from 'react'
import { Platform, Pressable, type StyleProp, type ViewProps, type ViewStyle } from 'react-native'
import { withTypingEnded } from '@/core/ui'

interface Props extends Omit<ComponentProps<typeof Pressable>, 'role' | 'style' | 'disabled'> {
  role: 'switch' | 'checkbox' | 'radio' | 'option' | 'tab' | 'combobox'
  on?: boolean
  /** It cannot be pressed, but still shows a value: it stays as readable as the others. */
  locked?: boolean
  /** What a screen reader says; needed where the content has no text. */
  label?: string
  style?: StyleProp<ViewStyle>
}

/** What can be switched, chosen or opened. Browsers leave the space key to buttons; here it presses too. */
export const Choice = ({ role, on, locked, label, style, onPress, ...rest }: Props) => {
  const selects = role === 'option' || role === 'tab'
  const pressBySpace: ViewProps['onKeyDown'] = (event) => {
    if (event.nativeEvent.key !== ' ' || locked) return
    event.preventDefault()
    onPress?.(event as never)
  }
  return (
    <Pressable
      role={role}
      aria-label={label}
      aria-selected={selects ? on : undefined}
      aria-checked={selects ? undefined : on}
      disabled={locked}
      onPress={withTypingEnded(onPress)}
      style={({ pressed }) => [style, pressed && { opacity: 0.6 }]}
      {...(Platform.OS === 'web' && { onKeyDown: pressBySpace })}
      {...rest}
    />
  )
}
