import type { ReactNode } from 'react'
import {
  ImageBackground,
  KeyboardAvoidingView,
  Platform,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native'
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
  // On a phone the panel is the lower part of the screen, on a larger one a card in its middle.
  const large = useWindowDimensions().width >= 600
  return (
    <ImageBackground
      source={pictures['loginBackground.png']}
      style={styles.screen}
      resizeMode="cover"
      imageStyle={styles.picture}
    >
      <KeyboardAvoidingView style={styles.above} behavior={Platform.OS === 'ios' ? 'padding' : undefined}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, large && styles.middle]}
        >
          <View role="main" style={[styles.column, large && styles.fitting]}>
            <View style={[styles.head, { paddingTop: insets.top + space.m }]}>{head}</View>
            <View style={[styles.panel, large && styles.card, { paddingBottom: insets.bottom + space.s }]}>
              {children}
            </View>
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </ImageBackground>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#210e59' },
  above: { flex: 1 },
  picture: { width: '100%', height: '100%' },
  content: { flexGrow: 1, alignItems: 'center' },
  middle: { justifyContent: 'center', paddingVertical: space.xl },
  fitting: { flexGrow: 0 },
  card: { borderRadius: 24 },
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
