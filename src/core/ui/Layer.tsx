import { type ReactNode, useLayoutEffect } from 'react'
import { Animated, Keyboard, KeyboardAvoidingView, Platform, Pressable, StyleSheet, View } from 'react-native'
import { FullWindowOverlay } from 'react-native-screens'
import { OnItsOwn } from './ground'
import { besides, type LayerProps, layerContents, layerPlaces } from './layerShape'
import { NativeWindow } from './NativeWindow'
import { useOpener } from './opener'
import { unlessSecond } from './secondPress'
import { useSides } from './useRoom'
import { useSeen } from './useSeen'

const Window = (props: LayerProps) => {
  const { children, onClose, onBack = onClose, label, role, place = 'middle', shade, onTop, offset, testID } = props
  const sides = besides(place, useSides())
  useOpener()
  // It would cover the window's lower half: an iPhone closes it only for the first of several, and not for a message.
  useLayoutEffect(() => {
    if (role !== 'progressbar') Keyboard.dismiss()
  }, [])
  const window = (
    <KeyboardAvoidingView behavior="padding" style={[layerPlaces.window, !!shade && { backgroundColor: shade }]}>
      <Pressable accessible={false} style={StyleSheet.absoluteFill} onPress={unlessSecond(onClose)} />
      <View style={[styles.room, layerPlaces[place], sides]}>
        <Animated.View
          accessibilityViewIsModal
          accessibilityRole={role === 'alertdialog' ? 'alert' : role === 'progressbar' ? role : undefined}
          aria-label={label}
          testID={testID}
          style={[layerContents[place], offset && { transform: [{ translateY: offset }] }]}
        >
          {children}
        </Animated.View>
      </View>
    </KeyboardAvoidingView>
  )
  if (onTop && Platform.OS === 'ios') return <FullWindowOverlay>{window}</FullWindowOverlay>
  return (
    <NativeWindow slides={place !== 'middle'} onBack={onBack}>
      {window}
    </NativeWindow>
  )
}

/** A window above the app. */
export const Layer = (props: LayerProps) =>
  useSeen(props.onTop) ? (
    <OnItsOwn>
      <Window {...props} />
    </OnItsOwn>
  ) : null

/** Above everything, for what takes neither the focus nor presses. */
export const Above = ({ children }: { children: ReactNode }) =>
  Platform.OS === 'ios' ? <FullWindowOverlay>{children}</FullWindowOverlay> : children

const styles = StyleSheet.create({
  // Its own padding, beside the one that the keyboard takes. Presses beside the content fall through it.
  room: { flex: 1, pointerEvents: 'box-none' },
})
