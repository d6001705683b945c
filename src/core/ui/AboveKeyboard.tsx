import { type ReactNode, useRef, useState } from 'react'
import { type HostInstance, KeyboardAvoidingView, StyleSheet, View } from 'react-native'

/** Ends where a phone's keyboard begins, wherever on the screen it stands. */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => {
  const place = useRef<HostInstance>(null)
  const [top, setTop] = useState(0)
  return (
    <View
      ref={place}
      style={styles.fill}
      onLayout={() => place.current?.measureInWindow((_x, y) => setTop(Math.round(y)))}
    >
      <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={top} style={styles.fill}>
        {children}
      </KeyboardAvoidingView>
    </View>
  )
}

const styles = StyleSheet.create({ fill: { flex: 1 } })
