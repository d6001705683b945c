import { gutter, palette, radius, space } from '@/core/ui/look'
import { accentInk, anyField, dark, ink, onBand, oneLine } from './looks'
import type { Look, TemplateField } from './template'
import { SW, W } from './units'

/** A frosted box: what is filled in on a band. Dark texts are read on it, whatever colours the band has. */
const glass = (): Look => ({
  borderWidth: 0,
  borderBottomWidth: 0,
  borderRadius: radius.m,
  backgroundColor: 'rgba(255, 255, 255, 0.86)',
  paddingHorizontal: space.m,
})

/** A lookup or a date on a band. */
export const glassChoice = (more: TemplateField = {}): TemplateField => ({
  labelStyle: onBand(13),
  containerStyle: glass(),
  style: ink(16, 'medium', dark),
  placeholderStyle: ink(16, 'regular', palette.soft),
  ...more,
})
/** What is typed there. */
export const glassInput = (more: TemplateField = {}): TemplateField => ({
  inputLabelStyle: onBand(13),
  style: { ...glass(), ...ink(16, 'medium', dark) },
  placeholderStyle: ink(16, 'regular', palette.soft),
  ...more,
})
/** A field of whatever kind there. */
export const glassField = () =>
  anyField({ ...glass(), minHeight: 48, paddingVertical: space.m, ...ink(16, 'medium', dark) }, onBand(13))

/** Choices in a line on a band, as wide as the page; whatever else stands there is read on it. */
export const bandChoices = (inActiveStyle: Look = {}): TemplateField => ({
  ...anyField(onBand(16, 'medium'), onBand(13)),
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
    activeTextStyle: ink(14, 'bold', accentInk()),
    inActiveTextStyle: onBand(14),
  },
})

/** A value on a band, under its caption or over it. */
export const bandFigure = (size: number, more: TemplateField = {}): TemplateField => ({
  stylelabel: onBand(13, 'regular', { textAlign: 'center' }),
  style: onBand(size, 'bold', { textAlign: 'center', lineHeight: Math.round(size * 1.3), ...oneLine(size) }),
  ...more,
})

/** Names and values on a band, where their slot says nothing about them: it may have been meant for another kind of field. */
export const anyOnBand = (): TemplateField => ({
  labelStyle: onBand(13),
  inputLabelStyle: onBand(13),
  stylelabel: onBand(13),
  valueStyle: onBand(16, 'medium'),
  placeholderStyle: onBand(16),
})

/** What a text looks like that stands in the place of the band itself. */
export const onBandAsText = (): TemplateField => ({
  rendertype: undefined,
  ...anyField(onBand(16, 'medium'), onBand(13)),
  viewStyle: { paddingTop: space.l },
})
