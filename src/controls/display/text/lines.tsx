import { LinearGradient } from 'expo-linear-gradient'
import type { ReactElement, ReactNode } from 'react'
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import type { FieldMeta } from '@/core/types'
import { Icon, onTint, Press, solid, textOn } from '@/core/ui'
import { colourIn, isOn } from '@/core/values'
import { looksOf } from '../looks'
import { translated, words, wordsIn } from '../words'
import { asRow, colourOf, iconOf, type Layout, report, type TextParts } from './parts'
import { textStyles } from './textStyles'

interface LineOptions {
  /** The built-in style between the default and the field's own. */
  base?: TextStyle
  prefixed?: boolean
  untranslated?: boolean
  pressable?: boolean
  /** The text lies on the row's colour, and does not take it. */
  onRowColour?: boolean
  /** What surrounds icon and text, in place of a plain box. */
  frame?: (content: ReactNode, style: StyleProp<ViewStyle>, parts: TextParts) => ReactElement
}

const named = ({ labelname, stylelabel }: FieldMeta, value: ReactElement) => (
  <View style={[textStyles.pushedApart, textStyles.inLine]}>
    {words(translated(labelname), [textStyles.default, textStyles.name, stylelabel])}
    {value}
  </View>
)

/** An icon, if the field has one, and the text. */
export const textLine = ({ base, prefixed, untranslated, pressable, onRowColour, frame }: LineOptions = {}): Layout => {
  const lookParts = (field: FieldMeta) => ({
    box: [iconOf(field) && textStyles.inLine, field.containerStyle],
    text: [textStyles.default, base, field.style],
    icon: [textStyles.icon, field.iconStyle],
  })
  return (parts) => {
    const { field, text, record, override } = parts
    const looks = looksOf(field, lookParts)
    // Without a text, only a box of a size of its own still stands for something.
    if (!text && (field.emptyDataHide || typeof looks.box.height !== 'number')) return null

    const shown = ((prefixed && field.prefix) || '') + (untranslated ? text : translated(text))
    const isOnIt = onRowColour || field.onRowColour
    const rowColour = isOnIt || isOn(field.rowcolor) ? colourOf(record.rowcolor) : undefined
    // Light colours were chosen for grounds: as that of a text they could not be read.
    const color = rowColour && (isOnIt ? textOn(rowColour) : onTint(rowColour))
    const over = override || color ? [override, color ? { color } : undefined] : undefined
    const drawn = wordsIn(parts, shown, looks.box, looks.text, over)
    const icon = iconOf(field)
    if (!icon && !field.containerStyle && !frame && !pressable) return drawn

    const content = icon ? (
      <>
        <Icon name={icon} style={looks.icon} />
        {drawn}
      </>
    ) : (
      drawn
    )
    const edge = looks.box.borderLeftWidth ? colourIn(record.wfmstatuscolor) : undefined
    const box = edge ? [looks.box, { borderLeftColor: edge }] : looks.box
    if (frame) return frame(content, box, parts)
    if (!pressable)
      return field.isNamed ? named(field, <View style={box}>{content}</View>) : <View style={box}>{content}</View>
    return (
      <Press {...asRow(parts)} style={box} onPress={() => report(parts)}>
        {content}
      </Press>
    )
  }
}

export const onGradient: LineOptions['frame'] = (content, style, { field }) => (
  <LinearGradient
    colors={field.gradientColors ?? ['rgba(0,0,0,0.1)', 'rgba(0,0,0,0.2)']}
    style={field.mainStyle ?? (field.containerStyle ? undefined : textStyles.band)}
  >
    <View style={style}>{content}</View>
  </LinearGradient>
)

/** A pill in the row's colour, and under it the line that leads to the next row's. */
export const onTimeLine: LineOptions['frame'] = (content, style, { record }) => {
  const colour = colourOf(record.rowcolor)
  return (
    <View style={textStyles.grown}>
      <View style={colour ? [style, { backgroundColor: solid(colour) }] : style}>{content}</View>
      <View style={textStyles.timeLine} />
    </View>
  )
}

const titleParts = ({ containerStyle, style }: FieldMeta) => ({
  box: containerStyle,
  text: [textStyles.default, textStyles.title, style],
})

/** A heading or badge; its ground may be the colour of the record's state. */
export const title: Layout = (parts) => {
  const { field, text, record, override, showsState } = parts
  const looks = looksOf(field, titleParts)
  if (!text) return null
  const ownColour = colourIn(record.color)
  const state = ownColour ?? (showsState ? colourIn(record.wfmstatuscolor) : undefined)
  const backgroundColor =
    state && (field.statusBodyTransparent ? `${state}${field.statusBodyTransparent}` : solid(state))
  // The template's colour was chosen for its own ground.
  const chip = field.valueStatusColor ? (ownColour ?? colourIn(record.wfmstatuscolor)) : undefined
  const color = field.valueStatusColor ? chip && onTint(chip) : state && !field.statusBodyTransparent && textOn(state)
  return (
    <View style={backgroundColor ? [looks.box, { backgroundColor }] : looks.box}>
      {wordsIn(parts, translated(text), looks.box, looks.text, [override, color ? { color } : undefined])}
    </View>
  )
}
