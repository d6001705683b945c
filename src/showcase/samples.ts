/*
 * Lists the templates and gives each one sample screens with matching fields and records. For
 * every visible slot, samplesOf takes the known content or lets columnFor guess it, fieldOf turns
 * that into a field, and record fills the values. The columns and fields arrays are parallel and
 * joined by index, so whatever is added to one must be added to the other. The ordinary sample
 * comes first in the result, and hardCases depends on that.
 */
import { getComboValue } from '@/controls/input'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { DataViewConfigTransform } from '@/dataview'
import { allTemplates, type TemplateField, type WidgetTemplate } from '@/themes'
import { contents } from './contents'
import { type Column, colleagues } from './contents/columns'
import { groupsFor } from './groupSamples'
import { addressed, picture, type Sample } from './sample'

export interface ShownTemplate {
  name: string
  template: WidgetTemplate
  /** The first theme code that selects it. */
  code?: string
  /**
   * Tells what the template is by its type or codes. samplesOf may still show it in a form when
   * groupsFor returns something.
   */
  isList: boolean
}

/** Every template, in the order of its family. */
export const shownTemplates = (): ShownTemplate[] =>
  allTemplates().map(([name, template, codes]) => ({
    name,
    template,
    code: codes[0],
    isList: !!template.type || codes.some((code) => code.startsWith('DV')),
  }))

/** What a slot is for, as far as its look tells. */
const columnFor = (slot: TemplateField, index: number): Column => {
  // The tests run from the most telling look to the weakest, and the first match returns. A
  // right-aligned slot that is also a chart therefore gets '72' and not an amount.
  const { datatype = '', rendertype = '', diagramtype, style, moreCountStyle } = slot
  if (moreCountStyle) return ['Оролцогчид', 'people/1,people/2,people/3,people/4']
  if (datatype === 'chart' || diagramtype || rendertype === 'starRating') return ['Гүйцэтгэл', '72']
  if (
    /^(image|file)$/.test(datatype) ||
    /^(image|icon|avatar)$/i.test(rendertype) ||
    /image|gradientHeader/i.test(rendertype)
  )
    return ['Зураг', /avatar/.test(rendertype + slot.errorimage) ? 'people/2' : 'news/2']
  if (/^(datesplit|rowColorTimeLineText|yearMonthText|currentDateText)$/.test(rendertype) || datatype === 'date')
    return ['Огноо', '2026-12-23']
  if (/^(checkbox|switch|boolean)$/.test(datatype)) return ['Идэвхтэй', '1']
  if (datatype === 'button') return [slot.labelname ?? 'Илгээх', '1']
  if (datatype === 'picker' || /^(combo|popup|radio)$/.test(datatype)) return ['Ажилтан', '0']
  if (slot.texttype === 'currency' || style?.textAlign === 'right') return ['Дүн', '1250000']
  // Repeats after seven texts: the slot at index 8 takes 8 % 7 = 1, the second entry. Slots of
  // other kinds count in the index too.
  return texts[index % texts.length]
}
const texts: Column[] = [
  ['Харилцагч', 'Алтан Говь Трейд ХХК'],
  ['Утга', 'Борлуулалтын захиалга'],
  ['Ажилтан', 'Г. Болормаа'],
  ['Төлөв', 'Хүлээгдэж буй'],
  ['Утас', '9911 2233'],
  ['Цаг', '14:30'],
  ['Хот', 'Дархан'],
]

/**
 * Tried in order. '72' fits both number patterns and must meet the short one first, which makes it
 * 'long'; '1250000' has seven digits and becomes 'bigdecimal'. '9911 2233' has a space, matches
 * nothing and stays a string.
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
 * Makes the field for one slot from its look and the column's first value. A label may be plain
 * text or a whole piece of field metadata, which then overrides what is worked out here.
 */
