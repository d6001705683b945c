import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { AppStore } from '@/core/store'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { FormScreen, saveButton, screenForm } from '@/forms'
import { field, rowsGroup, type TestForms, testForms } from '@/forms/testForms'
import { success } from '@/session/testServer'
import { runGlossary } from '.'
import { indicatorField as column } from './testIndicators'

// Opening a record and saving it changes nothing: each member reaches the server as it came.

/** Towns have numbers within their province, and 99 was given up. */
const towns = [
  { provinceid: '1', towncode: '01', townname: 'Arvaikheer', mayor: 'A' },
  { provinceid: '2', towncode: '01', townname: 'Tsetserleg', mayor: 'T' },
  { provinceid: '2', towncode: '02', townname: 'Tariat', mayor: 'R' },
  { provinceid: '3', towncode: '01', townname: 'Murun', mayor: 'M' },
]
const asked = ({ parameters }: Dict) => {
  const wanted = Object.entries<Dict>(parameters.criteria ?? {}).map(([name, conditions]) => [
    name.toLowerCase(),
    String(Object.values<Dict>(conditions)[0].operand),
  ])
  return towns.filter((town: Dict) => wanted.every(([name, value]) => !(name in town) || town[name] === value))
}

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
  url.kpiServerUrl = ''
})
beforeEach(async () => {
  await forms.reset()
  forms.server.answers.PL_MDVIEW_004 = (request) => success({ ...asked(request) })
  forms.server.answers.kpiIndicatorDataList = (request) => success({ rows: { ...asked(request) } })
})
afterAll(() => forms.server.close())

/** The form is drawn, and its user goes through all boxes without typing anything. */
const look = async () => {
  await render(
    <Provider store={AppStore}>
      <FormScreen config={globValue.mainConfig!} />
    </Provider>,
  )
  const boxes = screen.root!.queryAll(({ type, props }) => type === 'TextInput' && props.editable !== false)
  expect(boxes.length).toBeGreaterThan(5)
  for (const box of boxes) {
    await fireEvent(box, 'focus')
    await fireEvent(box, 'blur')
  }
}
const save = async (command: string): Promise<Dict> => {
  await act(() => saveButton(screenForm()))
  expect(forms.told()).toEqual([['success', 'success']])
  return forms.sent().findLast(([sent]) => sent === command)![1]
}

/** Rows within a row travel whole, with the chosen rows that stand beside their values. */
const isMark = (name: string) => /combo$|^rowsIndex$|^rowstatemobile$|^townname$/.test(name) && name !== 'combo'
const ownValues = (row: Dict) => Object.fromEntries(Object.entries(row).filter(([name]) => !isMark(name)))

const plain: Dict<[datatype: string, value: string]> = {
  name: ['string', ' Bat  ba "Co" '],
  note: ['description', 'one\ntwo'],
  html: ['text_editor', '<p>Hello <b>you</b></p>'],
  code: ['number', '007'],
  pieces: ['integer', '-3'],
  long: ['long', '1234567890123456789'],
  litres: ['decimal', '7.505'],
  paid: ['bigdecimal', '-1200.5'],
  nothing: ['bigdecimal', '0'],
  odd: ['decimal', '7,5'],
  day: ['date', '2026-01-31'],
  at: ['datetime', '2026-01-31 09:30:15'],
  hour: ['time', '1999-01-01 09:30:00'],
  minutes: ['decimal_to_time', '90'],
  on: ['boolean', '1'],
  off: ['boolean', '0'],
  place: ['coordinate', '47.9, 106.9'],
  photo: ['file', 'storage/a.png'],
  signature: ['signature', 'storage/s.png'],
  mail: ['email', 'a@b.mn'],
}
const list = { lookupmetadataid: 'towns', valuefield: 'TOWNCODE', displayfield: 'TOWNNAME' }
const kinds = ['combo', 'popup', 'combo_with_popup', 'radio', 'label', 'button']

const fieldsWithin = (group = '') => [
  field(`${group}province`),
  ...Object.entries(plain).map(([name, [datatype]]) => field(`${group}${name}`, { datatype })),
  ...kinds.map((lookuptype) => field(`${group}${lookuptype}`, { ...list, lookuptype })),
  field(`${group}bare`, { ...list, datatype: 'radio' }),
  field(`${group}several`, { ...list, lookuptype: 'combo', choosetype: 'multi' }),
  field(`${group}gone`, { ...list, lookuptype: 'combo' }),
]
const stored = (province: string, more: Dict = {}): Dict => ({
  province,
  ...Object.fromEntries(Object.entries(plain).map(([name, [, value]]) => [name, value])),
  ...Object.fromEntries([...kinds, 'bare'].map((name) => [name, '01'])),
  several: '02,99',
  gone: '99',
  ...more,
})
const groups = ['', 'one.', 'dtl.', 'dtl.sub.']
const choices = [...kinds, 'bare', 'several', 'gone']
const lookupparamconfig = {
  ...groups.flatMap((group) =>
    choices.map((name) => ({
      fieldpath: group + name,
      parampath: `${group}province`,
      parammetadatacode: 'provinceid',
    })),
  ),
}

/** Scripts that look at everything and write nothing. */
const looking = {
  varfncexpressionstring: `function look(){ var seen = getLookupFieldValue('dtl.combo', 'mayor') + [dtl.name].val() }`,
  loadexpressionstring: `
    var seen = '';
    ${choices.map((name) => `seen = seen + getLookupFieldValue('${name}', 'province') + [${name}].val();`).join('\n')}
    [province].trigger('change');
    repeatFunction('dtl', 'look');
    for (var i = 0; i < 2; i++) { seen = seen + [dtl][i].name; }`,
}

