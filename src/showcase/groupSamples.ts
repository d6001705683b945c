/*
 * Makes the form groups, fields together with matching data, that some templates need to have
 * anything to show. groupsFor picks a builder from the template's type or its tabStyle, and
 * asGroup wraps the columns and rows of a list in the same shape. Each builder puts a group field
 * ahead of its inner fields and stores the data under that group's path, so the two must agree.
 */
import type { Dict, FieldMeta } from '@/core/types'
import type { ShownTemplate } from './samples'

interface Groups {
  fields: FieldMeta[]
  data: Dict
}

/**
 * The given keys are spread last and so win over the defaults: 'about' turns recordtype into
 * 'row', and its data is one object instead of an array.
 */
const group = (path: string, keys: FieldMeta): FieldMeta => ({
  id: path,
  paramrealpath: path,
  parampath: path,
  datatype: 'group',
  recordtype: 'rows',
  isshow: '1',
  ...keys,
})
/**
 * For 'steps' and 'who' the first three keys are 'steps.who', while fieldpath stays 'who', the key
 * within a row.
 */
const keysIn = (path: string, name: string): FieldMeta => ({
  id: `${path}.${name}`,
  paramrealpath: `${path}.${name}`,
  parampath: `${path}.${name}`,
  fieldpath: name,
})
const inside = (path: string, place: number, name: string, labelname: string): FieldMeta => ({
  ...keysIn(path, name),
  datatype: 'text',
  lookuptype: '',
  isshow: '1',
  themepositionno: `${place}`,
  labelname,
})
/**
 * Copies each row, leaving the caller's untouched, and replaces any rowsIndex it already had.
 */
const numbered = (rows: Dict[]) => rows.map((row, rowsIndex) => ({ ...row, rowsIndex }))

/** A record and some rows, each behind its tab. */
const tabs = (): Groups => ({
  fields: [
    group('about', {
      tabname: 'Ерөнхий',
      tabIndex: 0,
      recordtype: 'row',
      iconname: 'folder',
      dtlthemecode: 'BP_theme1',
    }),
    inside('about', 1, 'customer', 'Харилцагч'),
    inside('about', 2, 'city', 'Хот'),
    group('steps', { tabname: 'Явц', tabIndex: 1, iconname: 'clock', dtlthemecode: 'DV_theme45' }),
    inside('steps', 1, 'step', 'Алхам'),
    inside('steps', 2, 'who', 'Хэн'),
    group('papers', { tabname: 'Баримт', tabIndex: 2, iconname: 'file-alt', dtlthemecode: 'DV_theme45' }),
    inside('papers', 1, 'paper', 'Баримт'),
  ],
  data: {
    about: { customer: 'Алтан Говь Трейд ХХК', city: 'Дархан' },
    steps: numbered([
      { step: 'Хүлээн авсан', who: 'Г. Болормаа' },
      { step: 'Агуулахаас гарсан', who: 'Б. Эрдэнэ' },
    ]),
    papers: numbered([{ paper: 'Гэрээ 2026-118' }]),
  },
})

/** Three of them stand in a line. */
const rings = (code?: string): Groups => {
  // After path and label, each further element is one part, so a ring can take more parts without
  // a change of type.
  const shares: [path: string, labelname: string, ...parts: [name: string, value: number, color: string][]][] = [
    ['sales', 'Борлуулалт', ['Ундаа', 48, '#377CD6'], ['Хүнс', 31, '#36C09A']],
    ['paid', 'Төлбөр', ['Бэлэн', 12, '#E08A1E'], ['Карт', 35, '#377CD6']],
    ['present', 'Ирц', ['Ирсэн', 44, '#36C09A'], ['Чөлөөтэй', 3, '#C2474B']],
  ]
  // Each ring gives four fields, the group and its three columns, so twelve in all.
  return {
    fields: shares.flatMap(([path, labelname]) => [
      group(path, { labelname, dtlthemecode: code }),
      ...['name', 'value', 'color'].map((name, index) => inside(path, index + 1, name, '')),
    ]),
    data: Object.fromEntries(
      shares.map(([path, , ...parts]) => [
        path,
        numbered(parts.map(([name, value, color]) => ({ name, value, color }))),
      ]),
    ),
  }
}

/**
 * Every fifth seat from the first (1, 6, … 41) has free '0', and index 13, seat 14, is the one
 * booked.
 */
const seats = (code?: string): Groups => ({
  fields: [
    group('seats', { labelname: 'Суудал', dtlthemecode: code }),
    ...['name', 'free'].map((name, index) => inside('seats', index + 1, name, '')),
  ],
  data: {
    seats: numbered(
      Array.from({ length: 45 }, (_, index) => ({
        name: `${index + 1}`,
        free: index % 5 ? '1' : '0',
        is_booked: index === 13 ? '1' : '0',
      })),
    ),
  },
})

/** The rows of a list as those of a form. */
export const asGroup = (code: string | undefined, columns: FieldMeta[], rows: Dict[]): Groups => ({
  fields: [
    group('rows', { labelname: 'Мөрүүд', dtlthemecode: code }),
    ...columns.map((column) => ({ ...column, ...keysIn('rows', column.paramrealpath!) })),
  ],
  data: { rows: numbered(rows) },
})

/** The groups of the form that a template is meant for, if it says nothing without them. */
export const groupsFor = ({ template, code }: ShownTemplate): Groups | undefined => {
  // Type is tested before tabStyle, so a chart with a tabStyle still gets rings.
  if (template.type === 'chart') return rings(code)
  if (template.type === 'busSeat') return seats(code)
  return template.tabStyle ? tabs() : undefined
}