const fieldOf = (slot: TemplateField, [label, first]: Column, isList: boolean): FieldMeta => {
  const path = `c${slot.position}`
  const own: FieldMeta = typeof label === 'string' ? { labelname: label } : label
  const shape = kinds.find(([test]) => test.test(String(first)))?.[1] ?? 'string'
  const isRead = !isList && read.test(slot.rendertype ?? '')
  const isChosen = slot.datatype === 'picker' || /^(combo|popup|radio)$/.test(String(slot.datatype))
  // What the slot says outranks what the value looks like: people, button and picture come first,
  // then text for a form's read-only looks, and only then the shape of the value.
  const kind =
    (slot.moreCountStyle && 'multiavatar') ||
    (slot.datatype === 'button' && 'button') ||
    // A picture has its place also while there is none.
    (/image|gradientHeader/i.test(slot.rendertype ?? '') && 'file') ||
    (isRead ? 'text' : shape)
  // The same path fills several keys, so the field can be found by whichever one is read. The
  // column's own metadata is spread last and wins.
  return {
    id: path,
    paramrealpath: path,
    parampath: path,
    fieldpath: path,
    themepositionno: slot.position,
    isshow: '1',
    lookuptype: '',
    displayorder: Number(slot.position),
    datatype: kind,
    ...(isChosen && { ...colleagues, lookuptype: isList ? '' : 'combo' }),
    ...own,
  }
}

const word = 'Үйлдвэрчнийэвлэлүүдийнхолбоо'
const lines = 'Хүргэлтийг ажлын өдрүүдэд арван цагаас хойш хийж, хүлээн авсан хүний нэрийг бичнэ. '.repeat(3)
/**
 * Pictures, dates and values under two characters stay, so codes such as '0' still find their
 * choice. Numbers become a long negative decimal. The remaining texts vary by column: index 1, 4
 * and 7 get one unbroken word, the others get lines.
 */
const longer = (value: unknown, index: number) =>
  picture.test(String(value)) || /^\d{4}-/.test(String(value)) || String(value).length < 2
    ? value
    : /^-?[\d.]+$/.test(String(value))
      ? '-123456789012.5'
      : index % 3 === 1
        ? word
        : lines

/** Fields that no slot is meant for: a form's template dresses them by their kind. */
const unplaced: [label: string, field: FieldMeta, value: unknown][] = [
  ['Харилцагч', { datatype: 'string' }, 'Алтан Говь Трейд ХХК'],
  ['Хот', { datatype: 'text' }, 'Дархан'],
  ['Утас', { datatype: 'label' }, '9911 2233'],
  ['Дүн', { datatype: 'bigdecimal' }, '1250000'],
  ['Огноо', { datatype: 'date' }, '2026-12-23'],
  ['Цаг', { datatype: 'time' }, '14:30'],
  ['Ажилтан', { ...colleagues, datatype: 'string', lookuptype: 'combo' }, '0'],
  ['Зөвшөөрөгч', { ...colleagues, datatype: 'string', lookuptype: 'popup' }, '1'],
  ['Нэгийг сонгох', { ...colleagues, datatype: 'radio', lookuptype: 'radio' }, '0'],
  ['Тайлбар', { datatype: 'description' }, 'Хүргэлтийг орой хийнэ.'],
  ['Идэвхтэй', { datatype: 'boolean' }, '1'],
  ['Гэрээ', { datatype: 'file' }, 'storage/2026/contract.pdf'],
]

/**
 * attrLink is a copy, so that changing one list leaves the other alone. groupNames holds the group
 * fields themselves.
 */
export const formConfig = (title: string, widget: WidgetTemplate, showFields: FieldMeta[]): ScreenConfig => ({
  title,
  widget,
  actiontype: 'insert',
  showFields,
  attrLink: [...showFields],
  groupNames: showFields.filter(({ datatype }) => datatype === 'group'),
})

