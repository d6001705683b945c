import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { clearMark, commitField, criteriaPlace, fieldState, lookOf, recordPlace, switchItems, textState } from '.'

test.each<[string, FieldMeta, string | null, ScreenConfig?]>([
  ['the save button of a form', { datatype: 'button', lookuptype: '', paramrealpath: 'savebutton_sys' }, null],
  ['files by their other name', { datatype: 'multi_file', lookuptype: '' }, 'RenderImage'],
  ['any other button', { datatype: 'button', lookuptype: '' }, 'RenderButton'],
  ['a switch with a lookup', { datatype: 'switch', lookuptype: 'combo' }, 'RenderSwitch'],
  ['a truth value with a lookup', { datatype: 'boolean', lookuptype: 'combo' }, 'RenderPicker'],
  ['a checkbox with a lookup', { datatype: 'checkbox', lookuptype: 'combo' }, 'RenderCheckbox'],
  ['a date with a lookup', { datatype: 'date', lookuptype: 'combo' }, 'RenderPicker'],
  ['the same of an indicator', { datatype: 'date', lookuptype: 'combo' }, 'RenderDatePicker', { isIndicator: 1 }],
  ['a date that says nothing of lookups', { datatype: 'date' }, 'RenderInput'],
  ['a label with a lookup', { datatype: 'label', lookuptype: 'label' }, 'RenderPicker'],
  ['a text of a form', { datatype: 'text' }, 'RenderText'],
  ['a text in a filter', { datatype: 'text' }, 'RenderInput', { isDataView: '1' }],
  ['a text of an indicator form', { datatype: 'text' }, 'RenderInput', { crudId: '5' }],
  ['the same with a slot', { datatype: 'text', position: '1' }, 'RenderText', { crudId: '5' }],
  ['formatted text that is read', { datatype: 'text_editor', lookuptype: '' }, 'RenderWebView'],
  ['and written', { datatype: 'text_editor', lookuptype: '' }, 'RenderTextEditor', { actiontype: 'insert' }],
  ['a group', { datatype: 'group', parampath: 'dtl' }, 'RenderGroupFields'],
  ['a group within a group', { datatype: 'group', parampath: 'dtl.sub', labelname: 'Sub' }, 'ProcessDtl'],
  ['a nested group with a tab', { datatype: 'group', parampath: 'dtl.sub', tabname: 'a' }, 'RenderInput'],
  ['a marker of a map', { datatype: 'coordinate', rendertype: 'marker' }, null],
])('%s', (_, field, control, config = {}) => {
  expect(switchItems(field, config)).toBe(control)
})

test('a sum below a list is read, whatever its type', () => {
  expect(switchItems({ datatype: 'bigdecimal', lookuptype: '' }, {}, true)).toBe('RenderText')
})

test.each<[string, object]>([
  ['fontSize:"12px",color:red,', { fontSize: 12, color: 'red' }],
  ['font-weight:bold;background:rgb(1, 2, 3)', { fontWeight: 'bold', backgroundColor: 'rgb(1, 2, 3)' }],
  ['border:"1px solid #ccc",display:none,unheard', { borderWidth: 1, borderColor: '#ccc' }],
])('the style text %p', (css, look) => {
  expect(lookOf(css)).toEqual(look)
})

// Work that grows faster than the text would take an hour here.
test.each(['(', '"\'', 'a'])('a million signs of %j are no style', (sign) => {
  expect(lookOf(sign.repeat(1_000_000 / sign.length))).toEqual({})
})

test('what scripts decided about a field, in a row and outside of it', () => {
  const state: Dict = {
    amountdisable: 'disable',
    amountisrequired: '0',
    dtl: { qtystyle: { css: 'color:red' }, 1: { qtydisable: 'disable' } },
    addr: { zipdisable: 'disable' },
    items: { ratedisable: 'disable', 1: { ratedisable: 'enable' } },
  }
  const amount = { paramrealpath: 'amount', parampath: 'amount', isrequired: '1' as const }
  const qty = { paramrealpath: 'dtl.qty', parampath: 'dtl.qty' }
  const inRow = (index: number) =>
    recordPlace({}, { kind: 'groupRow', expression: () => state, row: { group: 'dtl', index } })
  const form = recordPlace({}, { expression: () => state })
  expect(fieldState(form, amount)).toMatchObject({ editable: false, locked: true, required: false })
  expect(fieldState(inRow(0), qty)).toMatchObject({ editable: true, look: { color: 'red' } })
  expect(fieldState(inRow(1), qty).editable).toBe(false)
  expect(fieldState(form, { paramrealpath: 'addr.zip', parampath: 'addr.zip' }).locked).toBe(true)
  const rate = { paramrealpath: 'items.rate', parampath: 'items.rate' }
  const rateIn = (kind: 'groupRow' | 'rowEditor', index: number) =>
    fieldState(recordPlace({}, { kind, expression: () => state, row: { group: 'items', index } }), rate).locked
  expect([rateIn('groupRow', 0), rateIn('rowEditor', 0), rateIn('rowEditor', 1)]).toEqual([false, true, false])
  const textIn = (index: number) =>
    textState(recordPlace({}, { kind: 'groupRow', expression: () => state, row: { group: 'items', index } }), rate)
  expect([textIn(0).editable, textIn(1).editable]).toEqual([false, true])
  const viewed = recordPlace({}, { config: () => ({ actiontype: 'view' }) })
  expect(fieldState(viewed, qty)).toMatchObject({ editable: false, locked: false })
})

