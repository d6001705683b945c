import { globValue } from '../globValue'
import type { Dict, FieldMeta } from '../types'
import {
  backTimeFormat,
  checkIsRequired,
  checkIsRequiredVL,
  checkRelationSaveAction,
  checkRowsRelationCrud,
  createProcessInputJson,
  getSaveExprission,
} from '.'

const field = (paramrealpath: string, datatype = 'string', more: FieldMeta = {}): FieldMeta => ({
  paramrealpath,
  datatype,
  labelname: paramrealpath,
  ...more,
})
const required = { isrequired: '1' } as const
const rowsGroup = field('dtl', 'group', { recordtype: 'rows' })

const inputOf = (fields: FieldMeta[], data: Dict, expression?: Dict) =>
  createProcessInputJson(
    fields,
    'paramrealpath',
    data,
    fields.filter(({ datatype }) => datatype === 'group'),
    expression,
  )

const refusal = (label: string) => ({ error: 'true', msg: `${label} талбарын утга хоосон байна` })

test.each<[string, FieldMeta, Dict, Dict]>([
  ['texts as they are', field('Name'), { name: 'a' }, { name: 'a' }],
  ['numbers as texts', field('a', 'number'), { a: 5 }, { a: '5' }],
  ['true as a text', field('a', 'boolean'), { a: true }, { a: 'true' }],
  ['the text "0"', field('a'), { a: '0' }, { a: '0' }],
  ['no 0', field('a', 'number'), { a: 0 }, {}],
  ['tenths as they are meant', field('a', 'decimal'), { a: 0.1 + 0.2 }, { a: '0.3' }],
  ["a budget's cents", field('a', 'decimal'), { a: 30_000_000_000_000.04 }, { a: '30000000000000.04' }],
  [
    "a budget's sum to the cent",
    field('a', 'decimal'),
    { a: 147954176344.33 + 288839850773.72 },
    { a: '436794027118.05' },
  ],
  ['trillions to the last digit', field('a', 'decimal'), { a: 12_345_678_901_234.56 }, { a: '12345678901234.56' }],
  ['no empty text', field('a'), { a: '' }, {}],
  ['a column called like what records come from', field('prototype'), { prototype: 'yes' }, { prototype: 'yes' }],
  ['a time with a date', field('a', 'time'), { a: '09:05' }, { a: '1999-01-01 09:05:00' }],
  ['a whole time once', field('a', 'time'), { a: '1999-01-01 09:05:00' }, { a: '1999-01-01 09:05:00' }],
  ['a date and time with seconds', field('a', 'datetime'), { a: '2024-03-01 10:30' }, { a: '2024-03-01 10:30:00' }],
  ['a date that a script left', field('a', 'date'), { a: new Date(2024, 2, 1) }, { a: '2024-03-01' }],
  ['records unchanged', field('a', 'file'), { a: [{ size: 0 }] }, { a: [{ size: 0 }] }],
  ['the id of a lookup alone', field('a'), { a: '7', acombo: { name: 'x' } }, { a: '7' }],
  ['a record within the record', field('addr.city'), { addr: { city: 'UB' } }, { addr: { city: 'UB' } }],
])('a save sends %s', (_, meta, data, expected) => {
  expect(inputOf([meta], data)).toEqual(expected)
})

test('rows are sent under their numbers, whole, and nothing that belongs to the group or the screen', () => {
  const fields = [rowsGroup, field('dtl.qty', 'number'), field('dtl.at', 'time'), field('dtl.files', 'file')]
  const rows = [
    { qty: 5, at: '08:00', files: [{ name: 'a' }], checkid: 'x', rowstate: 'added' },
    { qty: 0 },
    { note: 'nothing of the form' },
    { qty: 7 },
  ]
  const data = { dtl: { ...rows, currency: 'MNT' } }
  const before = JSON.stringify(data)
  const expected = {
    dtl: {
      0: { qty: '5', at: '1999-01-01 08:00:00', files: [{ name: 'a' }], rowstate: 'added' },
      1: {},
      3: { qty: '7' },
    },
  }
  expect(inputOf(fields, data)).toEqual(expected)
  expect(inputOf(fields, { dtl: rows })).toEqual(expected)
  expect(JSON.stringify(data)).toBe(before)
})

