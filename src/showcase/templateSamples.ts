/*
 * Makes sample screens for the templates. Each slot becomes a column, which is a label followed by
 * its cells, and each column becomes a field; both then feed the configs and records. Cells come
 * from the contents tables where these name the slot, and otherwise from a guess at the slot's
 * look. Columns and fields must stay in step by index, because a record finds the field of a cell
 * by the number of its column. A list gets an array of rows and a config from
 * DataViewConfigTransform, a form one record and a config put together here.
 */
import { getComboValue } from '@/controls/input'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { DataViewConfigTransform } from '@/dataview'
import { allTemplates, type TemplateField, type WidgetTemplate } from '@/themes'
import { cardContents } from './cardContents'
import { type Column, contents } from './contents'
import { formContents } from './formContents'
import { addressed, picture, type Sample } from './sample'

/**
 * Keyed by template name, then by slot number. The spread is shallow: a template named in two
 * tables takes its whole entry from the later one.
 */
const known: typeof contents = { ...contents, ...formContents, ...cardContents }

export interface ShownTemplate {
  name: string
  template: WidgetTemplate
  isList: boolean
}

/** Every template, in the order of its family. */
export const shownTemplates = (): ShownTemplate[] =>
  allTemplates().map(([name, template, codes]) => ({
    ...{ name, template },
    isList: !!template.type || codes.some((code) => code.startsWith('DV')),
  }))

/**
 * The ids are strings, '0' to '2', because a record compares them with its cells by ===.
 */
const people = ['Г.Болормаа', 'Б.Эрдэнэ', 'С.Оюунчимэг'].map((name, index) => ({ id: `${index}`, name }))
const lookup = { valuefield: 'id', displayfield: 'name', data: people, lookupdata: people }

/** What a slot is for, as far as its look tells. */
const columnFor = (slot: TemplateField, index: number): Column => {
  const { datatype = '', rendertype = '', diagramtype, style, moreCountStyle } = slot
  if (moreCountStyle) return ['Оролцогчид', 'people/1,people/2,people/3,people/4']
  if (datatype === 'chart' || diagramtype || rendertype === 'starRating') return ['Гүйцэтгэл', '72']
  // This runs before the tests for dates, choices and amounts, so a picture slot that is aligned
  // right still gets a picture. A slot of kind 'image' with errorimage 'avatar' is tested as
  // 'imageavatar' and gets a person.
  if (/^(image|file)$/.test(datatype) || /^(image|icon|avatar)$/i.test(rendertype) || /image/i.test(rendertype))
    return ['Зураг', /avatar/.test(rendertype + slot.errorimage) ? 'people/2' : 'news/2']
  if (/^(datesplit|rowColorTimeLineText|yearMonthText|currentDateText)$/.test(rendertype) || datatype === 'date')
    return ['Огноо', '2026-12-23']
  if (/^(checkbox|switch|boolean)$/.test(datatype)) return ['Идэвхтэй', '1']
  if (datatype === 'button') return [slot.labelname ?? 'Илгээх', '1']
  if (datatype === 'picker' || /^(combo|popup|radio)$/.test(datatype)) return ['Ажилтан', '0']
  if (slot.texttype === 'currency' || style?.textAlign === 'right') return ['Дүн', '1250000']
  // Nine texts go round: the slot with index 10 gets number 1 again, so neighbouring slots differ.
  return texts[index % texts.length]
}
const texts: Column[] = [
  ...([
    ['Харилцагч', 'Алтан Говь Трейд ХХК'],
    ['Утга', 'Борлуулалтын захиалга'],
    ['Ажилтан', 'Г. Болормаа'],
  ] as Column[]),
  ...([
    ['Төлөв', 'Хүлээгдэж буй'],
    ['Утас', '99112233'],
    ['Цаг', '14:30'],
    ['Хот', 'Дархан'],
  ] as Column[]),
  ...([
    ['Тэмдэглэл', 'Шинэ'],
    ['Дугаар', 'SO-1024'],
  ] as Column[]),
]

/**
 * The first match wins, so short numbers must come before the general ones: '72' is a long, while
 * '1250000' falls through to bigdecimal. What matches nothing, such as '14:30', is a string.
 */
const kinds: [test: RegExp, datatype: string][] = [
  [/^((people|goods|news)\/|data:image)/, 'file'],
  [/^\d{4}-\d\d-\d\d$/, 'date'],
  [/^\d{1,4}$/, 'long'],
  [/^\d+(\.\d+)?$/, 'bigdecimal'],
]

/** Looks of texts that a form only shows. */
const read = /^(text|title|string|description|labelValue|iconLabel|textIcon|textMoreButton|weather)$/

/**
 * The kind is read from the first cell alone, so all cells of a column should be alike. A label
 * may also be a piece of field metadata, which then overrides what is worked out here.
 */
const fieldOf = (slot: TemplateField, [label, first]: Column, isList: boolean): FieldMeta => {
  const path = `c${slot.position}`
  const own: FieldMeta = typeof label === 'string' ? { labelname: label } : label
  const shape = kinds.find(([test]) => test.test(String(first)))?.[1] ?? 'string'
  const isRead = !isList && read.test(slot.rendertype ?? '')
  const isChosen = slot.datatype === 'picker' || /^(combo|popup|radio)$/.test(String(slot.datatype))
  return {
    ...{ id: path, paramrealpath: path, parampath: path, fieldpath: path, themepositionno: slot.position },
    ...{ isshow: '1', lookuptype: '', displayorder: Number(slot.position) },
    datatype: slot.moreCountStyle ? 'multiavatar' : slot.datatype === 'button' ? 'button' : isRead ? 'text' : shape,
    ...(isChosen && { ...lookup, lookuptype: isList ? '' : 'combo' }),
    ...own,
    ...(own.lookuptype && lookup),
  }
}

