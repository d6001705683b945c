import { counterClick, onCountChange } from '@/controls/abilities'
import { addBasketItem, removeBasketItem, showListBasket } from '@/core/basket'
import { globValue } from '@/core/globValue'
import { clearUserInfo, loginUserInfo, sessionConnected, setLoginUserInfo } from '@/core/sessionUser'
import type { Dict } from '@/core/types'
import { success } from '@/session/testServer'
import {
  addRow,
  comboCheckItemProcess,
  deleteRowsColumn,
  leaveAddRows,
  openRow,
  ownRowFor,
  pickPlace,
  rowEditorPlace,
  rowPlace,
  saveButton,
  screenForm,
  showRowsModelPopup,
} from '..'
import { commentsOf } from '../comments/comments'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'
import { offeredRows } from './layers'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())

const fields = [
  rowsGroup('lines'),
  lookup('lines.item'),
  field('lines.qty'),
  field('lines.sum'),
  field('total'),
  field('note'),
]
const group = () => forms.fieldAt('lines')
const pieces = (rows: unknown) => Object.values(rows as Dict<Dict>).map(({ id, qty }) => `${id}: ${qty}`)
const ordered = () => pieces(globValue.data.lines)
const basket = () => {
  showListBasket()
  return pieces(globValue.basketItems)
}

beforeEach(async () => {
  await forms.reset()
  sessionConnected()
  globValue.useLocalStorage = '1'
  globValue.basketItems = []
  for (const id of ['1', '2']) addBasketItem({ id, name: id, qty: 1 })
  await forms.open(fields, {
    loadexpressionstring: "getbasketdata('lines'); [total] = sum([lines.qty])",
    eventexpressionstring: '[lines.qty].change(){ [lines.sum] = [lines.qty] * 10; [total] = sum([lines.qty]) }',
  })
})
afterEach(() => {
  for (const id of ['1', '2', '3']) removeBasketItem({ id, qty: 0 }, { paramrealpath: 'qty' })
})

const offer = async () => {
  forms.server.answers.META_DATA_MOBILE_004 = success({
    meta_group_grid_options_mobile: {},
    meta_group_link_mobile: { metadataid: 'list' },
    meta_group_config_mobile: {},
  })
  await showRowsModelPopup(screenForm(), group())
}
const rows = () => offeredRows(screenForm())!.list.data as Dict[]
const count = field('qty', { usebasket: '1' })

test('what was typed and deleted in an order from the basket stays so, there and in the basket', async () => {
  expect(ordered()).toEqual(['1: 1', '2: 1'])
  openRow(screenForm(), group(), 0)
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('lines.qty'), { qty: '9' })
  await addRow(screenForm())
  await deleteRowsColumn(screenForm(), 1, group())
  expect([ordered(), basket(), globValue.data.total]).toEqual([['1: 9'], ['1: 9'], 9])
  // Leaving it loses nothing.
  expect(screenForm().hasUnsaved()).toBe(false)
  await saveButton(screenForm())
  expect([forms.sent().at(-1)![1].lines, basket()]).toEqual([{ 0: { qty: '9', sum: '90' } }, []])
})

test('what is counted in a row of the order keeps what scripts have worked out there', async () => {
  const row = () => rowPlace(screenForm(), group(), globValue.data.lines[0])
  const counter = { ...forms.fieldAt('lines.qty'), usebasket: '1' as const }
  await counterClick(row(), counter, 'plus')
  await counterClick(row(), counter, 'plus')
  expect([globValue.data.total, screenForm().hasUnsaved()]).toEqual([4, false])
  await deleteRowsColumn(screenForm(), 1, group())
  expect([ordered(), basket(), globValue.data.lines[0].sum]).toEqual([['1: 3'], ['1: 3'], 30])
  await forms.change('note', 'Quick')
  expect(screenForm().hasUnsaved()).toBe(true)
})

test('a row of the order whose count has come down to nothing is gone, there and in the basket', async () => {
  const counter = { ...forms.fieldAt('lines.qty'), usebasket: '1' as const }
  await counterClick(rowPlace(screenForm(), group(), globValue.data.lines[0]), counter, 'minus')
  expect([ordered(), basket(), globValue.data.total]).toEqual([['2: 1'], ['2: 1'], 1])
  await onCountChange(rowPlace(screenForm(), group(), globValue.data.lines[0]), counter, '0')
  expect([ordered(), basket()]).toEqual([[], []])
})

