import { commitField, onFocusAsked } from '@/controls/field'
import { startTyping } from '@/core/ui'
import { itemsOf } from '@/dataview/list/listItems'
import * as focus from '@/platform/focus'
import * as typeAhead from '@/platform/typeAhead'
import { settled } from '@/session/testServer'
import { formPlace } from '..'
import { rowsOf } from '../rowGroup'
import { screenForm } from '../session'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'
import { transfersOf } from '../transfers'
import { withNext } from './nextField'
import { groupHost } from './rowHosts'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
beforeEach(() => forms.reset())
afterAll(() => forms.server.close())

const adding = "[lines.amount].change(){ addrowmobile('lines', ''); };"
const joining = `[lines.amount].change(){
  var first = getRowsIndexValue('lines', 0)
  detailRowsRemove('lines')
  fillGroupByData([].concat(first, { code: '' }), 'lines', '', '', 'empty')
}`

test.each<[string, string, boolean, string[], string[]?]>([
  ['to the row that a script adds for what was typed there', adding, false, ['lines.1.code']],
  [
    'to the row in its place where a script joins it with one above',
    joining,
    false,
    ['lines.1.code'],
    ['7010', '7010'],
  ],
  ['nowhere without one', '', false, []],
  ['nowhere when the user is typing elsewhere by then', adding, true, []],
])(
  'after the last box of the last row Enter leads %s',
  async (...[, script, isElsewhere, expected, codes = ['7010']]) => {
    const fields = [rowsGroup('lines'), field('lines.code'), field('lines.amount')]
    await forms.open(fields, { eventexpressionstring: script }, { lines: codes.map((code) => ({ code })) })
    const focused: string[] = []
    const forget = ['lines.0.code', 'lines.1.code'].map((id) => onFocusAsked(id, () => focused.push(id)))
    const form = screenForm()
    const last = codes.length - 1
    const place = groupHost(form, forms.fieldAt('lines')).placeOf(rowsOf(form.data.lines)[last], last)
    void commitField(place, forms.fieldAt('lines.amount'), '12')
    place.next!(forms.fieldAt('lines.amount'))
    const stopTyping = isElsewhere && startTyping(() => {})
    await settled()
    if (stopTyping) stopTyping()
    for (const each of forget) each()
    expect(focused).toEqual(expected)
  },
)

test.each([
  [true, 0],
  [false, 1],
])(
  'after the last box of a form Enter leads to its lists (there: %s), else to the button that saves',
  async (isThere, saves) => {
    const toRow = jest.spyOn(focus, 'focusNextRow').mockReturnValue(isThere)
    const toButton = jest.spyOn(focus, 'focusNext').mockReturnValue(true)
    await forms.open([field('a'), field('b')], {})
    const place = withNext(formPlace(screenForm()), [forms.fieldAt('a'), forms.fieldAt('b')])
    place.next!(forms.fieldAt('b'))
    expect([toRow.mock.calls.length, toButton.mock.calls.length]).toEqual([1, saves])
    toRow.mockRestore()
    toButton.mockRestore()
  },
)

test('the next code is held back until the script of a count has ended, and not until a photo has been sent', async () => {
  const hold = jest.spyOn(typeAhead, 'holdTyping')
  const script = "[qty].change(){ [last] = [qty]; [qty] = ''; focusmobile('code') }"
  await forms.open(
    ['code', 'qty', 'last'].map((name) => field(name)),
    { eventexpressionstring: script },
  )
  const form = screenForm()
  void transfersOf(form).add({ name: 'a.jpg', at: () => 'photo' }, () => new Promise(() => {}))
  const place = withNext(formPlace(form), [forms.fieldAt('qty')])
  void commitField(place, forms.fieldAt('qty'), '3')
  place.next!(forms.fieldAt('qty'))
  await hold.mock.calls[0][0]()
  expect(form.data.last).toBe('3')
  hold.mockRestore()
})

test('Enter behind a number that has not changed holds nothing back: what follows is typed there', async () => {
  const hold = jest.spyOn(typeAhead, 'holdTyping')
  await forms.open([field('code'), field('qty')], {
    eventexpressionstring: "[qty].change(){ [qty] = ''; focusmobile('code') }",
  })
  expect(withNext(formPlace(screenForm()), [forms.fieldAt('qty')]).next!(forms.fieldAt('qty'))).toBe(false)
  expect(hold).not.toHaveBeenCalled()
  hold.mockRestore()
})

test.each([
  ['hidden', field('code', { isshow: '0' })],
  ['hidden by a script', field('code'), '[code].hide()'],
  ['chosen from a list', lookup('code')],
])('nor does a script that asks for what is %s: one count is typed after the other', async (_, code, hide = '') => {
  const hold = jest.spyOn(typeAhead, 'holdTyping')
  await forms.open([code, field('qty')], {
    loadexpressionstring: hide,
    eventexpressionstring: "[qty].change(){ [qty] = ''; focusmobile('code') }",
  })
  const place = withNext(formPlace(screenForm()), [forms.fieldAt('qty')])
  void commitField(place, forms.fieldAt('qty'), '3')
  expect(place.next!(forms.fieldAt('qty'))).toBe(false)
  expect(hold).not.toHaveBeenCalled()
  hold.mockRestore()
})

test('a row stays the one that is drawn, with its focus, when a script gives it an id or takes away one above', async () => {
  await forms.open(
    [rowsGroup('lines'), ...['code', 'id'].map((name) => field(`lines.${name}`)), field('first')],
    {
      eventexpressionstring: `[lines.code].change(){ [lines.id] = 'of ' + [lines.code] }
        [first].change(){
          var left = [].concat(getRowsIndexValue('lines', 1), { code: 'new' }, getRowsIndexValue('lines', 2))
          detailRowsRemove('lines')
          fillGroupByData(left, 'lines', '', '', 'empty')
        }`,
    },
    { lines: ['a', 'b', 'c'].map((code) => ({ code })) },
  )
  const form = screenForm()
  const host = groupHost(form, forms.fieldAt('lines'))
  const drawn = () => itemsOf([{ rows: rowsOf(form.data.lines) }], host).map(({ id }) => id)
  const [, second, third] = drawn()
  await commitField(host.placeOf(rowsOf(form.data.lines)[1], 1), forms.fieldAt('lines.code'), '101')
  await settled()
  expect(rowsOf(form.data.lines)[1].id).toBe('of 101')
  expect(drawn()[1]).toBe(second)
  await forms.change('first', '1')
  const now = drawn()
  expect([now[0], now[2]]).toEqual([second, third])
  expect(new Set(now).size).toBe(3)
  // What is half typed there stays when a script works the row out anew, and does not pass to another in its place.
  const [above, row, below] = rowsOf(form.data.lines)
  const before = itemsOf([{ rows: [above, row, below] }], host)
  row.code = 'e'
  const inItsPlace = (code: string) => itemsOf([{ rows: [above, { code, price: '5' }, below] }], host, before)[1].id
  expect(['e', 'd'].map((code) => inItsPlace(code) === before[1].id)).toEqual([true, false])
})
