import type { ReactNode } from 'react'
import { KeyboardAvoidingView, Modal, Platform, Pressable, StyleSheet, View } from 'react-native'
import { FullWindowOverlay } from 'react-native-screens'
import { contents, type LayerProps, places } from './layerShape'
import { unlessSecond } from './secondPress'

/** A window above the app. */
export const Layer = ({ children, onClose, label, role, place = 'middle', shade, onTop, testID }: LayerProps) => {
  const window = (
    <KeyboardAvoidingView
      behavior={Platform.OS === 'ios' ? 'padding' : 'height'}
      style={[places.window, places[place], !!shade && { backgroundColor: shade }]}
    >
      <Pressable accessible={false} style={StyleSheet.absoluteFill} onPress={unlessSecond(onClose)} />
      <View
        accessibilityViewIsModal
        accessibilityRole={role === 'alertdialog' ? 'alert' : role === 'progressbar' ? role : undefined}
        aria-label={label}
        testID={testID}
        style={contents[place]}
      >
        {children}
      </View>
    </KeyboardAvoidingView>
  )
  // iOS opens no second window beside an open one, only inside it.
  if (onTop && Platform.OS === 'ios') return <FullWindowOverlay>{window}</FullWindowOverlay>
  return (
    <Modal
      transparent
      statusBarTranslucent
      animationType={place === 'middle' ? 'fade' : 'slide'}
      onRequestClose={onClose}
    >
      {window}
    </Modal>
  )
}

/** Above everything, for what takes neither the focus nor presses. */
export const Above = ({ children }: { children: ReactNode }) =>
  Platform.OS === 'ios' ? <FullWindowOverlay>{children}</FullWindowOverlay> : children
