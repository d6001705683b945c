import type { Dict, FieldMeta } from '@/core/types'
import '@/controls'
import { getWidgetDV, getWidgets } from '@/themes'
import type { IndicatorConfig, IndicatorItem } from '../types'
import { indicatorScreen } from '.'

const column = (columnname: string, more: FieldMeta = {}): FieldMeta => ({
  columnnamepath: columnname,
  columnname,
  showtype: 'text',
  isrender: '1',
  labelname: columnname,
  ...more,
})
const method = (typecode: string, more: Dict = {}) => ({ id: typecode, typecode, semantictypename: 'Method', ...more })

interface Given {
  record?: Dict
  fields?: FieldMeta[]
  relations?: Dict[]
  item?: IndicatorItem
  more?: Dict
}
const open = ({ record = {}, fields = [], relations = [], item = {}, more }: Given) => {
  const definition = {
    id: '5',
    crudid: '6',
    jsonconfig: JSON.stringify({ id: '5', name: 'Checks', ...record }, null, 2),
    detailmethodinfo: { ...fields },
    relationdtl: { ...relations },
    ...more,
  }
  const before = JSON.stringify(definition)
  const screen = indicatorScreen(definition, item)
  // The same definition opens the next screen.
  expect(JSON.stringify(definition)).toBe(before)
  return screen as { config: IndicatorConfig; data: any }
}
/** A method of the indicator is opened. */
const ofMethod = (methodname?: string): IndicatorItem => ({ config: { indicatorid: '5' }, methodname })
const paths = (fields: FieldMeta[]) => fields.map(({ paramrealpath }) => paramrealpath)

test.each<[string, Given, Partial<IndicatorConfig>]>([
  ['no method', {}, { isDataView: '1', actiontype: undefined }],
  ['a method to create', { item: ofMethod('create') }, { isDataView: '0', actiontype: 'create' }],
  ['a method to read, in capitals', { item: ofMethod('READ') }, { isDataView: '0', actiontype: 'view' }],
  ['an indicator that is for reading', { record: { methodname: 'read' } }, { isDataView: '1', actiontype: 'view' }],
  ['an indicator that is for changing', { record: { methodname: 'Update' } }, { isDataView: '0' }],
  ['a process', { item: { methodname: 'process' } }, { isDataView: '0' }],
  ['a kind that is always a form', { record: { kpitypeid: '1043' } }, { isDataView: '0' }],
  ['the same, written as a number', { record: { kpitypeid: 1043 } }, { isDataView: '0' }],
  ['another such kind', { record: { kpitypeid: '2009' } }, { isDataView: '0' }],
  ['a menu for a new record', { item: { actionmetatypeid: 'dataStandartInsert' } }, { isDataView: '0' }],
  ['a menu for a method', { item: { actionmetatypeid: '2008' } }, { isDataView: '0' }],
])('%s opens a list or a form, with its fields', (_, given, expected) => {
  const { config } = open({ fields: [column('NAME')], ...given })
  expect(config).toMatchObject(expected)
  const isForm = config.isDataView === '0'
  expect([paths(config.showFields).includes('name'), paths(config.ShowColumn).includes('name')]).toEqual([
    isForm,
    !isForm,
  ])
})

test('templates can be named by numbers', () => {
  const { config } = open({ record: { widgetcode: 40, methodwidgetcode: 1 } })
  expect([config.widget, config.methodWidget]).toEqual([getWidgetDV('40'), getWidgets('1')])
})

test('only forms that save have a save button', () => {
  const buttons = (methodname: string) =>
    paths(open({ fields: [column('NAME')], item: ofMethod(methodname) }).config.showFields)
  expect([buttons('create'), buttons('read')]).toEqual([['name', 'savebutton_sys'], ['name']])
})

test('a list has columns and filters, a form has fields, each in its own place and order', () => {
  const fields = [
    column('B', { ordernumber: '10', widgetposition: '2', methodwidgetposition: '5', isfilter: 1, defaultvalue: '7' }),
    column('A', { ordernumber: '9', showtype: 'number' }),
    column('ID', { isrender: '0', inputname: 'META_VALUE_ID' }),
    column('', { columnnamepath: null }),
  ]
  const list = open({ fields }).config
  expect(paths(list.ShowColumn)).toEqual(['', 'a', 'b'])
  expect([list.showFields, list.metaValueId, list.ShowColumn[2].themepositionno]).toEqual([[], 'id', '2'])
  expect([paths(list.Criteria), list.Criteria[0].defaultvalue, paths(list.detailinfo)]).toEqual([
    ['b'],
    '7',
    ['b', 'a', 'id'],
  ])
  const form = open({ fields, item: ofMethod('create') })
  expect(form.config.showFields.map(({ themepositionno }) => themepositionno)).toContain('5')
  expect([form.config.ShowColumn, form.data]).toEqual([[], { a: '', b: '7', id: '' }])
})

