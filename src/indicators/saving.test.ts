import { waitFor } from '@testing-library/react-native'
import { AppState } from 'react-native'
import '@/controls'
import { globValue } from '@/core/globValue'
import { detailRows } from '@/core/rowBasket'
import { setLoginUserInfo } from '@/core/sessionUser'
import { getLocalStorage } from '@/core/storage'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { formOf, formPlace, resumeForm, saveButton } from '@/forms'
import { keepForRest } from '@/forms/keptForm'
import { transfersOf } from '@/forms/transfers'
import { endSession } from '@/session/end'
import { refusal, success } from '@/session/testServer'
import { runGlossary } from '.'
import { indicatorField, type TestIndicators, testIndicators } from './testIndicators'
import type { IndicatorItem } from './types'

let app: TestIndicators
beforeAll(async () => {
  app = await testIndicators()
})
afterAll(() => app.server.close())
beforeEach(() => app.reset())

interface Given {
  fields?: FieldMeta[]
  relations?: Dict[]
  record?: Dict
  item?: IndicatorItem
  json?: Dict
}

/** Opens a method of an indicator as the screen. */
const open = async ({ fields = [], relations = [], record, item, json = {} }: Given) => {
  app.server.answers.getChecklistInfo_004 = success({
    id: '5',
    crudid: '6',
    jsonconfig: JSON.stringify({ id: '5', ...record }),
    detailmethodinfo: [indicatorField('NAME', { isrequired: '1' }), ...fields],
    relationdtl: relations,
  })
  const opened = { actionmetadataid: '6', config: { indicatorid: '5' }, methodname: 'create', ...item }
  const load = (await runGlossary(opened, json)) as ScreenLoad
  AppStore.dispatch(setConfigExpression({ config: load.config, expression: load.expression }))
  AppStore.dispatch(setMainData('', load.data))
  return formOf(load.config)
}
const saved = () => app.sent('kpiIndicatorDataSave')
const update: IndicatorItem = { methodname: 'update', getdataid: '9', srcindicatorid: '5' }

test('a new record is sent once, however often the button is pressed, and the list below is loaded again', async () => {
  const form = await open({ fields: [indicatorField('DEPT', { showtype: 'combo', lookupmetadataid: '3' })] })
  Object.assign(form.data, { name: 'A', dept: { id: '7', name: 'Seven' } })
  app.server.answers.kpiIndicatorDataSave = success({ id: '5' })
  await Promise.all([saveButton(form), saveButton(form)])
  expect(saved()).toEqual([
    expect.objectContaining({ indicatorId: '5', crudIndicatorId: '6', name: 'A', dept: '7', id: '' }),
  ])
  expect([app.told(), app.navigator.back.mock.lastCall]).toEqual(['success', [{ refresh: true }]])
})

test('a new record that was left open overnight, and is first filled in then, has the date of the new day', async () => {
  jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: ['nextTick', 'setImmediate', 'setTimeout'] })
  try {
    const form = await open({ fields: [indicatorField('DAY', { showtype: 'date', defaultvalue: 'sysdate' })] })
    jest.setSystemTime(new Date(2027, 0, 1, 8))
    await formPlace(form).commit({ paramrealpath: 'name' }, { name: 'A' })
    await saveButton(form)
    expect(saved()).toEqual([expect.objectContaining({ name: 'A', day: '2027-01-01' })])
  } finally {
    jest.useRealTimers()
  }
})

test('neither a missing value nor a refusal loses what was typed', async () => {
  const form = await open({ fields: [indicatorField('AT', { showtype: 'time' })] })
  form.data.at = '09:30'
  await saveButton(form)
  expect([saved(), app.told()]).toEqual([[], 'NAME талбарын утга хоосон байна'])
  form.data.name = 'A'
  app.server.answers.kpiIndicatorDataSave = refusal('Twice')
  await saveButton(form)
  expect([saved()[0].at, app.told(), form.data.at]).toEqual(['1999-01-01 09:30:00', 'Twice', '09:30'])
  expect(app.navigator.back).not.toHaveBeenCalled()
})

test('a record that is being written when the session ends goes on after the next sign-in', async () => {
  const form = await open({})
  form.data.name = 'Half'
  endSession('lost')
  setLoginUserInfo({ sessionid: 'new', id: '7', userkeys: [{ id: '70' }] } as never)
  resumeForm()
  const [item, json] = app.navigator.open.mock.lastCall!
  const load = (await runGlossary(item, json)) as ScreenLoad
  expect([load.data.name, formOf(load.config)]).toEqual(['Half', form])
})

