import { asText as sentText } from '@/core/save'
import type { CriteriaMap, Dict } from '@/core/types'
import { asMeant, equals, isUnsafeKey, writePath } from '@/core/values'
import type { ScriptRun } from '../runs/scriptRun'
import { memberOf } from './rows'

// "amount@price|5@count": what a function hands over, as pairs of a source and a target. Functions differ in what a
// source may be; each names its rules here.

export interface SourceRules {
  /** A source that is a number, wholly or at its beginning, stands for itself. */
  number?: 'whole' | 'leading'
  /** Such a number goes over as one, not as a text. */
  asNumber?: boolean
  /** A pair without a source hands over a zero. Else it is dropped. */
  emptyIsZero?: boolean
  /** A source with a point is a path in the form's data, or a column of the selected row, or nothing. */
  dotted: 'path' | 'selectedRow' | 'dropped'
  /** The value of a source that names none. Without one the pair is dropped. */
  otherwise?: (source: string) => unknown
  /** The same for a column that the selected row lacks. */
  otherwiseColumn?: (column: string) => unknown
  /** A null in the form's data drops the pair. */
  dropsNull?: boolean
  /** A path through a missing member is an error. */
  strict?: boolean
  /** The value goes over as it is, not as a text; into a question all but dates do. */
  unchanged?: 'record' | 'question'
}

type Pair = [target: string, value: unknown]

const asText = (value: unknown, datatype?: string) => {
  if (typeof value === 'number') return String(asMeant(value))
  // A day that a script has worked out is asked for as it is saved.
  if (value instanceof Date) return sentText(value, datatype)
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? JSON.stringify(value) : String(value)
}

export const pairsOf = (mapping: unknown): [source: string, target: string][] =>
  String(mapping ?? '')
    .toLowerCase()
    .split('|')
    .map((pair) => pair.split('@') as [string, string])

export const isNumber = (source: string, kind: SourceRules['number']) =>
  kind === 'whole'
    ? source.trim() !== '' && !Number.isNaN(Number(source))
    : kind === 'leading' && !Number.isNaN(Number.parseFloat(source))

const resolve = (run: Pick<ScriptRun, 'valueAt' | 'selectedRow'>, source: string, rules: SourceRules): unknown => {
  const point = source.lastIndexOf('.')
  // "1.5" is no path.
  if (point >= 0 && isNumber(source, 'whole')) return rules.otherwise?.(source) ?? source
  if (point >= 0 && rules.dotted === 'dropped') return undefined
  if (point >= 0 && rules.dotted === 'selectedRow') {
    const column = source.split('.')[1]
    return memberOf(run.selectedRow, column) ?? rules.otherwiseColumn?.(column)
  }
  if (rules.strict && point >= 0 && run.valueAt(source.slice(0, point)) == null) {
    throw new TypeError(`There is no ${source.slice(0, point)} in the form`)
  }
  const value = run.valueAt(source)
  return value ?? (value === null && rules.dropsNull ? undefined : rules.otherwise?.(source))
}

type Source = Pick<ScriptRun, 'valueAt' | 'selectedRow'> & Partial<Pick<ScriptRun, 'form'>>

export const mapped = (run: Source, mapping: unknown, rules: SourceRules): Pair[] =>
  pairsOf(mapping).flatMap(([given, target]) => {
    const source = given || (rules.emptyIsZero ? '0' : '')
    if (!source || !target || isUnsafeKey(target)) return []
    if (isNumber(source, rules.number)) return [[target, rules.asNumber ? Number(source) : source]]
    const value = resolve(run, source, rules)
    if (value === undefined || value === null) return []
    const isKept = value instanceof Date ? rules.unchanged === 'record' : rules.unchanged
    return [[target, isKept ? value : asText(value, run.form?.field(source)?.datatype)]]
  })

export const flat = (pairs: Pair[]): Dict => Object.fromEntries(pairs)

export const nested = (pairs: Pair[]): Dict =>
  pairs.reduce<Dict>((record, [target, value]) => writePath(record, target, value), {})

export const asCriteria = (pairs: Pair[]): CriteriaMap =>
  Object.fromEntries(pairs.map(([target, operand]) => [target, equals(operand)]))
