import { LinearGradient } from 'expo-linear-gradient'
import type { ReactElement, ReactNode } from 'react'
import { View } from 'react-native'
import { Colors } from '@/core/config'
import type { FieldMeta } from '@/core/types'
import { Icon, Press, pageWidth, palette, useRoom } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { linesIn, looksOf } from '../looks'
import { translated, words, wordsIn } from '../words'
import { asRow, iconOf, type Layout, report, type TextParts } from './parts'
import { textStyles } from './textStyles'

type Frame = (content: ReactNode, parts: TextParts) => ReactElement

interface CaptionOptions {
  /** Names of the field's style records for label and value: they differ between render types. */
  label: keyof FieldMeta
  value: keyof FieldMeta
  /** And for the box around the value, where there is one. */
  box?: keyof FieldMeta
  untranslated?: boolean
  frame: Frame
}

/** What stands for the field in words, unless its template leaves that out. */
const nameOf = ({ labelname, labelnameshow }: FieldMeta) => (String(labelnameshow) === '0' ? '' : translated(labelname))

/** The label over the value. */
export const caption = ({ label, value, box, untranslated, frame }: CaptionOptions): Layout => {
  const lookParts = (field: FieldMeta) => ({
    label: [textStyles.label, field[label]],
    value: [textStyles.value, field[value]],
    box: box && [textStyles.boxed, field[box]],
  })
  return (parts) => {
    const { field, text, override } = parts
    if (!text && isEmpty(field.labelname)) return null
    const looks = looksOf(field, lookParts)
    const name = nameOf(field)
    const shown = wordsIn(parts, untranslated ? text : translated(text), looks.box, looks.value, override)
    return frame(
      <>
        {name ? words(name, looks.label, linesIn(looks.label)) : null}
        {box ? <View style={name ? looks.box : [looks.box, { marginTop: -5 }]}>{shown}</View> : shown}
      </>,
      parts,
    )
  }
}

const plain: Frame = (content, { field }) => <View style={field.mainStyle}>{content}</View>

export const captioned = caption({
  label: 'stylelabel',
  value: 'style',
  box: 'containerStyle',
  untranslated: true,
  frame: plain,
})

export const onCard: Frame = (content, { field }) => (
  <View style={[textStyles.card, field.containerStyle]}>
    <View style={[textStyles.strip, { backgroundColor: Colors.DEFAULT_COLOR }]} />
    <View style={textStyles.inCard}>{content}</View>
  </View>
)

export const onGradientTile: Frame = (content, { field }) => {
  const icon = iconOf(field)
  return (
    <LinearGradient
      colors={field.gradientColors ?? ['rgba(0,0,0,0.1)', 'rgba(0,0,0,0.2)']}
      style={field.mainStyle ?? (field.containerStyle ? undefined : textStyles.band)}
    >
      <View style={field.containerStyle}>
        {icon ? <Icon name={icon} style={[{ alignSelf: 'flex-start' }, field.iconStyle]} /> : null}
        {content}
      </View>
    </LinearGradient>
  )
}

/** A round icon before the content; a press on it opens what the value names. */
export const besideDisc = (content: ReactNode, { field }: TextParts, open?: () => void) => {
  const name = field.iconname || field.defaultIconName || 'folder'
  const icon = <Icon name={name} size={15} color={field.iconColor ?? palette.soft} style={field.iconStyle} />
  const disc = [textStyles.disc, field.iconContainer]
  return (
    <View style={[textStyles.inLine, field.mainStyle]}>
      {open ? (
        <Press label={translated(field.labelname)} style={textStyles.pressedDisc} onPress={open}>
          <View style={disc}>{icon}</View>
        </Press>
      ) : (
        <View style={disc}>{icon}</View>
      )}
      {content}
    </View>
  )
}

/** A line that can be pressed: icon, text or label, and perhaps the sign that it leads on. */
export const textIcon: Layout = (parts) => {
  const { field, text, override } = parts
  const look = { ...textStyles.default, ...field.textStyle }
  const shown = translated(text) || nameOf(field)
  const content = (
    <>
      {shown ? (
        <View style={[textStyles.besideDisc, field.textContainerStyle]}>
          {wordsIn(parts, shown, field.textContainerStyle ?? {}, look, override)}
        </View>
      ) : null}
      {field.rightIcon ? (
        <View style={[textStyles.disc, { marginLeft: 'auto' }, field.rightIconStyle]}>
          <Icon name="chevron-right" size={15} color="#282828" />
        </View>
      ) : null}
    </>
  )
  // Without a word nobody knows what a press would do.
  if (!shown) return besideDisc(content, parts)
  return (
    <Press
      {...asRow(parts)}
      style={parts.place.kind !== 'listRow' && textStyles.reachable}
      onPress={() => report(parts)}
    >
      {besideDisc(content, parts)}
    </Press>
  )
}

interface PairProps extends TextParts {
  inForm?: boolean
  /** The value stands beside its name, where pages to read have it: the end of the line is far away. */
  isClose?: boolean
}

const Pair = ({ field, text, place, override, inForm, isClose }: PairProps) => (
  <View style={[textStyles.pushedApart, isClose && textStyles.close, field.containerStyle]}>
    {words(translated(field.labelname) + (String(field.showDots) === '0' ? '' : ': '), [
      textStyles.default,
      textStyles.name,
      isClose && textStyles.closeName,
      field.stylelabel,
    ])}
    {words(
      translated(text || (inForm ? '–' : '')),
      [textStyles.default, inForm && textStyles.value, field.valueStyle, override],
      place.kind === 'listRow' ? 3 : undefined,
    )}
  </View>
)

const FormPair = (parts: TextParts) => {
  const isWide = useRoom().width > pageWidth
  const { position, stylelabel } = parts.field
  const hasOwnPlace = !isEmpty(position) || !!stylelabel?.width
  return <Pair {...parts} inForm isClose={!hasOwnPlace && isWide} />
}

/** Label and value at the two ends of a line. */
export const labelValue: Layout = (parts) => {
  if (!parts.text && isEmpty(parts.field.labelname)) return null
  // Among fields it is as large as what is typed there, and named even without a value; a list leaves that out.
  return /^(form|rowEditor)$/.test(parts.place.kind) ? <FormPair {...parts} /> : <Pair {...parts} />
}