test('no row is lost when the keys of a group have gaps', () => {
  const data = { dtl: { 2: { qty: 1 }, 7: { qty: 2 } } }
  expect(inputOf([rowsGroup, field('dtl.qty')], data)).toEqual({ dtl: { 0: { qty: '1' }, 1: { qty: '2' } } })
})

test('groups of one record, groups with chosen rows, and groups within rows', () => {
  const fields = [
    field('hdr', 'group'),
    field('hdr.name'),
    field('tags', 'group', { recordtype: 'rows' }),
    rowsGroup,
    field('dtl.parts', 'group', { recordtype: 'rows' }),
    field('dtl.parts.at', 'time'),
  ]
  const data = {
    hdr: { name: 'a' },
    tags: {},
    tagscombo: [{ id: '1' }, { id: '2' }],
    dtl: [{ parts: [{ id: 'p', at: '10:00' }] }],
  }
  expect(inputOf(fields, data)).toEqual({
    hdr: { name: 'a' },
    tags: [{ id: '1' }, { id: '2' }],
    dtl: { 0: { parts: [{ id: 'p', at: '1999-01-01 10:00:00' }] } },
  })
})

test('the values of rows within a row travel like others, also where fields are numbered before their group', () => {
  const parts = field('dtl.parts', 'group', { recordtype: 'rows' })
  const fields = [field('dtl.parts.at', 'time'), field('dtl.parts.day', 'date'), rowsGroup, parts]
  const data = { dtl: { 0: { parts: { 0: { at: '08:00', day: new Date(2026, 11, 24) } } } } }
  const sent = { at: '1999-01-01 08:00:00', day: '2026-12-24' }
  expect(inputOf(fields, data)).toEqual({ dtl: { 0: { parts: { 0: sent } } } })
})

test.each<[string, FieldMeta[], Dict, string | null]>([
  ['a number 0', [field('a', 'number', required)], { a: 0 }, 'a'],
  ['the text "0"', [field('a', 'number', required)], { a: '0' }, null],
  ['a boolean "0"', [field('a', 'boolean', required)], { a: '0' }, 'a'],
  ['an empty record', [field('a', 'file', required)], { a: {} }, 'a'],
  ['the second row', [rowsGroup, field('dtl.b', 'string', required)], { dtl: [{ b: 1 }, { c: 1 }] }, 'dtl.b'],
  ['a group without rows', [rowsGroup, field('dtl.b', 'string', required)], { dtl: [] }, 'dtl.b'],
  ['a group that has no such record', [rowsGroup, field('dtl.b', 'string', required)], { dtl: {} }, 'dtl.b'],
  ['a record that is not there', [field('addr.city', 'string', required)], {}, 'addr.city'],
])('a required value: %s', (_, fields, data, missing) => {
  const input = inputOf(fields, data)
  if (missing) expect(input).toEqual(refusal(missing))
  else expect(input).not.toHaveProperty('error')
})

test('scripts can require a field, and release one that the metadata requires', () => {
  const fields = [rowsGroup, field('dtl.b'), field('c', 'string', required)]
  expect(inputOf(fields, { dtl: [{ b: '' }], c: 1 }, { dtl: { bisrequired: '1' } })).toEqual(refusal('dtl.b'))
  expect(inputOf(fields, { dtl: [{ b: 1 }] }, { cisrequired: '' })).toEqual(refusal('c'))
  expect(inputOf(fields, { dtl: [{ b: 1 }] }, { cisrequired: '0' })).toEqual({ dtl: { 0: { b: '1' } } })
  expect(checkIsRequired(fields[1], 'dtl[0].b', { dtl: [{ b: '' }] }, { dtl: { bisrequired: '1' } })).toBe(false)
})