test('in rows of rows a script decides for a row, for those in one row around it, or for all', () => {
  const field = { paramrealpath: 'orders.lines.qty', parampath: 'orders.lines.qty' }
  const state: Dict = {
    orders: {
      lines: { qtyhideShow: 'hide', qtydisable: 'disable' },
      1: { lines: { qtyhideShow: 'show', 2: { qtydisable: 'enable' } } },
    },
  }
  const inRow = (index: number, within: string) =>
    fieldState(
      recordPlace({}, { kind: 'rowEditor', expression: () => state, row: { group: 'orders', index, within } }),
      field,
    )
  expect(inRow(0, 'lines.2')).toMatchObject({ shown: false, locked: true })
  expect(inRow(1, 'lines.0')).toMatchObject({ shown: true, locked: true })
  expect(inRow(1, 'lines.2')).toMatchObject({ shown: true, locked: false })
})

test('a filter writes into the criteria of the list, also for a field that is a copy', async () => {
  const config: ScreenConfig = {
    isDataView: '1',
    Criteria: [
      { id: 1, paramrealpath: 'Name' },
      { id: 2, paramrealpath: 'customerid' },
    ],
    LookupParamConfig: [{ parampath: 'customerId', fieldpath: 'contractid' }],
  }
  const changed = jest.fn()
  const place = criteriaPlace(config, changed)
  await commitField(place, { id: '1', paramrealpath: 'Name' }, 'abc')
  expect(config.Criteria[0].defaultvalue).toBe('abc')
  expect(place.record()).toEqual({ name: 'abc' })
  await commitField(place, { id: '1', paramrealpath: 'Name' }, '')
  expect(changed.mock.calls.map(([value]) => value)).toEqual(['abc', clearMark])
  expect(place.record()).toEqual({})
  await place.commit(config.Criteria[1], {
    customerid: '7',
    customeridcombo: { id: '7', name: 'Bat', rowdata: { id: 7, name: 'BAT', city: 'UB' } },
  })
  expect(config.Criteria[1].defaultvalue).toMatchObject({ id: '7', name: 'Bat', city: 'UB' })
  expect(config.LookupParamConfig[0].value).toBe('7')
  const both = [{ id: '7' }, { id: '8' }]
  await place.commit(config.Criteria[1], { customerid: '7,8', customeridcombo: both })
  expect(config.Criteria[1].defaultvalue).toEqual(both)
  expect(place.record()).toEqual({ customerid: '7,8', customeridcombo: both })
})

test('filters that follow another one are emptied with it, also through others; the same choice again changes none', async () => {
  const chosen = (id: string) => ({ id, name: id, rowdata: {} })
  const names = ['floor', 'room', 'guest', 'state']
  const config: ScreenConfig = {
    isDataView: '1',
    Criteria: names.map((paramrealpath) => ({ paramrealpath, defaultvalue: chosen('1') })),
    LookupParamConfig: [
      { parampath: 'Floor', fieldpath: 'Room', value: '1' },
      { parampath: 'room', fieldpath: 'guest', value: '1' },
      { parampath: 'guest', fieldpath: 'room', value: '1' },
    ],
  }
  const place = criteriaPlace(config, jest.fn())
  const choose = async (id: string) => {
    await place.commit({ paramrealpath: 'floor' }, { floor: id, floorcombo: chosen(id) })
    return names.filter((name) => name in place.record())
  }
  expect(await choose('1')).toEqual(names)
  expect(await choose('2')).toEqual(['floor', 'state'])
  expect(asList<Dict>(config.LookupParamConfig).map(({ value }) => value)).toEqual(['2', '', ''])
})
