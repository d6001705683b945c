import type { Dict } from '@/core/types'
import { clearOptions } from '@/core/values/chartOptions'
import { isRecord } from '@/core/values/empty'

/** Charts hand some texts to the page as markup: none of it is left in them. */
const plain = (text: string) => text.replace(/<br\s*\/?>/gi, '\n').replace(/<\/?[a-z!][^>]*>/gi, '')

const readMember = (value: unknown, name: string): unknown => {
  if (typeof value === 'string') return /link$/i.test(name) && !/^https?:\/\//i.test(value) ? undefined : plain(value)
  if (Array.isArray(value)) return value.map((entry) => readMember(entry, name))
  if (!isRecord(value)) return value
  const members = Object.fromEntries(Object.entries(value).map(([key, member]) => [key, readMember(member, key)]))
  // Drawn into the chart, as the rest of it is.
  return name === 'tooltip' ? { ...members, renderMode: 'richText' } : members
}

/** Words one below the other as far as they do not fit into a short line. */
const inShortLines = ({ name }: { name: string }) => name.replace(/(?=.{11})(.{1,10}) /g, '$1\n')

/** A phone leaves little room beside a pie: names stand close to it, and rather in two lines than without their ends. */
const withWholeNames = (series: Dict): Dict =>
  series.type === 'pie'
    ? {
        ...series,
        label: { bleedMargin: 2, formatter: inShortLines, ...series.label },
        labelLine: { length: 8, length2: 6, ...series.labelLine },
      }
    : series

/** A server's chart option in the form that can be drawn: with its formatters, and with nothing that could act. */
export const drawnOption = (text: string, font: string): Dict => {
  const option = readMember(JSON.parse(text), '')
  if (!isRecord(option)) throw new Error('A chart needs a record')
  const { textStyle, series } = option as Dict
  return clearOptions({
    ...option,
    textStyle: { fontFamily: font, ...textStyle },
    ...(series && { series: [series].flat().map(withWholeNames) }),
  })
}