test.each<[string, FieldMeta, Dict, FieldMeta]>([
  ['text in a form without a template', { showtype: 'text' }, {}, { datatype: 'input' }],
  ['text in a form with one', { showtype: 'text' }, { methodwidgetcode: 'BP_theme1' }, { datatype: 'text' }],
  [
    'a lookup in a list',
    { showtype: 'combo', lookupmetadataid: '9', mdidfield: 'CODE' },
    {},
    { lookuptype: 'combo', valuefield: 'code', displayfield: 'name' },
  ],
  [
    'a lookup in another indicator',
    { showtype: 'popup', lookupindicatorid: '9', mvnamefield: 'TITLE' },
    {},
    { lookuptype: 'combo', valuefield: 'id', displayfield: 'title', paramrealpath: 'x' },
  ],
  [
    'the same where it is only read',
    { showtype: 'combo', lookupindicatorid: '9' },
    { widgetconfig: "{actionType: 'view'}" },
    { lookuptype: '', datatype: 'text', paramrealpath: 'x_desc' },
  ],
  [
    'rows',
    { showtype: 'rows', widgetcode: 'DV_theme7' },
    {},
    { datatype: 'group', recordtype: 'rows', dtlthemecode: 'DV_theme7', tabname: 'X', tabIndex: 0 },
  ],
  ['a kind that no table may know', { showtype: 'constructor' }, {}, { datatype: 'constructor' }],
])('%s', (_, field, record, expected) => {
  const { config } = open({ record, fields: [column('X', field)], item: ofMethod('create') })
  expect(config.attrLink[0]).toMatchObject(expected)
})

test('a lookup’s name travels beside its value, and is never asked for', () => {
  const field = column('DEPT', { showtype: 'combo', isrequired: '1', lookupmetadataid: '9' })
  const { detailinfo, comboFields } = open({ fields: [field], item: ofMethod('create') }).config
  expect(detailinfo.map(({ paramrealpath, isrequired, isshow }) => [paramrealpath, isrequired, isshow])).toEqual([
    ['dept', '1', '1'],
    ['DEPT_desc', '0', '0'],
  ])
  expect(paths(comboFields)).toEqual(['dept'])
})

test('relations become what they are for', () => {
  const relations = [
    method('create', { processname: '', batchnumber: '1' }),
    method('create', { id: 'hidden', ishidelist: '1' }),
    { id: 'detail', semantictypeid: 10000009 },
    { id: 'source', stname: 'Default Get', indicatormetainfo: { getindicatorid: '8', mapdata: '{"RELATION_DTL":[]}' } },
    { id: 'rows', stname: 'ROWS', srcindicatorid: '5', name: 'a', metadataname: 'b' },
    { id: 'kept', stname: 'rows', srcindicatorid: '5', mapdetailconfig: { 0: { semantictypeid: '2024' } } },
  ]
  const { config } = open({ relations })
  const ids = (list: Dict[]) => list.map(({ id }) => id)
  expect({
    create: ids(config.ProcessHeaderBtn),
    batches: Object.keys(config.ProcessBtnsBatch),
    detail: ids(config.ProcessDtlBtnsDtl),
    source: config.getIndicatorIdRelation?.indicatormetainfo?.mapdata,
    page: ids(config.rowsRelationPage),
    others: ids(config.relationMeta),
  }).toEqual({
    create: ['create'],
    batches: ['1'],
    detail: ['detail'],
    source: { RELATION_DTL: [] },
    page: ['rows'],
    others: ['hidden', 'rows', 'kept'],
  })
  expect(config.ProcessHeaderBtn[0]).toMatchObject({ processname: 'Нэмэх', methodname: 'create' })
  // The button stands over the list; rows do not offer the method again.
  expect(config.relationdtl[0].ishidelist).toBe('1')
  expect(config.relationMeta[1].name).toBe('b')
})

test('a checklist has a tab for the request and one for each name of its steps', () => {
  const step = (tabname: string) => ({ id: tabname, isnormalrelation: '1', tabname })
  const { config } = open({ relations: [step('A'), step('B'), step('A'), { id: 'x' }] })
  expect(config.tabMenus?.menus.map(({ translatedname, index }) => [translatedname, index])).toEqual([
    ['Хүсэлт', 0],
    ['A', 1],
    ['B', 2],
  ])
})

test('a menu of products lists the relations in their order', () => {
  const relations = [
    { id: '1', name: 'last', ordernum: null },
    { id: '2', name: 'x', labelname: 'first', ordernum: '2' },
    { id: '3', name: 'gone', ishide: '1' },
    { id: '4', name: 'above all', ordernum: 0 },
  ]
  const { config, data } = open({ record: { kpitypeid: '6' }, relations })
  expect([config.isDataView, data.map(({ name }: Dict) => name)]).toEqual(['1', ['above all', 'first', 'last']])
})

test('a form starts with what it is given, then with defaults; those of rows wait for them in their group', () => {
  const fields = [
    column('YEAR', { defaultvalue: 'sysyear' }),
    column('KIND', { defaultvalue: 'a' }),
    column('OPEN', { defaultvalue: 'no' }),
    column('COUNT', { defaultvalue: 0 as never }),
    column('DONE', { defaultvalue: true as never }),
    column('DTL', { showtype: 'rows' }),
    column('DTL.QTY', { defaultvalue: '1' }),
  ]
  const defaultData = { kind: 0, open: true, other: '1' }
  const { data } = open({ fields, item: { ...ofMethod('create'), defaultData } })
  const year = `${new Date().getFullYear()}`
  expect(data).toEqual({ year, count: '0', done: 'true', kind: 0, open: true, other: '1', dtl: { qty: '1' } })
  expect(defaultData).toEqual({ kind: 0, open: true, other: '1' })
})
