import { commitField, onFocusAsked } from '@/controls/field'
import { startTyping } from '@/core/ui'
import { settled } from '@/session/testServer'
import { rowsOf } from '../rowGroup'
import { screenForm } from '../session'
import { field, rowsGroup, type TestForms, testForms } from '../testForms'
import { groupHost } from './rowHosts'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
beforeEach(() => forms.reset())
afterAll(() => forms.server.close())

const adding = "[lines.amount].change(){ addrowmobile('lines', ''); };"

test.each([
  ['to the row that a script adds for what was typed there', adding, false, ['lines.1.code']],
  ['nowhere without one', '', false, []],
  ['nowhere when the user is typing elsewhere by then', adding, true, []],
])('after the last box of the last row Enter leads %s', async (_, eventexpressionstring, isElsewhere, expected) => {
  const fields = [rowsGroup('lines'), field('lines.code'), field('lines.amount')]
  await forms.open(fields, { eventexpressionstring }, { lines: [{ code: '7010' }] })
  const focused: string[] = []
  const forget = ['lines.0.code', 'lines.1.code'].map((id) => onFocusAsked(id, () => focused.push(id)))
  const form = screenForm()
  const place = groupHost(form, forms.fieldAt('lines')).placeOf(rowsOf(form.data.lines)[0], 0)
  void commitField(place, forms.fieldAt('lines.amount'), '12')
  place.next!(forms.fieldAt('lines.amount'))
  const stopTyping = isElsewhere && startTyping(() => {})
  await settled()
  if (stopTyping) stopTyping()
  for (const each of forget) each()
  expect(focused).toEqual(expected)
})