const word = 'Үйлдвэрчнийэвлэлүүдийнхолбоо'
const lines = 'Хүргэлтийг ажлын өдрүүдэд арван цагаас хойш хийж, хүлээн авсан хүний нэрийг бичнэ. '.repeat(3)
/**
 * Pictures, dates and single characters stay, since a longer text would no longer be a path, a
 * date or the id of a choice. Numbers become a long negative one. Of the rest, columns 1, 4, 7 and
 * so on get one word without a space to break at, the others three sentences.
 */
const longer = (value: unknown, index: number) =>
  picture.test(String(value)) || /^\d{4}-/.test(String(value)) || String(value).length < 2
    ? value
    : /^-?[\d.]+$/.test(String(value))
      ? '-123456789012.5'
      : index % 3 === 1
        ? word
        : lines

const notes = 'Хүргэлтийг орой хийнэ.'
/** Fields that no slot is meant for: a form's template dresses them by their kind. */
const unplaced: [label: string, field: FieldMeta, value: unknown][] = [
  ['Харилцагч', { datatype: 'string' }, 'Алтан Говь Трейд ХХК'],
  ['Хот', { datatype: 'text' }, 'Дархан'],
  ['Утас', { datatype: 'label' }, '99112233'],
  ['Дүн', { datatype: 'bigdecimal' }, '1250000'],
  ['Огноо', { datatype: 'date' }, '2026-12-23'],
  ['Цаг', { datatype: 'time' }, '14:30'],
  ['Ажилтан', { ...lookup, datatype: 'string', lookuptype: 'combo' }, '0'],
  ['Зөвшөөрөгч', { ...lookup, datatype: 'string', lookuptype: 'popup' }, '1'],
  ['Нэгийг сонгох', { ...lookup, datatype: 'radio', lookuptype: 'radio' }, '0'],
  ['Тайлбар', { datatype: 'description' }, notes],
  ['Идэвхтэй', { datatype: 'boolean' }, '1'],
  ['Гэрээ', { datatype: 'file' }, 'storage/2026/contract.pdf'],
]

/** A template with records as companies have them, with an empty one, and with far too long texts. */
export const samplesOf = ({ name, template, isList }: ShownTemplate): Sample[] => {
  const slots = (template.showFields ?? []).filter(({ isshow }) => isshow !== '0')
  const columns = slots.map((slot, index): Column => known[name]?.[Number(slot.position)] ?? columnFor(slot, index))
  const fields = slots.map((slot, index) => fieldOf(slot, columns[index], isList))
  if (!isList && (!slots.length || template.defaultFieldView)) {
    unplaced.forEach(([labelname, field, value], index) => {
      const path = `u${index}`
      // Both arrays grow together, which keeps their indexes equal. The 'u' paths cannot clash
      // with the 'c' paths of the slots.
      columns.push([labelname, value])
      fields.push({
        ...{ id: path, paramrealpath: path, parampath: path },
        lookuptype: '',
        isshow: '1',
        labelname,
        ...field,
      })
    })
  }
  // The longest column sets the number of rows, with three as the least: a label with four cells
  // gives 4.
  const count = isList ? Math.max(3, ...columns.map((column) => column.length - 1)) : 1
  const record = (row: number, change: (value: unknown, index: number) => unknown): Dict => {
    const values: Dict = { id: `${row + 1}` }
    columns.forEach(([, ...cells], index) => {
      // Shorter columns start again from their first cell: with two cells, row 2 takes cell 0.
      const value = addressed(change(cells[row % cells.length], index))
      const field = fields[index]
      values[field.paramrealpath!] = value
      const chosen = field.lookuptype && people.find(({ id }) => id === value)
      if (chosen) values[`${field.paramrealpath}combo`] = getComboValue(chosen, field)
    })
    // These values come last and do not pass through change, so they stand in the empty and the
    // long sample too.
    return { ...values, ...known[name]?.row?.[row] }
  }
  const config = (): ScreenConfig => {
    if (!isList)
      return { title: name, widget: template, showFields: fields, attrLink: [...fields], actiontype: 'insert' }
    const metadata = { meta_group_grid_options_mobile: {}, meta_group_link_mobile: {} }
    return {
      ...DataViewConfigTransform({ ...metadata, meta_group_config_mobile: fields })!,
      title: name,
      widget: template,
    }
  }
  const sample = (kind: string, change: (value: unknown, index: number) => unknown): Sample => {
    // The name decides the number of rows here: under any other name than 'ordinary' a list gets a
    // single one.
    const rows = Array.from({ length: kind === 'ordinary' ? count : 1 }, (_, row) => record(row, change))
    return { name: kind, config: config(), data: isList ? rows : rows[0] }
  }
  const main = [sample('ordinary', (value) => value), sample('empty', () => ''), sample('long', longer)]
  if (isList) return main
  // Relies on the ordinary sample being first in main.
  const [filled] = main
  return [...main, { ...filled, name: 'for reading', config: { ...config(), actiontype: 'view' } }]
}
