import type { ComponentProps, ReactNode } from 'react'
import { Pressable, type StyleProp, type ViewStyle } from 'react-native'
import { InBox, pressedBySpace, withTypingEnded } from '@/core/ui'

interface Props extends Omit<ComponentProps<typeof Pressable>, 'role' | 'style' | 'disabled' | 'children'> {
  role: 'switch' | 'checkbox' | 'radio' | 'option' | 'tab' | 'combobox'
  on?: boolean
  /** It cannot be pressed, but still shows a value: it stays as readable as the others. */
  locked?: boolean
  /** What a screen reader says; needed where the content has no text. */
  label?: string
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** What can be switched, chosen or opened. */
export const Choice = ({ role, on, locked, label, style, children, onPress, ...rest }: Props) => {
  const selects = role === 'option' || role === 'tab'
  return (
    <Pressable
      role={role}
      aria-label={label}
      aria-selected={selects ? on : undefined}
      aria-checked={selects ? undefined : on}
      disabled={locked}
      onPress={withTypingEnded(onPress)}
      style={({ pressed }) => [style, pressed && { opacity: 0.6 }]}
      {...pressedBySpace(onPress, locked)}
      {...rest}
    >
      <InBox look={style}>{children}</InBox>
    </Pressable>
  )
}