test('an answer without a record leaves the user on the form', async () => {
  const form = await open({})
  form.data.name = 'A'
  app.server.answers.kpiIndicatorDataSave = success()
  await saveButton(form)
  expect([app.told(), app.navigator.back.mock.calls]).toEqual(['success', []])
})

test.each([
  ['a record', { id: '9', name: 'Old' }],
  ['a record in a list', [{ id: '9', name: 'Old' }]],
])('%s is read before it is changed; one that could not be read is not written over', async (_, stored) => {
  app.server.answers.kpiIndicatorGetData = success(stored)
  const form = await open({ item: update })
  expect([form.data, app.sent('kpiIndicatorGetData')]).toEqual([
    { id: '9', name: 'Old' },
    [{ indicatorId: '5', recordId: '9', crudIndicatorId: null, isLookupRowData: 1 }],
  ])
  app.server.answers.kpiIndicatorDataSave = success({ id: '9' })
  await saveButton(form)
  expect(saved()[0]).toMatchObject({ id: '9', name: 'Old' })

  app.server.answers.kpiIndicatorGetData = refusal('Gone')
  const unread = await open({ item: update })
  expect([app.told(), unread.isUnread]).toEqual(['Gone', true])
  unread.data.name = 'New'
  await saveButton(unread)
  expect(saved()).toHaveLength(1)
})

test('a change goes to the record that was opened, whatever the column with its id is called', async () => {
  app.server.answers.kpiIndicatorDataSave = success({ customerid: '9' })
  const fields = [indicatorField('CUSTOMERID', { inputname: 'META_VALUE_ID' })]
  for (const [item, answer, id] of [
    [update, { customerid: '9', name: 'Old' }, '9'],
    [{ ...update, getdataid: undefined, criteria: { code: 'K' } }, { customerid: '8', name: 'Old' }, '8'],
    // A new one may begin with what another one has.
    [{ ...update, methodname: 'CREATE' }, { customerid: '9', name: 'Old' }, ''],
  ] as const) {
    app.server.answers.kpiIndicatorGetData = success(answer)
    const form = await open({ item, fields })
    form.data.name = 'New'
    await saveButton(form)
    expect(saved().at(-1)).toMatchObject({ name: 'New', id })
    expect(form.hasCreated).toBe(!id)
  }
  expect(app.sent('kpiIndicatorGetData')).toHaveLength(2)
})

test.each(['id', 'customerid'])('a copy whose %s a script empties is not saved over its original', async (key) => {
  app.server.answers.kpiIndicatorDataSave = success({ id: '10' })
  app.server.answers.kpiIndicatorGetData = success({ [key]: '9', name: 'Old' })
  const form = await open({ item: update, fields: [indicatorField(key.toUpperCase(), { inputname: 'META_VALUE_ID' })] })
  Object.assign(form.data, { [key]: '', name: 'Copy' })
  await saveButton(form)
  expect(saved()).toEqual([expect.objectContaining({ name: 'Copy', id: '' })])
})

test.each([
  ['alone', { customerid: '9' }],
  ['in a list', [{ customerid: '9' }]],
])('a step that is filled in on such a form is linked to its request by the record that comes %s', async (_, made) => {
  const checkListParams = { logId: '88', srcRecordId: '15', trgRefStructureId: '32' }
  const fields = [indicatorField('CUSTOMERID', { inputname: 'META_VALUE_ID' })]
  const form = await open({ item: { checkListParams }, fields })
  form.data.name = 'A'
  app.server.answers.kpiIndicatorDataSave = success(made)
  app.server.answers.Create_MDRM_velmorant_001 = success()
  await saveButton(form)
  expect(app.sent('Create_MDRM_velmorant_001')).toEqual([{ ...checkListParams, trgrecordid: '9' }])
})

test.each([
  ['alone', (record: Dict) => record],
  ['in a list', (record: Dict) => [record]],
])('a saved request leads on to its steps, where its record comes %s', async (_, written) => {
  const form = await open({ relations: [{ id: 's', isnormalrelation: '1' }] })
  form.data.name = 'A'
  app.server.answers.kpiIndicatorDataSave = success(written({ id: '9', endtoendloghdrid: '88' }))
  await saveButton(form)
  expect([form.config.logId, form.data.id, form.isNew]).toEqual(['88', '9', false])
})

