import type { ReactNode } from 'react'
import { ImageBackground, KeyboardAvoidingView, Platform, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { palette, pictures, space } from '@/core/ui'

interface Props {
  /** On the dark picture. */
  head: ReactNode
  /** On the white panel below it. */
  children: ReactNode
}

/** The look of the screens before the menu: a picture with a panel over it. The keyboard pushes both up. */
export const SignInFrame = ({ head, children }: Props) => {
  const insets = useSafeAreaInsets()
  return (
    <ImageBackground source={pictures['loginBackground.png']} style={styles.screen} resizeMode="cover">
      <KeyboardAvoidingView style={styles.above} behavior={Platform.OS === 'ios' ? 'padding' : undefined}>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          <View role="main" style={styles.column}>
            <View style={[styles.head, { paddingTop: insets.top + space.m }]}>{head}</View>
            <View style={[styles.panel, { paddingBottom: insets.bottom + space.s }]}>{children}</View>
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </ImageBackground>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#210e59' },
  above: { flex: 1 },
  content: { flexGrow: 1, alignItems: 'center' },
  column: { flexGrow: 1, width: '100%', maxWidth: 480 },
  head: { flexGrow: 1, paddingHorizontal: space.xl, paddingBottom: space.xl },
  panel: {
    paddingTop: space.xl,
    paddingHorizontal: space.xl,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: palette.card,
  },
})
