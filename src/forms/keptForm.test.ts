import { renderHook } from '@testing-library/react-native'
import { AppState } from 'react-native'
import { chosenValues } from '@/controls/input'
import { useUnread } from '@/controls/input/text/unread'
import { globValue } from '@/core/globValue'
import { qrReaderResult } from '@/core/scanCode'
import { setLoginUserInfo } from '@/core/sessionUser'
import { getLocalStorage } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import { startTyping } from '@/core/ui'
import { rowsOf, stopInterval } from '@/core/values'
import { endSession } from '@/session/end'
import { refusal, success, until } from '@/session/testServer'
import {
  addRow,
  comboCheckItemProcess,
  deleteRowsColumn,
  formPlace,
  leaveAddRows,
  openNewRow,
  openRow,
  refreshForm,
  rowEditorPlace,
  rowPlace,
  runProcess,
  saveButton,
  saveForm,
  screenForm,
  showRowsModelPopup,
} from '.'
import { commentsOf } from './comments/comments'
import { attach, filesOf } from './files/attachments'
import { keepForRest } from './keptForm'
import { giveUpRow, selectDataViewItemProcess } from './rows/rowEditor'
import { field, lookup, rowsGroup, type TestForms, testForms } from './testForms'
import { transfersOf } from './transfers'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

/** A form for a stored record, as the server has it at the moment. */
const open = (record: () => Dict, fields: FieldMeta[], more: Dict = {}) => {
  forms.server.answers.GET_004 = () => success(record())
  const read = { actiontype: 'update', getdataprocesscode: 'GET_004', ...more }
  return forms.open([field('id'), ...fields], read, { id: '9' })
}
const signIn = (user?: Dict) => forms.signIn(user)
const restart = () => {
  forms.endApp()
  return signIn()
}
const be = (currentState: 'active' | 'background') => {
  Object.assign(AppState, { currentState })
  keepForRest()
}
/** As the text box does it in which somebody is in the middle of a word. */
const beginTyping = (name: string, text: string) =>
  startTyping(
    () => {},
    () => true,
    () => {
      const { config, data: record } = screenForm()
      record[name] = text
      return { config, field: forms.fieldAt(name), record, takeBack: () => (record[name] = '') }
    },
  )
const onDevice = () => getLocalStorage('basketForms')?.[0].remains
const saved = () => forms.sent().flatMap(([command, record]) => (command === 'SAVE_001' ? [record] : []))

