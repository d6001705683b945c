import { type ComponentProps, createContext, type ReactNode, useContext, useMemo } from 'react'
import { Platform, Pressable, type StyleProp, StyleSheet, type ViewProps, type ViewStyle } from 'react-native'
import { Ground, InBox } from './ground'
import { withTypingEnded } from './typing'

interface Props extends Omit<ComponentProps<typeof Pressable>, 'style'> {
  style?: StyleProp<ViewStyle>
  /** What a screen reader says; needed where the content has no text. */
  label?: string
  /** Buttons of one spot take each other's place under the finger: of quick presses there each one counts. */
  spot?: string
}

/** In a browser no button is selected; one of several can be the current one. */
const chosenInBrowser = (rest: Omit<Props, 'style'>) =>
  Platform.OS === 'web' && !rest.role && rest['aria-selected'] !== undefined
    ? { 'aria-selected': undefined, 'aria-current': rest['aria-selected'] || undefined }
    : undefined

/** Browsers leave the space key to buttons; here it presses whatever can be ticked or chosen, too. */
export const pressedBySpace = (onPress: Props['onPress'], locked?: boolean | null): ViewProps =>
  Platform.OS === 'web'
    ? {
        onKeyDown: (event) => {
          if (event.nativeEvent.key !== ' ' || locked) return
          event.preventDefault()
          onPress?.(event as never)
        },
      }
    : {}

/** What a button stands in, if that can be pressed as a whole: others beside it have the same buttons. */
const Around = createContext<{ id?: string; name?: string }>({})

const ignore = () => {}

/** Everything that can be pressed: it answers at once, by touch, mouse and keyboard. */
export const Press = ({ style, label, disabled, onPress, spot, children, ...rest }: Props) => {
  const around = useContext(Around)
  // Where texts follow their ground, those of a button have its own.
  const isOnColour = !!useContext(Ground)
  // Browsers take the focus from what cannot be pressed: who goes on with Tab would do so in another row.
  const isBusy = !!disabled && !!rest['aria-busy']
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityHint={around.name}
      aria-describedby={around.id}
      accessibilityLabel={label}
      disabled={disabled && !isBusy}
      onPress={isBusy ? ignore : withTypingEnded(onPress, spot)}
      style={({ pressed }) => [style, disabled ? { opacity: 0.45 } : pressed && { opacity: 0.6 }]}
      {...(rest.role === 'checkbox' && pressedBySpace(onPress, disabled))}
      {...rest}
      {...chosenInBrowser(rest)}
    >
      {isOnColour && typeof children !== 'function' ? <InBox look={style}>{children}</InBox> : children}
    </Pressable>
  )
}

interface AroundProps extends Omit<Props, 'children' | 'nativeID'> {
  children: ReactNode
  /** Which of several it is, in few words. */
  title?: string
  /** What stands beside it names it by that. */
  titleId?: string
  /** The title stands among the content, with this id. */
  showsTitle?: boolean
}

/**
 * Around content that has buttons of its own. A finger presses the whole; for the keyboard and screen readers all buttons
 * stand beside each other. What this one says as its `label` has to be hidden from screen readers in the content.
 */
export const PressAround = ({
  testID,
  style,
  children,
  disabled,
  onPress,
  title,
  titleId,
  showsTitle,
  label = title,
  ...button
}: AroundProps) => {
  const around = useMemo(() => ({ id: titleId, name: title }), [titleId, title])
  return (
    <Press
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
        nativeID={showsTitle ? undefined : titleId}
        label={label}
        disabled={disabled}
        style={StyleSheet.absoluteFill}
        onPress={onPress}
      />
      <Around.Provider value={around}>{children}</Around.Provider>
    </Press>
  )
}