test.each([
  ['', {}],
  [', also after scripts that only look', looking],
])('a record of a process that is only opened is saved as it was%s', async (_, scripts) => {
  const record = {
    id: '9',
    ...stored('2'),
    one: stored('3'),
    dtl: { 0: { id: '1', ...stored('1'), sub: { 0: stored('3'), 1: stored('2') } }, 1: { id: '2', ...stored('2') } },
  }
  forms.server.answers.GET_004 = success(record)
  const fields: FieldMeta[] = [
    field('id', { isshow: '0' }),
    ...fieldsWithin(),
    field('one', { datatype: 'group', recordtype: 'row' }),
    ...fieldsWithin('one.'),
    rowsGroup('dtl'),
    field('dtl.id', { isshow: '0' }),
    ...fieldsWithin('dtl.'),
    rowsGroup('dtl.sub'),
    ...fieldsWithin('dtl.sub.'),
  ]
  await forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004', lookupparamconfig, ...scripts })
  await look()
  const sent = await save('SAVE_001')
  sent.dtl[0].sub = { ...Object.values<Dict>(sent.dtl[0].sub).map(ownValues) }
  expect(sent).toEqual(record)
  const { data } = globValue
  const names = [data, data.one, data.dtl[0], data.dtl[1]].map(({ combocombo }) => combocombo.name)
  expect(names).toEqual(['Tsetserleg', 'Murun', 'Arvaikheer', 'Tsetserleg'])
})

/** What the fields of an indicator's record hold, by the way they are shown. */
const columns: Dict<[showtype: string, value: string]> = {
  name: ['text', ' Bat "Co" '],
  note: ['description', 'one\ntwo'],
  pieces: ['number', '12'],
  litres: ['decimal', '7.505'],
  paid: ['bigdecimal', '-1200.5'],
  day: ['date', '2026-01-31'],
  on: ['boolean', '0'],
  photo: ['file', 'storage/a.png'],
}
const follows = [{ srccolumnname: 'PROVINCE', trgcolumnname: 'PROVINCEID' }]
const ofIndicator = { showtype: 'combo', mvidfield: 'TOWNCODE', mvnamefield: 'TOWNNAME' }
const lookups: Dict<FieldMeta> = {
  town: { ...ofIndicator, lookupindicatorid: '7', mapcriteria: follows },
  listed: { ...ofIndicator, showtype: 'radio', lookupindicatorid: '7', mapcriteria: follows },
  many: { ...ofIndicator, lookupindicatorid: '7', mapcriteria: follows, choosetype: 'multi' },
  whole: { ...ofIndicator, lookupindicatorid: '7', filterindicatorid: '7' },
}
const columnsWithin = (group = '') => [
  column(`${group}PROVINCE`),
  ...Object.entries({ ...columns, ...lookups }).map(([name, kind]) =>
    column(group + name.toUpperCase(), Array.isArray(kind) ? { showtype: kind[0] } : kind),
  ),
]
const indicatorRecord = (province: string, town: string): Dict => ({
  province,
  ...Object.fromEntries(Object.entries(columns).map(([name, [, value]]) => [name, value])),
  town: '01',
  town_desc: town,
  listed: '01',
  listed_desc: town,
  many: '01,99',
  many_desc: `${town}, Gone`,
  whole: '99',
  whole_desc: 'Gone',
})

test.each([
  ['', {}],
  [
    ', also after scripts that only look',
    {
      loadexpressionstring:
        "var seen = getLookupFieldValue('town', 'province') + [whole].val(); [province].trigger('change')",
    },
  ],
])('a record of an indicator that is only opened is saved as it was%s', async (_, scripts) => {
  const record = {
    customerid: '9',
    ...indicatorRecord('2', 'Tsetserleg'),
    items: {
      0: { ...indicatorRecord('1', 'Arvaikheer'), parts: { 0: indicatorRecord('3', 'Murun') } },
      1: indicatorRecord('2', 'Tsetserleg'),
    },
  }
  Object.assign(forms.server.answers, {
    getChecklistInfo_004: success({
      id: '5',
      crudid: '6',
      jsonconfig: JSON.stringify({ id: '5', ...scripts }),
      detailmethodinfo: [
        column('CUSTOMERID', { inputname: 'META_VALUE_ID', isrender: '0' }),
        ...columnsWithin(),
        column('ITEMS', { showtype: 'rows' }),
        ...columnsWithin('ITEMS.'),
        column('ITEMS.PARTS', { showtype: 'rows' }),
        ...columnsWithin('ITEMS.PARTS.'),
      ],
    }),
    kpiIndicatorGetData: success(record),
    kpiIndicatorDataSave: success({ customerid: '9' }),
  })
  const item = {
    actionmetadataid: '6',
    config: { indicatorid: '5' },
    methodname: 'update',
    getdataid: '9',
    srcindicatorid: '5',
  }
  await forms.show((await runGlossary(item, {})) as ScreenLoad)
  await look()
  const sent = await save('kpiIndicatorDataSave')
  sent.items[0].parts = { ...Object.values<Dict>(sent.items[0].parts).map(ownValues) }
  expect(sent).toEqual({ indicatorId: '5', crudIndicatorId: '6', ...record, id: '9' })
  const { data } = globValue
  expect([data, data.items[0], data.items[1]].map(({ towncombo }) => towncombo.name)).toEqual([
    'Tsetserleg',
    'Arvaikheer',
    'Tsetserleg',
  ])
})