describe('when the phone has ended the app', () => {
  test('what the user has changed is there again, and all else as the server has it by now', async () => {
    let record: Dict = { id: '9', a: '1', b: '1', c: '2' }
    await open(() => record, [field('a'), field('b'), lookup('c')])
    const place = formPlace(screenForm())
    await forms.change('a', '3')
    await place.commit(forms.fieldAt('c'), chosenValues(place, forms.fieldAt('c'), []))
    commentsOf(screenForm()).change({ draft: 'Why?' })
    record = { ...record, a: '2', b: '2' }
    await restart()
    expect(commentsOf(screenForm()).now().draft).toBe('Why?')
    expect(globValue.data).toMatchObject({ a: '3', b: '2', c: '', ccombo: '' })
  })

  test.each(['3', ''])('its user hears which files had not been sent, also where "%s" is all else', async (a) => {
    await open(() => ({ id: '9' }), [field('a')])
    if (a) await forms.change('a', a)
    await transfersOf(screenForm()).add({ name: 'IMG 1.jpg', at: () => 'photo' }, () => Promise.reject())
    await restart()
    await until(() => forms.told().length)
    expect([globValue.data.a, forms.told()]).toEqual([a, [['warning', expect.stringContaining('IMG 1.jpg')]]])
  })

  test.each([
    ['points.1.photo', 'Points 2, Photo (IMG 1.jpg)'],
    ['q1.photo', 'Is it clean? (IMG 1.jpg)'],
  ])('its user hears for which row or question a photo was that had not been sent: %s', async (at, said) => {
    const fields = [rowsGroup('points', { labelname: 'Points' }), field('points.photo', { labelname: 'Photo' })]
    await open(() => ({ id: '9', points: { 0: { id: '1' }, 1: { id: '2' } } }), fields)
    const question = {
      indicatorcode: 'Q1',
      indicatorname: 'Is it clean?',
      kpitemplatedtlfact: [{ parampath: 'photo' }],
    }
    screenForm().now.kpiConfig = { kpitemplate: [{ kpitemplateindicator: [question] }] }
    await transfersOf(screenForm()).add({ name: 'IMG 1.jpg', at: () => at }, () => Promise.reject())
    await restart()
    await until(() => forms.told().length)
    expect(forms.told()).toEqual([['warning', expect.stringContaining(said)]])
  })

  test('its user hears of a voice note that only its field had', async () => {
    await open(() => ({ id: '9' }), [field('sound')])
    const { result } = await renderHook(() => useUnread(formPlace(screenForm())))
    result.current('Spoken note: still recording', 'Spoken note')
    await restart()
    await until(() => forms.told().length)
    expect(forms.told()).toEqual([['warning', expect.stringMatching(/^Spoken note: /)]])
  })

  test('a new record is as it was, also with what it had from the one before', async () => {
    const saveexpressionstring = "startAfterSave [code] = '' endAfterSave"
    await forms.open([field('customer'), field('code')], { saveexpressionstring })
    await forms.change('customer', '7')
    await forms.change('code', 'A')
    await saveForm(screenForm())
    await forms.change('code', 'B')
    await restart()
    expect(globValue.data).toEqual({ customer: '7', code: 'B' })
  })

  test('no default of its scripts takes the place of what was typed, and they know what they had noted', async () => {
    await forms.open([field('goods'), field('price'), field('rate'), field('sum')], {
      loadexpressionstring: "changeTrigger('goods')",
      eventexpressionstring: `
        [goods].change(){ [price] = '10' }
        [rate].change(){ rate = { now: [rate] } }
        [price].change(){ [sum] = [price] * rate.now }`,
    })
    await screenForm().work.ended()
    await forms.change('rate', '3')
    await forms.change('price', '12')
    await restart()
    await screenForm().work.ended()
    expect(globValue.data.price).toBe('12')
    await forms.change('price', '20')
    expect(globValue.data.sum).toBe(60)
  })

  test('scripts go on counting from the times that they have noted', async () => {
    await forms.open([field('a'), field('b')], {
      varfncexpressionstring: 'var came = new Date()',
      eventexpressionstring: `
        [a].change(){ begun = { at: new Date() } }
        [b].change(){ [b] = [came, begun.at].every(function(time){ return new Date() - time < 60000 }) }`,
    })
    await forms.change('a', '1')
    await restart()
    await forms.change('b', '1')
    expect(globValue.data.b).toBe(true)
  })

  test('a day that a script has worked out is the same one', async () => {
    const eventexpressionstring = '[a].change(){ [day] = new Date(2026, 11, 24) }'
    await forms.open([field('a'), field('day', { datatype: 'date' })], { eventexpressionstring })
    await forms.change('a', '1')
    await restart()
    await saveButton(screenForm())
    expect(saved()).toEqual([{ a: '1', day: '2026-12-24' }])
  })

  test('an amount that was typed is no other one, also when the record was just being read again', async () => {
    const record = () => ({ id: '9', balance: '100', dtl: { 0: { id: '1' }, 1: { id: '2' } } })
    await open(record, [field('balance'), field('pay'), rowsGroup('dtl'), field('dtl.id'), field('dtl.pay')], {
      varfncexpressionstring: 'function all(){ [dtl.pay] = [balance] }',
      loadexpressionstring: "[pay] = [balance]; repeatFunction('dtl', 'all')",
    })
    await forms.change('pay', '30')
    const row = rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[0])
    await row.commit(forms.fieldAt('dtl.pay'), { pay: '10' })
    forms.server.answers.GET_004 = () => new Promise(() => {})
    void refreshForm(screenForm().config)
    forms.endApp()
    forms.server.answers.GET_004 = () => success(record())
    await signIn()
    await until(() => screenForm().values.turns.lastWork)
    await screenForm().work.ended()
    expect(globValue.data.pay).toBe('30')
    await refreshForm(screenForm().config)
    expect(globValue.data).toMatchObject({ pay: '30', dtl: { 0: { pay: '10' }, 1: { pay: '100' } } })
  })

  test('a price for which there was no network is still asked about, and a row that was added then is in the total', async () => {
    const answers = { PRICE_004: success('10'), RATE_004: success('2') }
    Object.assign(forms.server.answers, answers)
    await forms.open([...['product', 'price', 'total'].map((name) => field(name)), rowsGroup('dtl'), field('dtl.q')], {
      eventexpressionstring: "[product].change(){ [price] = getprocessparam('PRICE_004', 'product@product') }",
      loadexpressionstring: "rate = getprocessparam('RATE_004', '1@code'); [total] = sum([dtl.q]) * rate",
    })
    for (const name of Object.keys(answers)) delete forms.server.answers[name]
    await forms.change('product', '5')
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.q'), { q: '3' })
    await addRow(screenForm())
    forms.endApp()
    Object.assign(forms.server.answers, answers)
    await signIn()
    await until(() => Number(globValue.data.total) === 6)
    // It could have been a payment.
    expect(formPlace(screenForm()).canAskAgain!(forms.fieldAt('product'))).toBe(false)
    await saveButton(screenForm())
    expect([saved(), forms.told().at(-1)]).toEqual([[], [expect.anything(), expect.stringContaining('product')]])
  })

  test('what a script has emptied stays so', async () => {
    await open(() => ({ id: '9', limit: '100' }), [field('a'), field('limit')], {
      eventexpressionstring: "[a].change(){ found = getprocessparam('FIND', 'a@id'); [limit] = found.limit }",
    })
    forms.server.answers.FIND = success({ id: '1' })
    await forms.change('a', '1')
    await restart()
    await saveButton(screenForm())
    expect(saved()).toEqual([{ id: '9', a: '1' }])
  })

  test('a row that is given up then is in no total', async () => {
    await forms.open([field('total'), rowsGroup('dtl'), field('dtl.qty')], {
      eventexpressionstring: '[dtl.qty].change(){ [total] = sum([dtl.qty]) }',
    })
    for (const qty of ['2', '5']) {
      openNewRow(screenForm(), forms.fieldAt('dtl'))
      await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty })
      if (qty === '2') await addRow(screenForm())
    }
    expect(globValue.data.total).toBe(7)
    await restart()
    expect(globValue.data.total).toBe(7)
    await giveUpRow(screenForm())
    expect(globValue.data.total).toBe(2)
  })

  test('a total has the row that was taken over, also where the server was still asked for it', async () => {
    const loadexpressionstring = "runprocessvalue('FIND', '1@code', 'id'); [total] = sum([dtl.qty])"
    forms.server.answers.FIND = success({ id: '1' })
    await forms.open([field('total'), rowsGroup('dtl'), field('dtl.qty')], { loadexpressionstring })
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '3' })
    let answer = () => {}
    forms.server.answers.FIND = () => new Promise((done) => (answer = () => done(success({ id: '1' }))))
    void addRow(screenForm())
    await until(() => rowsOf(globValue.data.dtl).length)
    forms.server.answers.FIND = success({ id: '1' })
    await restart()
    answer()
    await until(() => Number(globValue.data.total) === 3)
  })

  test('scripts have the row again that was pressed below its form, and are done with what they were at work with', async () => {
    globValue.selectDataViewItemValue = { code: 'K' }
    await open(() => ({ id: '9' }), [field('a'), field('b'), rowsGroup('dtl'), field('dtl.qty'), field('dtl.sum')], {
      loadexpressionstring: '[b] = globValue.selectDataViewItemValue.code',
      eventexpressionstring: `
        [a].change(){ runprocessvalue('FIND', '1@code', 'id'); [b] = [b] + [a] }
        [dtl.qty].change(){ runprocessvalue('FIND', '1@code', 'id'); [dtl.sum] = [dtl.qty] * 10 }`,
    })
    let answer = () => {}
    forms.server.answers.FIND = () => new Promise((done) => (answer = () => done(success({ id: '1' }))))
    await formPlace(screenForm()).commit(forms.fieldAt('dtl'), { dtl: { 0: { qty: '1' }, 1: { qty: '2' } } })
    void forms.change('a', 'A')
    const dtl = forms.fieldAt('dtl')
    void rowPlace(screenForm(), dtl, globValue.data.dtl[1]).commit(forms.fieldAt('dtl.qty'), { qty: '3' })
    await until(() => forms.server.commands().includes('FIND'))
    forms.server.answers.FIND = success({ id: '1' })
    await restart()
    answer()
    await until(() => rowsOf(globValue.data.dtl)[1].sum)
    expect(globValue.data).toMatchObject({ a: 'A', b: 'KA', dtl: { 0: { qty: '1' }, 1: { qty: '3', sum: 30 } } })
  })

  test.each<[string, () => unknown]>([
    ['another user', () => signIn({ id: '8' })],
    ['another branch', () => signIn({ userkeys: [{ id: 'k' }] })],
    [
      'another database',
      () => {
        globValue.unitName = 'b'
        return signIn()
      },
    ],
    [
      'the user who has signed out since',
      async () => {
        await signIn()
        endSession()
        return signIn()
      },
    ],
  ])('its form is not there for %s', async (_, come) => {
    await forms.open([field('a')])
    await forms.change('a', '3')
    forms.endApp()
    expect(await come()).toBeUndefined()
  })

  test('nothing of its form gets into another record, or into one that cannot be read', async () => {
    let record: Dict | undefined
    await open(() => ({ id: '9', a: '1' }), [field('a')])
    await forms.change('a', '3')
    forms.server.answers.GET_004 = () => (record ? success(record) : refusal('Завгүй'))
    // Also when it is ended again while that is tried.
    for (const _ of 'ab') expect(await restart()).toBeUndefined()
    record = { id: '9', a: '2' }
    const again = () => runProcess(...(forms.navigator.open.mock.lastCall as [Dict]))
    await forms.show(await again())
    expect(globValue.data.a).toBe('3')
    record = { id: '10', a: '2' }
    await restart()
    expect(globValue.data.a).toBe('2')
  })

  test('a form that a workspace had opened is for the same record as before', async () => {
    const mapping = { targetmetaid: '1', parampath: 'id', fieldpath: 'employeeid' }
    globValue.wsConfig = { conf: { meta_workspace_param_map_mobile: [mapping] } }
    const { answers } = forms.server
    answers.META_BUSINESS_PROCESS_LINK_WS_MOBILE_004 = () => answers.META_BUSINESS_PROCESS_LINK_BP_GET_004
    answers.GET_004 = ({ parameters }) => success({ id: parameters.criteria.id[0].operand, b: 'stored' })
    const read = {
      actiontype: 'update',
      getdataprocesscode: 'GET_004',
      get_bp_code2: { 0: { metadatacode: 'GET_004', parampath: 'id', fieldpath: 'id' } },
    }
    const row = { id: '9', employeeid: '77' }
    await forms.open([field('id'), field('a'), field('b')], read, row, { actionmetadataidws: 'ws' })
    await forms.change('a', '3')
    await restart()
    expect(globValue.data).toMatchObject({ id: '77', a: '3', b: 'stored' })
  })

  test('its form is there also when the session had been lost before', async () => {
    await forms.open([field('a')])
    await forms.change('a', '3')
    setLoginUserInfo({})
    endSession('lost')
    await restart()
    expect(globValue.data.a).toBe('3')
  })

  test('scripts have shown and hidden the same, and go on', async () => {
    await open(() => ({ id: '9', b: '1' }), [field('a'), field('b')], {
      loadexpressionstring: "hideButton('save')",
      eventexpressionstring: "[a].change(){ showButton('save'); [b] = [b] + '!' }",
    })
    await forms.change('a', '3')
    await restart()
    expect(screenForm().expression?.saveBtnHide).toBe(false)
    await forms.change('a', '4')
    expect(globValue.data.b).toBe('1!!')
  })

  test('rows that were being typed are open, one within the other, and what was taken out of them is gone', async () => {
    const parts = [{ id: 'p1' }, { id: 'p2' }]
    const fields = [
      rowsGroup('dtl'),
      field('dtl.id'),
      rowsGroup('dtl.parts'),
      field('dtl.parts.id'),
      field('dtl.parts.n'),
    ]
    await open(() => ({ id: '9', dtl: [{ id: 'k1', parts }] }), fields)
    const [dtl, , part] = fields.map(({ paramrealpath }) => forms.fieldAt(paramrealpath!))
    openRow(screenForm(), dtl, 0)
    await deleteRowsColumn(screenForm(), 0, part)
    openNewRow(screenForm(), part)
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.parts.n'), { n: '3' })
    await restart()
    for (const _ of 'ab') await addRow(screenForm())
    await restart()
    await saveButton(screenForm())
    const [row] = rowsOf(saved()[0].dtl)
    expect(rowsOf(row.parts).map(({ id, n, rowstate }) => [id, n, rowstate])).toEqual([
      ['p2', undefined, undefined],
      ['', '3', undefined],
      ['p1', undefined, 'removed'],
    ])
  })

  test('what was taken out of a part of an open row is gone', async () => {
    const fields = ['dtl', 'dtl.parts', 'dtl.parts.subs'].flatMap((group) => [rowsGroup(group), field(`${group}.n`)])
    const parts = [{ id: 'p1', subs: [{ id: 's1' }, { id: 's2' }] }]
    await open(() => ({ id: '9', dtl: [{ id: 'k1', parts }] }), fields)
    openRow(screenForm(), forms.fieldAt('dtl'), 0)
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.n'), { n: '1' })
    openRow(screenForm(), forms.fieldAt('dtl.parts'), 0)
    await deleteRowsColumn(screenForm(), 0, forms.fieldAt('dtl.parts.subs'))
    await addRow(screenForm())
    await restart()
    await addRow(screenForm())
    await saveButton(screenForm())
    const [part] = rowsOf(rowsOf(saved()[0].dtl)[0].parts)
    expect(rowsOf(part.subs).map(({ id, rowstate }) => [id, rowstate])).toEqual([
      ['s2', undefined],
      ['s1', 'removed'],
    ])
  })

  test('a total has the rows that were being picked from a list', async () => {
    const loadexpressionstring = "[total] = getDetailRowCount('dtl')"
    await forms.open([field('total'), rowsGroup('dtl'), lookup('dtl.item')], { loadexpressionstring })
    const options = { meta_group_grid_options_mobile: {}, meta_group_config_mobile: {} }
    forms.server.answers.META_DATA_MOBILE_004 = success({ ...options, meta_group_link_mobile: { metadataid: 'list' } })
    const dtl = forms.fieldAt('dtl')
    await showRowsModelPopup(screenForm(), dtl)
    await comboCheckItemProcess(screenForm(), { ...globValue.rowsconfigData!.data[0], checkType: true }, dtl)
    await restart()
    await screenForm().work.ended()
    expect(globValue.data.total).toBe(1)
  })

  test('a picked row whose save was not answered is known again, and not added twice', async () => {
    const { answers } = forms.server
    let record: Dict = { id: '9' }
    await open(() => record, [rowsGroup('dtl'), field('dtl.id'), lookup('dtl.item')])
    const options = { meta_group_grid_options_mobile: {}, meta_group_config_mobile: {} }
    answers.META_DATA_MOBILE_004 = success({ ...options, meta_group_link_mobile: { metadataid: 'list' } })
    const dtl = forms.fieldAt('dtl')
    await showRowsModelPopup(screenForm(), dtl)
    await comboCheckItemProcess(screenForm(), { ...globValue.rowsconfigData!.data[0], checkType: true }, dtl)
    await leaveAddRows(screenForm(), dtl)
    answers.SAVE_001 = ({ parameters }) => {
      record = { id: '9', dtl: [{ ...parameters.dtl[0], id: 'k1' }] }
      return undefined
    }
    await saveForm(screenForm())
    await restart()
    await saveButton(screenForm())
    forms.confirm()
    await until(() => saved().length > 1)
    expect(saved()[1].dtl).toEqual({ 0: { id: 'k1', item: '1' } })
  })
})

