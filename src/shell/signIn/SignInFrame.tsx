import { LinearGradient } from 'expo-linear-gradient'
import { type ReactNode, useEffect } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { builtInColors, Colors } from '@/core/config'
import { AppStore, setStatusBarColor } from '@/core/store'
import { AboveKeyboard, deepened, palette, pictures, space, usePageTitle } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { LoginWidget6 } from '@/themes'

interface Props {
  /** The window's. */
  title: string
  /** On the dark picture. */
  head: ReactNode
  /** On the white panel below it. */
  children: ReactNode
}

/** The ground goes with the company's colours, dark enough for white text. */
const groundColors = (): [top: string, bottom: string] => {
  const colors = Colors.DEFAULT_GRADIENT_COLORS
  if (colors === builtInColors.DEFAULT_GRADIENT_COLORS) return [LoginWidget6.statusBarColor, '#2C6FBF']
  return [deepened(colors[0], 0.03), deepened(colors.at(-1)!, 0.16)]
}

/** The look of the screens before the menu: a picture with a panel over it. The keyboard pushes both up. */
export const SignInFrame = ({ title, head, children }: Props) => {
  usePageTitle(title)
  const { bottom } = useSafeAreaInsets()
  const colors = groundColors()
  const [top] = colors
  useEffect(() => {
    AppStore.dispatch(setStatusBarColor(top))
  }, [top])
  // On a phone the panel is the lower part of the screen, on a larger one a card in its middle.
  const large = useWindowDimensions().width >= 600
  return (
    <LinearGradient colors={colors} style={styles.above}>
      <Pic source={pictures['loginShapes.png']} style={styles.picture} resizeMode="cover" alt="" />
      <AboveKeyboard>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, large && styles.middle]}
        >
          <View role="main" style={[styles.column, large && styles.fitting]}>
            <View style={styles.head}>{head}</View>
            <View style={[styles.panel, large && styles.card, { paddingBottom: bottom + space.s }]}>{children}</View>
          </View>
        </ScrollView>
      </AboveKeyboard>
    </LinearGradient>
  )
}

const styles = StyleSheet.create({
  above: { flex: 1 },
  picture: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
  content: { flexGrow: 1, alignItems: 'center' },
  middle: { justifyContent: 'center', paddingVertical: space.xl },
  fitting: { flexGrow: 0 },
  card: { borderRadius: 24 },
  column: { flexGrow: 1, width: '100%', maxWidth: 480 },
  head: { flexGrow: 1, paddingTop: space.m, paddingHorizontal: space.xl, paddingBottom: space.xl },
  panel: {
    paddingTop: space.xl,
    paddingHorizontal: space.xl,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: palette.card,
  },
})