test('where the user is goes into the record without being something that he has typed', async () => {
  const form = await open({ fields: [indicatorField('AT', { showtype: 'coordinate_auto' })] })
  form.data.at = '47.9, 106.9'
  expect(form.hasUnsaved()).toBe(false)
  form.data.name = 'A'
  expect(form.hasUnsaved()).toBe(true)
})

test('a value is named by its own row, also where the lookup always brings all rows', async () => {
  const lookup = { showtype: 'combo', lookupindicatorid: '3', filterindicatorid: '4', mvnamefield: 'TITLE' }
  app.server.answers.kpiIndicatorGetData = success({ id: '9', dept: '2' })
  app.server.answers.kpiIndicatorDataList = success({
    rows: { 0: { id: '1', title: 'One' }, 1: { id: '2', title: 'Two' } },
  })
  const { data } = await open({ fields: [indicatorField('DEPT', lookup)], item: update })
  expect(data.deptcombo.name).toBe('Two')
})

test('radio buttons have the names of what is chosen, also when a script presses them', async () => {
  const sexes = [
    { id: 'm', name: 'Male', code: '1' },
    { id: 'f', name: 'Female' },
  ]
  app.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
    success({ ...sexes.filter(({ id }) => id === (criteria.id?.[0].operand ?? id)) })
  const stored = { id: '9', head: 'm', head_desc: 'Male', people: { 0: { sex: 'm' }, 1: { sex: 'f' } } }
  app.server.answers.kpiIndicatorGetData = success(stored)
  const radio = { showtype: 'radio', lookupmetadataid: '3' }
  const record = {
    eventexpressionstring:
      "[name].change(){ [note] = getLookupFieldValue('head', 'code'); [head] = 'f'; getRowsIndexValue('people', 0).sex = 'f'; };",
  }
  const inRows = indicatorField('SEX', { ...radio, columnnamepath: 'PEOPLE.SEX' })
  const fields = [
    indicatorField('NOTE'),
    indicatorField('HEAD', radio),
    indicatorField('PEOPLE', { showtype: 'rows' }),
    inRows,
  ]
  const form = await open({ fields, record, item: update })
  const names = () => Object.values<Dict>(form.data.people).map(({ sexcombo }) => sexcombo?.name)
  expect(names()).toEqual(['Male', 'Female'])
  await formPlace(form).commit(form.config.attrLink.find(({ paramrealpath }) => paramrealpath === 'name')!, {
    name: 'A',
  })
  await waitFor(() => expect(names()).toEqual(['Female', 'Female']))
  expect([form.data.note, form.data.head, form.data.head_desc]).toEqual(['1', 'f', 'Female'])
})

test('a choice goes with the column that its list follows', async () => {
  const towns = [
    { id: 'a', name: 'A', province: '1' },
    { id: 'b', name: 'B', province: '2' },
  ]
  app.server.answers.kpiIndicatorDataList = ({ parameters: { criteria } }) => {
    const province = criteria.province?.[0].operand ?? criteria.PROVINCE?.[0].operand
    return success({ rows: towns.filter((town) => town.province === province) })
  }
  const mapcriteria = [{ srccolumnname: 'PROVINCE', trgcolumnname: 'PROVINCE' }]
  const town = indicatorField('TOWN', { showtype: 'combo', lookupindicatorid: '7', mapcriteria })
  const form = await open({ fields: [indicatorField('PROVINCE'), town] })
  const enter = (path: string, value: string) =>
    formPlace(form).commit(form.config.attrLink.find(({ paramrealpath }) => paramrealpath === path)!, { [path]: value })
  await enter('province', '1')
  await enter('town', 'a')
  await enter('province', '1')
  expect(form.data.town).toBe('a')
  await enter('province', '2')
  expect(form.data.town).toBe('')
})

test('a status that opened the form goes out with the record', async () => {
  app.server.answers.kpiIndicatorGetData = success({ id: '9', name: 'A' })
  const setrowwfmstatus = { id: '9', newwfmstatusid: '3' }
  const form = await open({ item: { ...update, isworkflow: true }, json: { ...setrowwfmstatus, setrowwfmstatus } })
  app.server.answers.kpiIndicatorDataSave = success({ id: '9' })
  await saveButton(form)
  expect(saved()[0].setrowwfmstatus).toEqual({ 0: { ...setrowwfmstatus, _userid: '70' } })
})

