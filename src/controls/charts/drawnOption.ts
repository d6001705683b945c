import type { Dict } from '@/core/types'
import { clearOptions, shortMark, shortNumber } from '@/core/values/chartOptions'
import { isRecord } from '@/core/values/empty'
import { isOwnPage } from '@/platform/addressKinds'
import { withFewSymbols } from './fewSymbols'

/** Texts are written for tooltips that are markup; a chart would show its tags. */
const plain = (text: string) => text.replace(/<br\s*\/?>/gi, '\n').replace(/<\/?[a-z!][^<>]*>/gi, '')

/** Puts its texts into the page as markup, and its colours as styles: it has ours, in the user's language. */
const readDataTool = ({ show = true, readOnly = false }: Dict) => ({ show, readOnly })

const isPage = (address: string) => /^https?:\/\//i.test(address) && !isOwnPage(address)

/** Links open in a window of their own: from any other, their page would have a hold on this one. */
const withoutTargets = ({ target: _, subtarget: __, ...rest }: Dict) => rest

const readable = (value: Dict, name: string): Dict => {
  if (name === 'dataView') return readDataTool(value)
  return name === 'title' || 'link' in value ? withoutTargets(value) : value
}

/** How often the chart does something, at most: nobody could stop it. */
const mostTimes: Dict<number> = { splitNumber: 100, layoutIterations: 100, symbolRepeat: 1000 }

const readMember = (value: unknown, name: string): unknown => {
  if (Object.hasOwn(mostTimes, name) && Number(value) > mostTimes[name]) return mostTimes[name]
  if (typeof value === 'string') return /link$/i.test(name) && !isPage(value) ? undefined : plain(value)
  if (Array.isArray(value)) return value.map((entry) => readMember(entry, name))
  if (!isRecord(value)) return value
  const members = Object.fromEntries(
    Object.entries(readable(value, name)).map(([key, member]) => [key, readMember(member, key)]),
  )
  // Drawn into the chart, as the rest of it is.
  return name === 'tooltip' ? { ...members, renderMode: 'richText' } : members
}

/** Words one below the other as far as they do not fit into a short line. */
const inShortLines = (name: string) => name.replace(/(?=.{11})(.{1,10}) /g, '$1\n')

/** More lines would leave the chart itself no room. The last one stays: many names differ only there. */
const inFewLines = (name: string) => {
  const lines = inShortLines(name).split('\n')
  return lines.length > 4 ? `${lines.slice(0, 3).join('\n')}…\n${lines.at(-1)}` : lines.join('\n')
}

const lineHeightOf = (label?: Dict) => Math.round(1.3 * (Number(label?.fontSize) || 12))

/** A phone leaves little room beside a pie: names stand close to it, and rather in two lines than without their ends. */
const withWholeNames = (series: Dict): Dict =>
  series.type === 'pie'
    ? {
        ...series,
        // Without a height of its own, the chart measures a line by a Chinese letter, which not every device has.
        label: {
          bleedMargin: 2,
          distanceToLabelLine: 3,
          formatter: ({ name }: { name: string }) => inShortLines(name),
          lineHeight: lineHeightOf(series.label),
          ...series.label,
        },
        labelLine: { length: 16, length2: 0, ...series.labelLine },
      }
    : series

const mostNames = 60
const lengthOf = (name: unknown) => String(name).length

/**
 * Left to itself, the chart gives each name as much room as the longest needs, and leaves out those between. Here all are
 * shown that fit beside each other, long ones in two lines. Days and months are of one length, and stay evenly spaced.
 */
const withMostNames = (axis: unknown): unknown => {
  if (!isRecord(axis)) return axis
  const { type, data, axisLabel } = axis as Dict
  const isUneven = Array.isArray(data) && data.length <= mostNames && new Set(data.map(lengthOf)).size > 1
  if (type !== 'category' || !isUneven) return axis
  const look = { interval: 0, hideOverlap: true, formatter: inFewLines, lineHeight: lineHeightOf(axisLabel) }
  return { ...axis, axisLabel: { ...look, ...axisLabel } }
}

/** Names beside the chart take half of its width at most: longer ones are left without their middles. */
const withRoomBeside = (width: number) => {
  const letters = Math.floor(width / 12)
  const formatter = (name: string) =>
    name.length > letters ? `${name.slice(0, letters / 2)}…${name.slice(1 - letters / 2)}` : name
  return (axis: unknown): unknown =>
    isRecord(axis) && (axis as Dict).type === 'category'
      ? { ...axis, axisLabel: { formatter, ...(axis as Dict).axisLabel } }
      : axis
}

const withExactMarks = (axis: unknown): unknown => {
  const { axisLabel } = isRecord(axis) ? (axis as Dict) : {}
  return axisLabel?.formatter === shortNumber ? { ...axis!, axisLabel: { ...axisLabel, formatter: shortMark } } : axis
}

const eachAxis = (axes: unknown, ...changes: ((axis: unknown) => unknown)[]) => {
  const changed = (axis: unknown) => changes.reduce((one, change) => change(one), axis)
  return Array.isArray(axes) ? axes.map(changed) : changed(axes)
}

/** A server's chart option in the form that can be drawn, so wide: with its formatters, and with nothing that could act. */
export const drawnOption = (text: string, font: string, width = 0): Dict => {
  // Formatters first: they can take the place of any member.
  const option = readMember(clearOptions(JSON.parse(text)), '')
  if (!isRecord(option)) throw new Error('A chart needs a record')
  // The rows that come beside the option: a legend would take them for its names, and stay empty.
  const { data: _, textStyle, series, xAxis, yAxis, ...rest } = option as Dict
  const axes = [xAxis, yAxis].flat()
  return {
    ...rest,
    // iPhones draw charts in a page that does not have the app's fonts.
    textStyle: { fontFamily: `${font}, sans-serif`, ...textStyle },
    ...(xAxis && { xAxis: eachAxis(xAxis, withMostNames, withExactMarks) }),
    ...(yAxis && { yAxis: eachAxis(yAxis, withMostNames, withRoomBeside(width || 360), withExactMarks) }),
    ...(series && {
      series: [series]
        .flat()
        .map(withWholeNames)
        .map((one) => withFewSymbols(one, axes)),
    }),
  }
}
