import { View } from 'react-native'
import { getDayValueMn, monthNames, readDate } from '@/core/dates'
import { translate } from '@/core/language'
import { Icon } from '@/core/ui'
import { words } from '../words'
import type { Layout } from './parts'
import { textStyles } from './textStyles'

/** Two parts of a date, the small one over the large one. */
const stacked =
  (split: (date: string[]) => [small: string, large?: string], smallStyle: string, largeStyle: string): Layout =>
  ({ field, text, override }) => {
    if (!text) return null
    const [small, large = ''] = split(text.split('-'))
    const [day, time] = large.split(' ')
    return (
      <View style={[textStyles.date, field.containerStyle]}>
        {words(small, [textStyles.dateSmall, field[smallStyle], override])}
        {words(day, [textStyles.dateLarge, field[largeStyle], override])}
        {time ? words(time, textStyles.dateSmall) : null}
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

/** Date, weekday and time in white, for coloured headers. */
export const currentDate: Layout = ({ field, text }) => {
  const shown = text || '2000.01.01'
  const day = text ? readDate(text.slice(0, 10)) : undefined
  const date = [shown.slice(0, 4), shown.slice(5, 7), shown.slice(8, 10)].join('.')
  return (
    <View style={textStyles.now}>
      <View style={[textStyles.inLine, { flexShrink: 1 }]}>
        {field.iconname ? <Icon name={field.iconname} size={12} color="#fff" style={textStyles.icon} /> : null}
        {words(day ? `${date} ${getDayValueMn(day)}` : date, textStyles.nowText)}
      </View>
      {words(shown.slice(10, 16).trim(), textStyles.nowTime)}
    </View>
  )
}
