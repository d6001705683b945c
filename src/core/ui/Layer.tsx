import type { ReactNode } from 'react'
import { Animated, KeyboardAvoidingView, Modal, Platform, Pressable, StyleSheet, View } from 'react-native'
import { FullWindowOverlay } from 'react-native-screens'
import { contents, type LayerProps, places } from './layerShape'
import { unlessSecond } from './secondPress'
import { Guest, useWindowAround, WindowContent } from './windowHosts'
import { useWindowTurn } from './windowTurn'

/** A window above the app. */
export const Layer = (props: LayerProps) => {
  const { children, onClose, onBack = onClose, label, role, place = 'middle', shade, onTop, offset, testID } = props
  const around = useWindowAround()
  const isDue = useWindowTurn(!onTop && !around)
  const window = (
    <KeyboardAvoidingView behavior="padding" style={[places.window, !!shade && { backgroundColor: shade }]}>
      <Pressable accessible={false} style={StyleSheet.absoluteFill} onPress={unlessSecond(onClose)} />
      <View style={[styles.room, places[place]]}>
        <Animated.View
          accessibilityViewIsModal
          accessibilityRole={role === 'alertdialog' ? 'alert' : role === 'progressbar' ? role : undefined}
          aria-label={label}
          testID={testID}
          style={[contents[place], offset && { transform: [{ translateY: offset }] }]}
        >
          {children}
        </Animated.View>
      </View>
    </KeyboardAvoidingView>
  )
  if (onTop && Platform.OS === 'ios') return <FullWindowOverlay>{window}</FullWindowOverlay>
  if (around) return <Guest around={around}>{window}</Guest>
  if (!isDue) return null
  return (
    <Modal
      transparent
      statusBarTranslucent
      animationType={place === 'middle' ? 'fade' : 'slide'}
      onRequestClose={onBack}
    >
      <WindowContent>{window}</WindowContent>
    </Modal>
  )
}

/** Above everything, for what takes neither the focus nor presses. */
export const Above = ({ children }: { children: ReactNode }) =>
  Platform.OS === 'ios' ? <FullWindowOverlay>{children}</FullWindowOverlay> : children

const styles = StyleSheet.create({
  // Its own padding, beside the one that the keyboard takes. Presses beside the content fall through it.
  room: { flex: 1, pointerEvents: 'box-none' },
})
