import type { ReactNode } from 'react'
import {
  type ImageSourcePropType,
  ScrollView,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native'
import { Pic } from '@/platform/Pic'
import { Fonts } from '../config'
import { translate } from '../language'
import { useSlice } from '../store'
import { Html } from '../ui/Html'
import { palette, radius, shadow, space } from '../ui/look'
import { Spinner } from '../ui/Spinner'
import { Txt } from '../ui/Txt'
import { checkHtml, checkTypeAndTranslate, plainText, withoutCodes, withTags } from '../values'

export const dialogText = (text: unknown) => String(checkTypeAndTranslate(text ?? '', translate) ?? '')
/** Whole error pages arrive as messages; the way to the close button stays short. */
const longestHtml = 400
const markup = (text: unknown) => withTags(String(text)).slice(0, longestHtml)

/** What a screen reader says of a text that may hold markup. */
export const spoken = (...texts: unknown[]) =>
  texts
    .map((text) => plainText(markup(dialogText(text))).trim())
    .filter(Boolean)
    .join('. ')
    .replace(/([.!?…])\. /g, '$1 ')

export const Card = ({ children, percent = 80 }: { children: ReactNode; percent?: number }) => {
  const { width } = useWindowDimensions()
  // Zoomed to twice its size, a page is narrower than any phone: its edge would cut off the second answer.
  const most = Math.min(400, width - 32)
  return (
    <View style={[styles.card, { width: Math.min(most, Math.max(272, (width * percent) / 100)) }]}>{children}</View>
  )
}

export const DialogPicture = ({ source, size }: { source: ImageSourcePropType; size?: number }) => (
  <Pic
    source={source}
    resizeMode="contain"
    accessible={false}
    alt=""
    style={[styles.picture, !!size && { width: size, height: size, marginBottom: 0 }]}
  />
)

/** However high its text is, the buttons below stay in sight. */
const Scrolled = ({ children, style, isHeading }: { children: ReactNode; style?: ViewStyle; isHeading?: boolean }) => (
  <ScrollView style={[styles.scroll, isHeading && styles.ofHeading]} contentContainerStyle={style}>
    {children}
  </ScrollView>
)

export const Heading = ({ text, color }: { text: string; color?: string }) =>
  checkHtml(text) ? (
    <Scrolled isHeading>
      <Html html={markup(text)} style={[styles.heading, { fontFamily: Fonts.nunitoBold }, !!color && { color }]} />
    </Scrolled>
  ) : text ? (
    <Scrolled style={styles.scrolled} isHeading>
      <Txt kind="heading" role="heading" numberOfLines={8} style={[styles.heading, !!color && { color }]}>
        {withoutCodes(text)}
      </Txt>
    </Scrolled>
  ) : null

/** A message as it comes: a dictionary key, a text of the server, or markup of which the beginning is shown. */
export const DialogMessage = ({ text, html, style }: { text: unknown; html?: boolean; style?: TextStyle }) => {
  if (html && checkHtml(text)) {
    return (
      <Scrolled>
        <Html html={markup(text)} style={[styles.message, style]} />
      </Scrolled>
    )
  }
  const shown = withoutCodes(dialogText(text))
  return shown ? (
    <Scrolled style={styles.scrolled}>
      <Txt style={[styles.message, style]}>{shown}</Txt>
    </Scrolled>
  ) : null
}

export const Buttons = ({ children }: { children: ReactNode }) => <View style={styles.buttons}>{children}</View>

/** The question waits behind a spinner while the screen is loading. */
export const WhileIdle = ({ children }: { children: ReactNode }) =>
  useSlice('loaderReducer').loader ? (
    <Card>
      <Spinner delay={0} style={styles.waiting} />
    </Card>
  ) : (
    children
  )

// On a phone that lies on its side the picture gives way first, then the message, and last its heading.
const styles = StyleSheet.create({
  card: {
    maxHeight: '100%',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    paddingTop: space.xl,
    borderRadius: radius.l,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
  picture: { width: 104, height: 104, marginBottom: space.xs, flexShrink: 10_000 },
  heading: { textAlign: 'center' },
  scroll: { alignSelf: 'stretch', flexGrow: 0, flexShrink: 100, maxHeight: 260 },
  ofHeading: { flexShrink: 1 },
  scrolled: { alignItems: 'center' },
  message: { textAlign: 'center', color: palette.soft },
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: space.s, marginTop: space.s },
  waiting: { height: 120 },
})
