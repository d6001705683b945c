import type { ReactNode } from 'react'
import { ActivityIndicator, type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { useSlice } from '@/core/store'
import type { FieldMeta } from '@/core/types'
import { Box, Gradient, Icon, InBox, Press, radius, solid, space, Txt, textOn, touch } from '@/core/ui'
import { checkTypeAndTranslate, isOn } from '@/core/values'
import { splitLook } from '../../field'

export const buttonTitle = (item: FieldMeta, title?: string) =>
  String(checkTypeAndTranslate(item.labelname || item.title || title || '', translate))

interface FrameProps {
  gradient: boolean
  colors?: [string, string]
  style: StyleProp<TextStyle>
  children: ReactNode
}

/** The body of a button: the accent, or the app's gradient. */
export const ButtonFrame = ({ gradient, colors, style, children }: FrameProps) =>
  gradient ? (
    <Gradient colors={colors} style={style}>
      <InBox look={{ backgroundColor: (colors ?? Colors.DEFAULT_GRADIENT_COLORS).at(-1) }}>{children}</InBox>
    </Gradient>
  ) : (
    <Box style={[{ backgroundColor: solid(Colors.DEFAULT_COLOR) }, style]}>{children}</Box>
  )

interface MyButtonProps {
  item?: FieldMeta
  title?: string
  isGradient?: boolean
  style?: StyleProp<TextStyle>
  textStyle?: StyleProp<TextStyle>
  expressionControl?: TextStyle
  busy?: boolean
  disabled?: boolean
  testID?: string
  onPress?: () => unknown
}

/** The button of forms, with or without a field. */
export const MyButton = ({ item = {}, title, style, textStyle, expressionControl, busy, ...rest }: MyButtonProps) => {
  useLanguage()
  const { loader } = useSlice('loaderReducer')
  const gradient = rest.isGradient || isOn(item.isGradient)
  const { frame, text } = splitLook(item.containerStyle, style, expressionControl)
  const own = typeof frame.backgroundColor === 'string' ? frame.backgroundColor : undefined
  const color = textOn(own ?? Colors.DEFAULT_COLOR)
  const name = buttonTitle(item, title)
  // Without a name its icon is all that it can show.
  const icon = gradient ? item.iconname : item.defaultIconName || (name ? undefined : item.iconname)
  return (
    <Press
      label={name}
      testID={rest.testID}
      disabled={rest.disabled || busy || loader}
      aria-busy={busy || undefined}
      // The ring around what has the focus is as round as the button.
      style={[styles.outer, { borderRadius: frame.borderRadius ?? radius.m }, item.mainStyle]}
      onPress={rest.onPress}
    >
      <ButtonFrame gradient={gradient} style={[styles.button, frame, !!own && { backgroundColor: solid(own) }]}>
        {busy ? <ActivityIndicator size="small" color={color} /> : null}
        {icon && !busy ? (
          <Icon name={icon} size={item.leftIconSize ?? 15} color={color} style={item.leftIconStyle} />
        ) : null}
        {gradient || String(item.labelShow) !== '0' ? (
          <Txt allowFontScaling={false} style={[styles.title, { color }, item.textStyle, textStyle, text]}>
            {name}
          </Txt>
        ) : null}
        {item.rightIconName ? (
          <Icon name={item.rightIconName} size={item.rightIconSize ?? 15} color={color} style={item.rightIconStyle} />
        ) : null}
      </ButtonFrame>
    </Press>
  )
}

const styles = StyleSheet.create({
  outer: { alignSelf: 'stretch' },
  button: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderRadius: radius.m,
  },
  title: { fontFamily: Fonts.nunitoBold, textAlign: 'center', flexShrink: 1 },
})