describe('an app that rests has left on the phone', () => {
  test.each([
    ['the user has come back to it', () => be('active')],
    ['the form was saved meanwhile', () => saveButton(screenForm())],
  ])('nothing more when %s', async (_, happen) => {
    await forms.open([field('a')])
    await forms.change('a', '3')
    be('background')
    expect(onDevice().data).toEqual({ a: '3' })
    await happen()
    expect(onDevice()).toBeUndefined()
    be('active')
  })

  test.each<[what: string, work: () => unknown]>([
    ['typed something', () => forms.change('born', '1991')],
    ['begun to type something', () => beginTyping('code', 'A')],
    [
      'pressed a row that a script does something for',
      () => selectDataViewItemProcess(screenForm(), rowsOf(globValue.data.dtl)[0], forms.fieldAt('dtl')),
    ],
    ['gone to take a photo', () => formPlace(screenForm()).file!(forms.fieldAt('code'), 'takePhoto')],
    ['scanned a code', () => qrReaderResult({ paramrealpath: 'code', parampath: 'code', value: 'A1' })],
  ])(
    'nothing of a record that its user has only looked at, whatever its load text has led to, until they have %s',
    async (_, work) => {
      forms.server.answers.FIND = success({ id: '1' })
      await open(
        () => ({ id: '9', born: '1990', dtl: [{ id: 'k1' }] }),
        [...['born', 'age', 'code'].map((name) => field(name)), rowsGroup('dtl')],
        {
          loadexpressionstring: "changeTrigger('born')",
          eventexpressionstring: `
            [born].change(){ getprocessparam('FIND', 'born@id'); changeTrigger('age') }
            [age].change(){ [age] = 2026 - [born] }
            [dtl].click(){ [code] = 'A1' }`,
        },
      )
      await until(() => globValue.data.age)
      await screenForm().work.ended()
      be('background')
      expect(onDevice()).toBeUndefined()
      be('active')
      await work()
      be('background')
      expect(onDevice()).toBeTruthy()
      be('active')
      // No other box is left with the word.
      startTyping(() => {})()
    },
  )

  test('nothing of a record that its user has only looked at while a clock of its script went', async () => {
    await open(() => ({ id: '9' }), [field('spent')], {
      varfncexpressionstring: 'var spent = 0; function tick(){ spent++; [spent] = spent }',
      loadexpressionstring: "setIntervalFunction('tick', 0.1)",
    })
    await until(() => globValue.data.spent)
    stopInterval()
    be('background')
    expect(onDevice()).toBeUndefined()
    be('active')
  })

  test('that a save has gone since, of which nobody knows the end', async () => {
    await forms.open([field('a')])
    await forms.change('a', '3')
    let answer = (_: Dict) => {}
    forms.server.answers.SAVE_001 = () => new Promise((done) => (answer = done))
    const save = saveButton(screenForm())
    be('background')
    expect(onDevice().isInDoubt).toBe(false)
    await until(() => saved().length)
    expect(onDevice().isInDoubt).toBe(true)
    answer(success({}))
    await save
    be('active')
  })

  test('what scripts have worked out since', async () => {
    await forms.open([field('a'), field('b')], { eventexpressionstring: "[a].change(){ [b] = [a] + '!' }" })
    const change = forms.change('a', '3')
    be('background')
    await change
    await until(() => onDevice().data.b === '3!')
    be('active')
  })

  test('no passwords, and no files that the server has', async () => {
    await forms.open([field('a'), field('newPassword')], {
      eventexpressionstring: '[newpassword].change(){ typed = [newpassword] }',
    })
    await forms.change('newpassword', 'S3cret')
    be('background')
    expect(onDevice()).toBeUndefined()
    be('active')
    // Scripts of other forms can know it.
    await forms.open([field('a')], {}, {}, { actionmetadataid: 'other' })
    await forms.change('a', '3')
    be('background')
    expect(JSON.stringify(onDevice())).not.toContain('S3cret')
    be('active')
    forms.server.answers.PL_MDVIEW_004 = success([{ id: 'f1', physicalpath: 'png♠QUJD' }])
    forms.server.answers.FILE_CREATE_001 = success({ id: 'f2' })
    await open(() => ({ id: '9' }), [], { refmetagroupid: '5', isaddonfile: '1' })
    await until(() => filesOf(screenForm()).length)
    const file = { path: 'file:///p.jpg', mime: 'image/jpeg', size: 9, name: 'p.jpg', data: 'QQ==' }
    await attach(screenForm(), file, false, {})
    be('background')
    expect(onDevice().more.uploadedfiles).toMatchObject([{ id: 'f2' }])
    expect(JSON.stringify(onDevice())).not.toContain('QUJD')
    be('active')
  })
})