describe('values of a KPI template', () => {
  const fact = (more: Dict) => ({ templatedtlid: 't1', parampath: 'Amount', defaultvalue: '5', ...more })
  const page = (typecode: string, facts: Dict[]) => ({
    typecode,
    kpitemplateindicator: [{ dimensionid: 'd', indicatorid: 'i', columnname: 'COL', kpitemplatedtlfact: facts }],
  })
  const fields = [
    field('kpidmdtl', 'group', { paramname: 'kpiDmDtl', recordtype: 'rows' }),
    ...['roottemplateid', 'indicatorid', 'amount', 'id'].map((name) => field(`kpidmdtl.${name}`)),
    field('kpidmmart', 'group', { recordtype: 'rows' }),
    ...['col', 'id'].map((name) => field(`kpidmmart.${name}`)),
  ]
  const sent = (pages: Dict[], more: Dict = {}) =>
    inputOf(fields, { kpidmdtl: { config: 1, kpiConfig: { id: 'template', kpitemplate: pages } }, ...more })

  test('become rows', () => {
    const unchecked = fact({ showtype: 'check', isrequired: '1', defaultvalue: '0' })
    expect(sent([page('1', [fact({ valueid: '9' })]), page('2', [unchecked])])).toEqual({
      kpidmdtl: {
        0: { roottemplateid: 'template', indicatorid: 'i', amount: '5', id: '9' },
        1: { roottemplateid: 'template', indicatorid: 'i' },
      },
    })
  })

  test('of a single page of kind 2 become one record, which keeps its id', () => {
    expect(sent([page('2', [fact({})])], { kpidmmart: { 0: { id: 'old' } } })).toEqual({
      kpidmmart: { 0: { col: '5', id: 'old' } },
    })
  })

  test('that make no sense refuse the save', () => {
    expect(sent([page('1', [fact({ parampath: 5 })])])).toHaveProperty('error', 'true')
  })
})

test('indicator forms name the first missing value, of a list in any row', () => {
  const config = { attrLink: { 0: field('a', 'string', required), 1: field('b', 'string', required) } }
  expect(() => checkIsRequiredVL(config, { a: 1 })).toThrow(refusal('b').msg)
  expect(() => checkIsRequiredVL(config, [{ a: 1, b: 1 }, { b: 1 }])).toThrow(refusal('a').msg)
  expect(() => checkIsRequiredVL(config, [{ a: 1, b: 1 }])).not.toThrow()
})

test('the save script is cut into what runs before and after', () => {
  const text = 'before();\nstartAfterSave after();\r\nmore(); endAfterSave'
  expect(getSaveExprission(text, 'endAfterSave')).toBe('before();\n')
  expect(getSaveExprission(text, 'startAfterSave')).toBe(' after();\r\nmore(); ')
  expect(getSaveExprission('before()', 'endAfterSave')).toBe('before()')
  expect(getSaveExprission('a startAfterSave b', 'startAfterSave')).toBe('')
  expect(getSaveExprission(undefined, 'endAfterSave')).toBe('')
})

test('times come back as the user typed them', () => {
  const data = { a: '1999-01-01 09:05:00', h: { b: '10:00' } }
  backTimeFormat({ attrLink: [field('a', 'time'), field('h.b', 'time'), field('no.c', 'time')] }, data)
  expect(data).toEqual({ a: '09:05', h: { b: '10:00' } })
  expect(globValue.data).toBe(data)
})

test('an indicator form saves through the first relation that fits', () => {
  const rows = (id: string, srcindicatorid = 'c') => ({
    id,
    semantictypename: 'Rows',
    srcindicatorid,
    mapdetailconfig: { 0: { semantictypeid: '2024' } },
  })
  const plain = { id: 'plain', semantictypename: 'Other', semantictypeid: '1', savemetadataid: 'm' }
  const inherited = (...details: Dict[]) => ({ id: 'parent', issavejson: '1', inheritdetailconfig: { ...details } })
  const config = (relationdtl: Dict[], crudId: string | undefined = 'c') => ({ isIndicator: '1', crudId, relationdtl })

  expect(checkRelationSaveAction(config([rows('other', 'x'), rows('own'), plain]))?.id).toBe('own')
  expect(checkRelationSaveAction(config([plain]))).toBeUndefined()
  expect(checkRelationSaveAction(config([{ ...plain, semantictypeid: '79' }, plain], ''))?.semantictypeid).toBe('1')
  expect(checkRelationSaveAction(config([inherited(rows('x', 'x'), rows('last'))]))).toMatchObject({
    id: 'last',
    issavejson: '1',
  })
  expect(checkRelationSaveAction(config([inherited(rows('first'), rows('x', 'x'))]))).toBeUndefined()
  expect(checkRowsRelationCrud(config([plain, rows('own')], 'c'))?.id).toBe('own')
  expect(checkRelationSaveAction({ ...config([rows('own')]), isIndicator: '0' })).toBeUndefined()
})