test('the list to pick from keeps what the order has, and adds what is ticked and counted there', async () => {
  await offer()
  expect(rows().map((row) => !!ownRowFor(screenForm(), row, group()))).toEqual([true, true, false])
  await pickPlace(screenForm(), group(), rows()[0]).commit(count, { qty: 4, checkType: true })
  await comboCheckItemProcess(screenForm(), { ...rows()[2], qty: 2, checkType: true }, group())
  await leaveAddRows(screenForm(), group())
  expect([ordered(), basket()]).toEqual([
    ['1: 4', '2: 1', '3: 2'],
    ['1: 4', '2: 1', '3: 2'],
  ])
  expect(globValue.data.lines[0].sum).toBe(40)
})

test('what comes into the basket elsewhere comes into the order with its next change', async () => {
  addBasketItem({ id: '3', name: '3', qty: 5 })
  removeBasketItem({ id: '1', qty: 0 }, { paramrealpath: 'qty' })
  openRow(screenForm(), group(), 1)
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('lines.qty'), { qty: '7' })
  await addRow(screenForm())
  expect([ordered(), basket()]).toEqual([
    ['2: 7', '3: 5'],
    ['2: 7', '3: 5'],
  ])
})

test('goods that were counted for an ordinary order are in the basket until it is saved, and no others go with them', async () => {
  await forms.open(fields, {}, {}, { actionmetadataid: 'ordinary' })
  await offer()
  await counterClick(pickPlace(screenForm(), group(), rows()[2]), count, 'plus')
  expect([ordered(), basket()]).toEqual([['3: 1'], ['1: 1', '2: 1', '3: 1']])
  await saveButton(screenForm())
  expect(basket()).toEqual(['1: 1', '2: 1'])
})

test.each([
  ['counted for it', '', ['3: 1'], ['1: 1', '2: 1']],
  ['taken from the basket', "[note].change(){ getbasketdata('lines') }", ['1: 1', '2: 1'], []],
])(
  'when the phone has ended the app, an order still takes along what was %s',
  async (_, eventexpressionstring, lines, left) => {
    await forms.open(fields, { eventexpressionstring }, {}, { actionmetadataid: `later${eventexpressionstring}` })
    if (!eventexpressionstring) {
      await offer()
      await counterClick(pickPlace(screenForm(), group(), rows()[2]), count, 'plus')
      await leaveAddRows(screenForm(), group())
    }
    await forms.change('note', 'Quick')
    forms.endApp()
    globValue.useLocalStorage = '1'
    await forms.signIn()
    expect(ordered()).toEqual(lines)
    await saveButton(screenForm())
    expect(basket()).toEqual(left)
  },
)

test('who orders the same goods again after a lost answer is asked first, in whatever form', async () => {
  const order = () => forms.open(fields, { loadexpressionstring: "getbasketdata('lines')" })
  const orders = () => forms.sent().filter(([command]) => command === 'SAVE_001').length
  const answer = forms.server.answers.SAVE_001
  delete forms.server.answers.SAVE_001
  await saveButton(screenForm())
  forms.server.answers.SAVE_001 = answer
  await order()
  await saveButton(screenForm())
  expect([orders(), forms.told().at(-1)?.[1]]).toEqual([1, 'savedPerhaps'])
  // The user has looked, and takes out what has been ordered.
  for (const id of ['1', '2']) removeBasketItem({ id, qty: 0 }, { paramrealpath: 'qty' })
  addBasketItem({ id: '1', qty: 1 })
  await order()
  await saveButton(screenForm())
  expect([orders(), basket()]).toEqual([2, []])
})

test.each<[what: string, meanwhile: () => void, left: string[]]>([
  ['its user has put more into the basket', () => addBasketItem({ id: '3', qty: 5 }), ['3: 5']],
  ['its user has signed out', clearUserInfo, []],
  [
    'somebody else has signed in',
    () => {
      setLoginUserInfo({ sessionid: 't', id: '8' })
      addBasketItem({ id: '3', qty: 5 })
    },
    ['3: 5'],
  ],
])(
  'an order takes out of the basket what was ordered and nothing else when, before the answer, %s',
  async (_, meanwhile, left) => {
    commentsOf(screenForm()).change({ draft: 'Quick' })
    forms.server.answers.SAVE_001 = () => {
      meanwhile()
      return success({ id: '100' })
    }
    await saveButton(screenForm())
    if (!loginUserInfo) setLoginUserInfo({ sessionid: 's', id: '7' })
    expect(basket()).toEqual(left)
    // Nobody writes comments in the name of another.
    expect(
      forms.server.sent.filter(({ command, sessionid }) => command === 'clEcmCommentDv_001' && sessionid === 't'),
    ).toEqual([])
  },
)
