import { StyleSheet, Text, type TextProps } from 'react-native'
import { FontSize, Fonts } from '../config'
import { palette } from './look'

const kinds = StyleSheet.create({
  title: {
    fontFamily: Fonts.nunitoExtraBold,
    fontSize: FontSize[22],
    lineHeight: FontSize[22] * 1.3,
    color: palette.ink,
  },
  heading: {
    fontFamily: Fonts.nunitoBold,
    fontSize: FontSize[16],
    lineHeight: FontSize[16] * 1.35,
    color: palette.ink,
  },
  body: { fontFamily: Fonts.nunito, fontSize: FontSize[15], lineHeight: FontSize[15] * 1.4, color: palette.ink },
  label: {
    fontFamily: Fonts.nunitoMedium,
    fontSize: FontSize[13],
    lineHeight: FontSize[13] * 1.4,
    color: palette.soft,
  },
  small: { fontFamily: Fonts.nunito, fontSize: FontSize[12], lineHeight: FontSize[12] * 1.4, color: palette.faint },
})

/** A text of the app. Texts from templates bring their own style, laid over the kind's. */
export const Txt = ({ kind = 'body', style, ...rest }: TextProps & { kind?: keyof typeof kinds }) => (
  <Text style={[kinds[kind], style]} {...rest} />
)