test('a record is asked for where its indicator is, also when who opens it does not say which', async () => {
  app.server.answers.kpiIndicatorGetData = success({ id: '9', name: 'A' })
  await open({ item: { ...update, srcindicatorid: undefined, isworkflow: true } })
  expect(app.sent('kpiIndicatorGetData')).toMatchObject([{ indicatorId: '5', recordId: '9' }])
})

test('attached files are linked to the saved record', async () => {
  const form = await open({ record: { isaddonphoto: '1' } })
  form.data.name = 'A'
  form.now.uploadedfiles = [{ id: 'f' }]
  app.server.answers.kpiIndicatorDataSave = success({ id: '12' })
  app.server.answers.ecmContentMapHdr_001 = success()
  await saveButton(form)
  expect(app.sent('ecmContentMapHdr_001')).toEqual([
    { ecmContentMapDtl: [{ contentId: 'f', refStructureId: '5', recordId: '12' }] },
  ])
})

test('the default of a lookup counts only when its list has such a row', async () => {
  app.server.answers.kpiIndicatorDataList = ({ parameters }) => {
    const units = [
      { code: 'A', name: 'Ton' },
      { code: '0', name: 'None' },
    ]
    const rows = units.filter(({ code }) => parameters.criteria.code[0].operand === code)
    return success({ rows: { ...rows } })
  }
  const unit = { showtype: 'combo', lookupindicatorid: '3', mvidfield: 'CODE' }
  const fields = [
    indicatorField('A', { ...unit, defaultvalue: 'A' }),
    indicatorField('B', { ...unit, defaultvalue: 'B' }),
    indicatorField('C', { ...unit, defaultvalue: 0 as never }),
  ]
  const { data } = await open({ fields })
  expect(data).toMatchObject({ a: 'A', acombo: { name: 'Ton' }, b: '', c: '0', ccombo: { name: 'None' } })
})

test('rows that are picked into a tab have the defaults of their columns', async () => {
  const fields = [indicatorField('ITEMS', { showtype: 'rows' }), indicatorField('ITEMS.QTY', { defaultvalue: '1' })]
  const form = await open({ fields })
  expect(form.data.items).toEqual({ qty: '1' })
  form.data.name = 'A'
  app.server.answers.kpiIndicatorDataSave = success({ id: '5' })
  await saveButton(form)
  expect(saved()[0]).toEqual({ indicatorId: '5', crudIndicatorId: '6', name: 'A', id: '' })
})

