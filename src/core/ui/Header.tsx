import { Children, type ReactNode } from 'react'
import { type StyleProp, StyleSheet, type TextStyle, useWindowDimensions, View, type ViewStyle } from 'react-native'
import { FontSize, Fonts } from '../config'
import { translate, useLanguage } from '../language'
import { barHeight } from '../sizes'
import { checkTypeAndTranslate } from '../values'
import { Gradient } from './Gradient'
import { barInk, space, touch } from './look'
import { Press } from './Press'
import { usePageTitle } from './pageTitle'
import { Txt } from './Txt'

interface HeaderProps {
  /** A dictionary key or a text. */
  title?: string | number
  color?: string
  titleStyle?: StyleProp<TextStyle>
  renderLeft?: () => ReactNode
  onPressLeft?: () => void
  /** What a screen reader says of the left button; it is the way back as a rule. */
  leftLabel?: string
  renderRightSecond?: () => ReactNode
  onPressRightSecond?: () => void
  rightLabel?: string
  /** The last element on the right; it handles its own presses. */
  renderRight?: () => ReactNode
  style?: StyleProp<ViewStyle>
  styleContentLeft?: StyleProp<ViewStyle>
  styleContentCenter?: StyleProp<ViewStyle>
  styleRight?: StyleProp<ViewStyle>
  styleRightSecond?: StyleProp<ViewStyle>
}

/** The title bar of screens and of full-screen windows. */
export const Header = (props: HeaderProps) => {
  const { color = barInk(), renderLeft, onPressLeft, renderRight } = props
  const { renderRightSecond, onPressRightSecond } = props
  useLanguage()
  const { width } = useWindowDimensions()
  const height = barHeight(48)
  const title = String(checkTypeAndTranslate(props.title ?? '', translate))
  usePageTitle(title)
  // What has no room in one line gets two, in smaller letters.
  const isLong = title.length > width * 0.067
  // A gradient covers the colour below it.
  const ground = StyleSheet.flatten(props.style)?.backgroundColor
  const left = renderLeft?.()
  const second = renderRightSecond?.()
  const right = renderRight?.()
  const buttons = Children.count(right) + (second ? 1 : 0)
  return (
    <Gradient colors={ground ? [ground, ground] : undefined} style={[styles.bar, { height }, props.style]}>
      <View style={[styles.side, props.styleContentLeft]}>
        {left ? (
          <Press
            label={props.leftLabel ?? translate('back')}
            style={[styles.button, styles.left]}
            onPress={onPressLeft}
          >
            {left}
          </Press>
        ) : null}
      </View>
      <View style={[styles.centre, props.styleContentCenter]}>
        <Txt
          role="heading"
          numberOfLines={2}
          style={[styles.title, isLong && styles.long, { color }, props.titleStyle]}
        >
          {title}
        </Txt>
      </View>
      <View style={[styles.side, styles.right, { minWidth: touch * Math.max(1, buttons) }, props.styleRight]}>
        {second ? (
          <Press label={props.rightLabel} style={[styles.button, props.styleRightSecond]} onPress={onPressRightSecond}>
            {second}
          </Press>
        ) : null}
        {right}
      </View>
    </Gradient>
  )
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.xs },
  // Both sides are equally wide, so that the title stands in the middle as long as there is room for that.
  side: { flexGrow: 1, flexShrink: 0, flexBasis: 0, minWidth: touch, height: '100%', flexDirection: 'row' },
  right: { justifyContent: 'flex-end', alignItems: 'center' },
  centre: { flexShrink: 1, maxWidth: '60%', justifyContent: 'center' },
  title: { fontFamily: Fonts.nunitoExtraBold, fontSize: FontSize[18], lineHeight: 23, textAlign: 'center' },
  long: { fontSize: FontSize[14], lineHeight: 18 },
  button: {
    minWidth: touch,
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.s,
  },
  left: { paddingHorizontal: space.m },
})
