import { Colors } from '@/core/config'
import { gutter, palette, radius, space } from '@/core/ui/look'
import { ink, onBand, oneLine } from './looks'
import type { Look, TemplateField } from './template'
import { SW, W } from './units'

/** A translucent box: what is filled in on a band. */
const glass = (): Look => ({
  borderWidth: 0,
  borderBottomWidth: 0,
  borderRadius: radius.m,
  backgroundColor: 'rgba(255, 255, 255, 0.24)',
  paddingHorizontal: space.m,
})

/** A lookup or a date on a band. */
export const glassChoice = (more: TemplateField = {}): TemplateField => ({
  labelStyle: onBand(13),
  containerStyle: glass(),
  style: onBand(16, 'medium'),
  placeholderStyle: onBand(16),
  ...more,
})
/** What is typed there. */
export const glassInput = (more: TemplateField = {}): TemplateField => ({
  inputLabelStyle: onBand(13),
  style: { ...glass(), ...onBand(16, 'medium') },
  ...more,
})

/** Choices in a line on a band, as wide as the page. */
export const bandChoices = (inActiveStyle: Look = {}): TemplateField => ({
  lookupStyle: {
    mainStyle: { width: SW(100), marginLeft: -gutter },
    activeStyle: {
      backgroundColor: palette.card,
      borderRadius: radius.round,
      minWidth: W(90),
      alignItems: 'center',
      paddingHorizontal: space.m,
    },
    inActiveStyle: { borderRadius: radius.round, paddingHorizontal: space.m, ...inActiveStyle },
    activeTextStyle: ink(14, 'bold', Colors.DEFAULT_COLOR),
    inActiveTextStyle: onBand(14),
  },
})

/** A value on a band, under its caption or over it. */
export const bandFigure = (size: number, more: TemplateField = {}): TemplateField => ({
  stylelabel: onBand(13, 'regular', { textAlign: 'center' }),
  style: onBand(size, 'bold', { textAlign: 'center', lineHeight: Math.round(size * 1.3), ...oneLine(size) }),
  ...more,
})