describe('detail rows', () => {
  const details = {
    semantictypename: 'Rows',
    srcindicatorid: '6',
    id: '21',
    parentid: '20',
    typecode: 'create',
    mapdetailconfig: [
      { semantictypeid: '2024', trgmetadatapath: 'ITEMS' },
      { srcindicatorpath: 'NAME', trgindicatorpath: 'OWNER' },
    ],
  }
  const relations = [{ id: 'r', savemetadataid: '77', isjsondirectlysave: '1', inheritdetailconfig: [details] }]
  const items = { 0: { id: '1', what: 'a' }, 1: { id: '2', what: 'b' } }

  test('wait beside their record and go out with it', async () => {
    app.server.answers.kpiIndicatorGetData = success({ id: '9', name: 'A', items })
    const form = await open({ item: update, relations })
    expect(detailRows('5').map(({ what }) => what)).toEqual(['a', 'b'])

    // A row is added on a form of its own.
    const below = { ...globValue }
    app.navigator.screenBelow.mockReturnValue(below)
    const total = indicatorField('TOTAL', { isrequired: '1', showtype: 'decimal' })
    const fields = [total, indicatorField('DAY', { showtype: 'date' }), indicatorField('AT', { showtype: 'time' })]
    const rowForm = await open({ json: { basketAddRows: true }, item: { config: { indicatorid: '20' } }, fields })
    await saveButton(rowForm)
    expect([app.told(), detailRows('5').length]).toEqual(['NAME талбарын утга хоосон байна', 2])
    // Total and day as a script works them out, the time as it is chosen.
    const typed = { total: 0, day: new Date(2026, 11, 24), at: '16:30' }
    Object.assign(rowForm.data, { name: 'c', kind: '1', kindcombo: { id: '1' }, ...typed })
    await saveButton(rowForm)
    expect([detailRows('5').length, saved()]).toEqual([3, []])
    expect(app.navigator.back).toHaveBeenLastCalledWith('basketSave')

    Object.assign(globValue, below, { deleteBasketRowsArray: [{ id: '1', rowstate: 'removed' }] })
    app.server.answers.kpiIndicatorDataSave = refusal('No')
    await saveButton(form)
    expect(detailRows('5')).toHaveLength(3)
    app.server.answers.kpiIndicatorDataSave = success({ id: '9' })
    await saveButton(form)
    const { json_config, ...parameters } = saved()[1]
    expect(parameters).toMatchObject({ meta_process_id: '77', indicator_id: null, crud_Id: '6', list_id: '5', id: '' })
    expect(JSON.parse(json_config).items).toEqual([
      { id: '1', what: 'a', owner: 'A' },
      { id: '2', what: 'b', owner: 'A' },
      { name: 'c', total: '0', day: '2026-12-24', at: '1999-01-01 16:30:00', kind: '1', owner: 'A' },
      { id: '1', rowstate: 'removed' },
    ])
    expect([detailRows('5'), globValue.deleteBasketRowsArray]).toEqual([[], []])
  })

  test('do not go back to their record without a file that has not arrived', async () => {
    const rowForm = await open({ json: { basketAddRows: true }, item: { config: { indicatorid: '20' } } })
    rowForm.data.name = 'c'
    await transfersOf(rowForm).add({ name: 'p.jpg', at: () => 'photo' }, () => Promise.reject(new Error('No network')))
    await saveButton(rowForm)
    expect([app.told(), app.navigator.back.mock.calls]).toEqual(['filesNotSent', []])
  })

  test('are not lost in silence when the phone ends the app: their record is not there again without them', async () => {
    app.navigator.screenBelow.mockReturnValue(undefined)
    const form = await open({ relations })
    await formPlace(form).commit(form.config.attrLink[0], { name: 'A' })
    const be = (currentState: string) => {
      Object.assign(AppState, { currentState })
      keepForRest()
    }
    be('background')
    expect(getLocalStorage('basketForms')).toBeFalsy()
    be('active')
  })

  test('stay with their record, whatever is pressed in other lists on its page', async () => {
    app.server.answers.kpiIndicatorGetData = success({ id: '9', name: 'A', items })
    globValue.selectDataViewItemValue = { code: '9' }
    const form = await open({
      item: update,
      relations,
      fields: [indicatorField('CODE', { inputname: 'META_VALUE_ID' })],
    })
    globValue.selectDataViewItemValue = { code: '44' }
    app.server.answers.kpiIndicatorDataSave = success({ id: '9' })
    await saveButton(form)
    expect(JSON.parse(saved()[0].json_config).items).toHaveLength(2)
  })

  test('of one record are not sent with another one of the same indicator that was opened from it', async () => {
    app.server.answers.kpiIndicatorGetData = success({ id: '9', name: 'A', items })
    globValue.selectDataViewItemValue = { id: '9' }
    const form = await open({ item: update, relations })
    const below = { ...globValue }
    app.server.answers.kpiIndicatorGetData = success({ id: '10', name: 'B', items: { 0: { id: '7', what: 'other' } } })
    globValue.selectDataViewItemValue = { id: '10' }
    await open({ item: { ...update, getdataid: '10' }, relations })
    Object.assign(globValue, below)
    app.server.answers.kpiIndicatorDataSave = success({ id: '9' })
    await saveButton(form)
    expect(JSON.parse(saved()[0].json_config).items.map(({ what }: Dict) => what)).toEqual(['a', 'b'])
  })

  test('are asked for what they need on their own form alone', async () => {
    const fields = [indicatorField('ITEMS', { showtype: 'rows' }), indicatorField('ITEMS.WHAT', { isrequired: '1' })]
    const form = await open({ relations, fields })
    form.data.name = 'A'
    app.server.answers.kpiIndicatorDataSave = success({ id: '9' })
    await saveButton(form)
    expect([saved().length, app.told()]).toEqual([1, 'success'])
  })

  test('that must be there refuse a save without them', async () => {
    const jsonconfig = "{required: ['ITEMS'], requiredMessage: 'What is in it?'}"
    const form = await open({ relations: [{ ...relations[0], inheritdetailconfig: [{ ...details, jsonconfig }] }] })
    form.data.name = 'A'
    await saveButton(form)
    expect([saved(), app.told()]).toEqual([[], 'What is in it?'])
  })
})
