import { isObject } from '@/core/values'
import { answersOf, isUntouched, type KpiTemplateConfig } from './kpi/template'

/** The row that was chosen goes with its value, and is looked up whenever somebody needs it. */
const isChosenRow = (name: string, record: unknown) => {
  const value = name.endsWith('combo') && isObject(record) ? record[name.slice(0, -'combo'.length)] : undefined
  return value !== undefined && !isObject(value)
}

/** The name of the member with which this one goes; mostly its own. */
export const valueNameOf = (name: string, record: unknown) =>
  isChosenRow(name, record) ? name.slice(0, -'combo'.length) : name

/**
 * A record as text, to tell later whether it was changed: as the server would get it. A script that works out the same number
 * again has changed nothing, and a template that was only looked at neither. Nor has what `isAside` tells from the record.
 */
export const recordText = (record: unknown, isAside?: (holder: unknown, name: string) => boolean): string =>
  JSON.stringify(record ?? '', function (this: unknown, name, value) {
    if (typeof value === 'number') return String(value)
    if (name && (value === '' || value === null || isChosenRow(name, this) || isAside?.(this, name))) return undefined
    // Rows come as lists, too.
    if (Array.isArray(value) && value.some(isObject)) return { ...value }
    if (name === 'kpiConfig' && value) return isUntouched(value) ? undefined : answersOf(value)
    const isKept =
      name !== 'kpidmdtl' ||
      Object.entries(value ?? {}).some(([key, own]) => key !== 'kpiConfig' || !isUntouched(own as KpiTemplateConfig))
    return isKept ? value : undefined
  })
