import { StatusBar } from 'react-native'
import { Colors, FontSize, Fonts, Sizes } from '@/core/config'
import { fontPixel, getHeight, getWidth, heightPixel, setHeight, setWidth, widthPixel } from '@/core/sizes'
import { jsonParser } from '@/core/values'
import { ios } from './units'

const tables: Record<string, Record<number, number>> = { fontsize: FontSize, sizes: Sizes }
const entry = (table: string, key: string) => {
  if (!/^\s*\d+\s*$/.test(key)) throw new Error(`No size: ${table}[${key}]`)
  return String(tables[table.toLowerCase()][Number(key)])
}

/** Sums and products of numbers and table entries. */
const numberOf = (text: string): number => {
  const plain = text.replace(/(fontsize|sizes)\[([^[\]]*)\]/gi, (_, table, key) => entry(table, key))
  const tokens = plain.match(/\d+(?:\.\d*)?|\.\d+|\S/g) ?? []
  const factor = (): number => {
    const token = tokens.shift()
    const value = token === '-' ? -factor() : Number(token)
    if (Number.isNaN(value)) throw new Error(`No size: ${text}`)
    return value
  }
  const product = () => {
    let value = factor()
    while (tokens[0] === '*' || tokens[0] === '/') value = tokens.shift() === '*' ? value * factor() : value / factor()
    return value
  }
  let sum = product()
  while (tokens.length) {
    const sign = tokens.shift()
    if (sign !== '+' && sign !== '-') throw new Error(`No size: ${text}`)
    sum += sign === '+' ? product() : -product()
  }
  return sum
}

type Pass = [token: RegExp, value: (...found: string[]) => string]

const size = (name: string, scale: (value: number) => number): Pass => [
  new RegExp(`${name}(.*?)(\\)|$)`, 'gm'),
  (token, call, end) => {
    if (!end) return token
    if (!/^\s*\(/.test(call)) throw new Error(`No size: ${name}${call}`)
    return String(scale(scale.length ? numberOf(call.replace('(', '')) : 0))
  },
]

const font = (token: string) => {
  const name = /^Fonts\??\s*\.\s*(\w+)\s*(,?)$/.exec(token.trim())
  if (name) return `"${Fonts[name[1] as keyof typeof Fonts]}"${name[2]}`
  console.warn('Font Parse Error')
  return token
}

const colour = (_: string, name: string) =>
  `"${Object.hasOwn(Colors, name) ? Colors[name as keyof typeof Colors] : undefined}"`

const choice = '("[^"]*"|-?[\\d.]+|true|false|undefined)'
/** A test for the platform, alone or with a choice behind it. */
const platform = (name: string, holds: boolean): Pass => [
  new RegExp(`Platform\\.OS == "${name}".*`, 'g'),
  (token) => {
    const test = new RegExp(`^Platform\\.OS == "${name}"(?:\\s*\\?\\s*${choice}\\s*:\\s*${choice})?$`)
    const found = test.exec(token.replace(/[/,]/g, '').trim())
    if (!found) throw new Error(`No platform test: ${token}`)
    return `${found[1] ? found[holds ? 1 : 2] : holds},`
  },
]

/** In this order: what one pass leaves, the next ones read. */
const passes: Pass[] = [
  size('setHeight', setHeight),
  size('heightPixel', heightPixel),
  size('widthPixel', widthPixel),
  size('fontPixel', fontPixel),
  size('setWidth', setWidth),
  size('getHeight', getHeight),
  size('getWidth', getWidth),
  [/FontSize\[([^[\]]*)\]/g, (_, key) => entry('fontsize', key)],
  [/Sizes\[([^[\]]*)\]/g, (_, key) => entry('sizes', key)],
  [/Fonts.*/g, font],
  [/Colors\.(\w+)/g, colour],
  [
    /StatusBar\.(\w+)/g,
    (_, name) => String(name === 'currentHeight' ? (StatusBar.currentHeight ?? undefined) : undefined),
  ],
  platform('ios', ios),
  platform('android', !ios),
]

/**
 * Reads a template or configuration that the server sends as text. It names sizes, fonts, colours and the platform as
 * the built-in templates do; these become values, and the rest is read as data. Fails when something else is in it.
 */
export const widgetTransform = (text: string): any =>
  jsonParser(passes.reduce((done, [token, value]) => done.replace(token, value), text))