/** A template with records as companies have them, with an empty one, and with far too long texts. */
export const samplesOf = (shown: ShownTemplate): Sample[] => {
  const { name, template } = shown
  const groups = groupsFor(shown)
  // What shows the rows of a form's group is seen in a form.
  const isList = shown.isList && !groups
  const known = contents[name]
  // Calendars and maps have no slots, but they read their columns by position too.
  const places =
    isList && known
      ? Object.keys(known)
          .filter(Number)
          .map((position) => ({ position }))
      : []
  // A list template shown in a form brings no slots of its own here; its fields come from the
  // groups instead.
  const given = shown.isList === isList ? (template.showFields ?? []) : []
  // Without slots, the numbered keys of the known content stand in for them; filter(Number) drops
  // the 'row' key.
  const slots = (given.length ? given : places).filter(({ isshow }: TemplateField) => isshow !== '0')
  const columns = slots.map((slot, index): Column => known?.[Number(slot.position)] ?? columnFor(slot, index))
  const fields = slots.map((slot, index) => fieldOf(slot, columns[index], isList))
  // Runs only for form templates that have no slots or ask for default fields. Columns and fields
  // are pushed in pairs, which keeps their indexes equal.
  if (!isList && !shown.isList && (!slots.length || template.defaultFieldView)) {
    unplaced.forEach(([labelname, field, value], index) => {
      const path = `u${index}`
      columns.push([labelname, value])
      fields.push({
        id: path,
        paramrealpath: path,
        parampath: path,
        lookuptype: '',
        isshow: '1',
        labelname,
        ...field,
      })
    })
  }
  // The first entry of a column is its label, so a column of length 6 has 5 cells. A list gets as
  // many rows as its longest column, but at least three; a form has one record.
  const count = isList ? Math.max(3, ...columns.map((column) => column.length - 1)) : 1
  const record = (row: number, change: (value: unknown, index: number) => unknown): Dict => {
    const values: Dict = { id: `${row + 1}` }
    columns.forEach(([, ...cells], index) => {
      // Shorter columns start over: with two cells, the third row (row 2) takes cell 0 again.
      const value = addressed(change(cells[row % cells.length], index))
      const field = fields[index]
      values[field.paramrealpath!] = value
      // Display text is looked up only for fields with a lookup type. Ids are compared strictly,
      // so the value must be a string if the ids are.
      const chosen = field.lookuptype && (field.data as Dict[] | undefined)?.find(({ id }) => id === value)
      if (chosen) values[`${field.paramrealpath}combo`] = getComboValue(chosen, field)
    })
    // Known extras for a row win over the column values, in the empty and long samples too.
    return { ...values, ...known?.row?.[row] }
  }
  const config = (own = fields): ScreenConfig => {
    if (!isList) return formConfig(name, shown.isList ? {} : template, [...own, ...(groups?.fields ?? [])])
    const metadata = { meta_group_grid_options_mobile: {}, meta_group_link_mobile: {} }
    return {
      ...DataViewConfigTransform({ ...metadata, meta_group_config_mobile: own })!,
      title: name,
      widget: template,
    }
  }
  const sample = (kind: string, change: (value: unknown, index: number) => unknown): Sample => {
    const rows = Array.from({ length: kind === 'ordinary' ? count : 1 }, (_, row) => record(row, change))
    // A form's group data is left out of the empty sample, so its groups have no rows there.
    return { name: kind, config: config(), data: isList ? rows : { ...rows[0], ...(kind !== 'empty' && groups?.data) } }
  }
  const main = [sample('ordinary', (value) => value), sample('empty', () => ''), sample('long', longer)]
  const [filled] = main
  // Companies leave fields out that a template has a place for, the foremost one too.
  if (fields.length > 1) {
    const [{ paramrealpath = '' }, ...others] = fields
    // A form's single record is wrapped in a list so that both cases drop the first field's value
    // in the same way.
    const data = asList<Dict>(isList ? filled.data : [filled.data]).map(({ [paramrealpath]: _, ...rest }) => rest)
    // Inserted at index 1, which keeps the ordinary sample in front.
    main.splice(1, 0, { name: 'headless', config: config(others), data: isList ? data : data[0] })
  }
  if (isList) return main
  return [...main, { ...filled, name: 'for reading', config: { ...config(), actiontype: 'view' } }]
}
