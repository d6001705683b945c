import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { isRecord } from '@/core/values'
import { templateNamed, type WidgetTemplate } from '@/themes'
import { addressed } from '../sample'

/** What the side menu shows of the gallery: a press publishes the screen that the entry brings along. */
export interface GalleryEntry {
  name: string
  /** Its label. */
  translatedname: string
  config: ScreenConfig
  data: Dict | Dict[]
  local: 1
}

const part = /^(\S+) (\S+)(?: (\S+))?(?: (.+))?$/

/**
 * Fields as a line of text: "2 title; 3 pay button Төлөх" stands at place 2 and 3. A text is what has no kind of its own,
 * "-" has no place, "_" no path. `more` holds the other keys, by path, or by place and path where fields share one.
 */
const fieldsOf = (text: string, more: Dict<FieldMeta> = {}): FieldMeta[] =>
  text.split(';').map((each, index) => {
    const [, place, named, kind = 'text', labelname] = part.exec(each.trim())!
    const path = named === '_' ? '' : named
    return {
      id: `${index} ${path}`,
      paramrealpath: path,
      parampath: path,
      fieldpath: path,
      isshow: '1',
      ...(place !== '-' && { themepositionno: place }),
      ...(kind === 'combo' ? { datatype: 'string', lookuptype: 'combo' } : { datatype: kind, lookuptype: '' }),
      ...(kind === 'group' && { recordtype: 'rows' }),
      ...(labelname && { labelname }),
      ...more[path],
      ...more[`${place} ${path}`],
    }
  })

/** Rows as lists of values, in the order of their keys. */
export const sampleRows = (keys: string, ...values: unknown[][]): Dict[] =>
  values.map((row) => Object.fromEntries(keys.split(' ').map((key, index) => [key, row[index] ?? ''])))
export const record = (keys: string, ...values: unknown[]): Dict => sampleRows(keys, values)[0]
export const copiesOf = (count: number, row: Dict): Dict[] => Array.from({ length: count }, () => ({ ...row }))

const withPictures = (value: unknown): any =>
  Array.isArray(value)
    ? value.map(withPictures)
    : isRecord(value)
      ? Object.fromEntries(Object.entries(value).map(([key, each]) => [key, withPictures(each)]))
      : addressed(value)

interface Shown {
  title: string
  /** The template that draws it, by its name; none: each field as what it is. */
  widget?: string | WidgetTemplate
  fields: string
  more?: Dict<FieldMeta>
  /** Other members of the configuration. */
  config?: Dict
}
type Screen = Pick<GalleryEntry, 'config' | 'data'>

/** A list; `type` is how it lies where that is not its template's way. */
export const listSample = (
  type: WidgetTemplate['type'],
  { title, widget, fields, more, config }: Shown,
  data: Dict[],
): Screen => {
  const template = typeof widget === 'string' ? templateNamed(widget) : { ...widget }
  return {
    config: {
      isDataView: '1',
      title,
      widget: template.type === type ? template : { ...template, type },
      ShowColumn: fieldsOf(fields, more),
      ...config,
    },
    data: withPictures(data),
  }
}

/** A form finds its values under small letters, and the rows of a group by their number. */
const loaded = (data: Dict): Dict =>
  Object.fromEntries(
    Object.entries(data).map(([key, value]) => [
      key.toLowerCase(),
      Array.isArray(value) ? value.map((row, rowsIndex) => ({ ...row, rowsIndex })) : value,
    ]),
  )

export const formSample = ({ title, widget, fields, more, config }: Shown, data: Dict): Screen => {
  const showFields = fieldsOf(fields, more)
  const groupNames = showFields.filter(({ datatype }) => datatype === 'group')
  return {
    config: {
      title,
      widget: typeof widget === 'string' ? templateNamed(widget) : { ...widget },
      showFields,
      attrLink: [...showFields],
      groupNames,
      ...config,
    },
    data: withPictures(loaded(data)),
  }
}
