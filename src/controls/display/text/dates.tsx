import { View } from 'react-native'
import { dayNames, monthNames, readDate } from '@/core/dates'
import { pictureTypes } from '@/core/fieldTypes'
import { translate } from '@/core/language'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { barInk, Icon, palette, textOn } from '@/core/ui'
import { asList } from '@/core/values'
import { getBackgroundColor, getPositionItem, isOnBand } from '@/themes'
import { words } from '../words'
import type { Layout } from './parts'
import { textStyles } from './textStyles'

/** Two parts of a date, the small one over the large one. */
const stacked =
  (
    split: (date: string[]) => [small: string, large?: string],
    smallStyle: keyof FieldMeta,
    largeStyle: keyof FieldMeta,
  ): Layout =>
  ({ field, text, override }) => {
    if (!text) return null
    const [small, large = ''] = split(text.split(/[-./]/))
    const [day, time] = large.split(' ')
    return (
      <View style={[textStyles.date, field.containerStyle]}>
        {words(small, [textStyles.dateSmall, field[smallStyle], override])}
        {words(day, [textStyles.dateLarge, field[largeStyle], override])}
        {time ? words(time, [textStyles.dateSmall, { color: field[smallStyle]?.color }, override]) : null}
      </View>
    )
  }

/** "01-р сар", or "Jan" where months have names. */
const shortMonth = (month: string) => {
  const name = translate(monthNames[Number(month) - 1])
  return /^\d/.test(name) ? name.replace(/^\d+/, month) : name.slice(0, 3)
}
export const monthAndDay = stacked(([, month, day]) => [shortMonth(month), day], 'monthStyle', 'dateStyle')
export const yearAndMonth = stacked(([year, month]) => [year, month], 'style', 'style')

/** Some templates lay a coloured band behind their first fields, where the form has a picture for it. */
const hasBand = (config: ScreenConfig) =>
  asList<FieldMeta>(config.widget?.showFields as FieldMeta[]).some((slot) => {
    const field = slot.rendertype === 'imageBackground' && getPositionItem(slot.position, config)
    return field && pictureTypes.includes(String(slot.datatype || field.datatype))
  })

const inkOn = (config: ScreenConfig, field: FieldMeta) => {
  if (isOnBand(config, field)) return barInk()
  if (hasBand(config)) return palette.card
  const ground = getBackgroundColor(config)
  return ground === 'transparent' ? palette.ink : textOn(ground)
}

/** Date, weekday and time in one line: in the colour of the titles on a band, dark on a plain form. */
export const currentDate: Layout = ({ field, text, place }) => {
  const color = inkOn(place.config(), field)
  const shown = text || '2000.01.01'
  const day = text ? readDate(text.slice(0, 10)) : undefined
  const date = [shown.slice(0, 4), shown.slice(5, 7), shown.slice(8, 10)].join('.')
  return (
    <View style={textStyles.now}>
      <View style={[textStyles.inLine, { flexShrink: 1 }]}>
        {field.iconname ? <Icon name={field.iconname} size={12} color={color} style={textStyles.icon} /> : null}
        {words(day ? `${date} ${translate(dayNames[day.getDay()])}` : date, [textStyles.nowText, { color }])}
      </View>
      {words(shown.slice(10, 16).trim(), [textStyles.nowTime, { color }])}
    </View>
  )
}
