import { fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { commitField, onFocusAsked } from '@/controls/field'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { AppStore } from '@/core/store'
import * as typeAhead from '@/platform/typeAhead'
import { refusal, settled, success } from '@/session/testServer'
import { formPlace, saveForm, screenForm } from '.'
import { rowsOf } from './rowGroup'
import { field, lookup, rowsGroup, type TestForms, testForms } from './testForms'
import { withNext } from './views/nextField'
import { groupHost } from './views/rowHosts'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
  forms.shown.mockRestore()
})
afterAll(() => forms.server.close())
beforeEach(async () => {
  await forms.reset()
  await render(
    <Provider store={AppStore}>
      <CustomAlert />
      <LoaderModal />
    </Provider>,
  )
})

const open = (eventexpressionstring: string) => forms.open([field('scan'), field('found')], { eventexpressionstring })

test('what the script of one change has told stays until it was read, however soon the next has something to tell', async () => {
  await open(`[scan].change(){
    var code = [scan]; [scan] = '';
    if (runprocessvalue('FIND', '1@code', 'id') == '') { alert('wait', code); alert('unknown', code) }
  }`)
  forms.server.answers.FIND = refusal('none')
  await Promise.all(['7', '8', '9'].map((code) => forms.change('scan', code)))
  for (const code of ['7', '8', '9']) {
    expect(await screen.findByText(code)).toBeTruthy()
    expect([screen.queryByText('unknown'), screen.queryByText('wait')]).toEqual([expect.anything(), null])
    await fireEvent.press(screen.getByRole('button', { name: 'Хаах' }))
  }
})

test('a script that asks to wait and has its answer soon shows what came of it', async () => {
  await open(`[scan].change(){
    blockMessageStart('busy'); runprocessvalue('FIND', '1@code', 'id'); blockMessageStop(); alert('found', [scan])
  }`)
  forms.server.answers.FIND = success({ id: '1' })
  await forms.change('scan', '7')
  expect(await screen.findByText('found')).toBeTruthy()
})

test.each([
  ['is gone with the work, however soon that is done', 0, '', null],
  ['is gone when it has asked twice', 50, "blockMessageStart('busy')", null],
  ['takes no question away', 400, "showConfirm('', 'Take it?', '', 'yes')", expect.anything()],
])('what asks to wait %s', async (_, time, then, question) => {
  const pass = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))
  await open(`[scan].change(){
    blockMessageStart('busy'); runprocessvalue('FIND', '1@code', 'id'); ${then}; blockMessageStop()
  }`)
  forms.server.answers.FIND = () => pass(time).then(() => success({ id: '1' }))
  await forms.change('scan', '7')
  await pass(400)
  expect([screen.queryByText('busy'), screen.queryByText('Take it?')]).toEqual([null, question])
})

test.each([
  ['when it has ended', "showConfirm('', 'Take it?', '', function(){ [found] = '1' })"],
  ['and waits', "await new Promise(function(done){ showConfirm('', 'Take it?', '', done) }); [found] = '1'"],
])('a save waits for the answer to what a script asks %s, and the user can give it', async (_, ask) => {
  await open(`[scan].change(){ runprocessvalue('FIND', '1@code', 'id'); ${ask} }`)
  forms.server.answers.FIND = success({ id: '1' })
  void forms.change('scan', '7')
  const saving = saveForm(screenForm())
  expect(LoaderModal.isLoading()).toBe(true)
  await screen.findByText('Take it?')
  expect(LoaderModal.isLoading()).toBe(false)
  await fireEvent.press(screen.getByRole('button', { name: 'Тийм' }))
  await saving
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { scan: '7', found: '1' }])
})

test.each([
  ['Үгүй', 'store', { store: '1', item: 'a1', lines: [{ item: 'a1' }], stock: [{ id: 'a1', left: '3' }] }],
  ['Үгүй', 'region', { store: '1', item: 'a1', lines: [{ item: 'a1' }], stock: [{ id: 'a1', left: '3' }] }],
  ['Тийм', 'store', { store: '2', item: '', lines: [{ item: '' }], stock: [{ id: 'a2' }] }],
])('what depends on a value waits for the answer to what a script asks: %s, %s', async (answer, changed, expected) => {
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) => {
    const id = `a${criteria.store[0].operand}`
    return success(!criteria.id || criteria.id[0].operand === id ? { 0: { id, name: id } } : {})
  }
  const follows = ['item', 'lines.item', 'stock'].map((fieldpath) => ({
    fieldpath,
    parampath: 'store',
    parammetadatacode: 'store',
    lookupmetadataid: 'goods',
  }))
  await forms.open(
    [
      field('region'),
      field('store'),
      lookup('item'),
      rowsGroup('lines'),
      lookup('lines.item'),
      rowsGroup('stock', { lookupmetadataid: 'goods' }),
      field('stock.left'),
    ],
    {
      lookupparamconfig: { ...follows },
      varfncexpressionstring: "function back(){ [store] = '1' }",
      eventexpressionstring: `[store].change(){ showConfirm('', 'Another store?', '', '', 'back') }
        [region].change(){ [store] = [region]; showConfirm('', 'Another store?', '', '', 'back') }`,
    },
    { store: '1', item: 'a1', lines: [{ item: 'a1' }], stock: [{ id: 'a1', left: '3' }] },
  )
  const change = forms.change(changed, '2')
  await screen.findByText('Another store?')
  await settled()
  await fireEvent.press(screen.getByRole('button', { name: answer }))
  await change
  const { lines, stock, ...rest } = globValue.data
  expect({ ...rest, lines: rowsOf(lines), stock: rowsOf(stock) }).toMatchObject(expected)
})

test('a message about the last row of a list is read before the next one gets the keyboard', async () => {
  const eventexpressionstring = "[lines.amount].change(){ addrowmobile('lines', ''); alert('low', 'Nearly sold out') }"
  await forms.open([rowsGroup('lines'), field('lines.amount')], { eventexpressionstring }, { lines: [{ amount: '1' }] })
  const enter = jest.fn()
  const forget = onFocusAsked('lines.1.amount', enter)
  const place = groupHost(screenForm(), forms.fieldAt('lines')).placeOf(globValue.data.lines[0], 0)
  void commitField(place, forms.fieldAt('lines.amount'), '12')
  place.next!(forms.fieldAt('lines.amount'))
  await screen.findByText('Nearly sold out')
  await settled()
  expect(enter).not.toHaveBeenCalled()
  await fireEvent.press(screen.getByRole('button', { name: 'Хаах' }))
  await settled()
  expect(enter).toHaveBeenCalled()
  forget()
})

test('while a script asks whether a number is meant, nothing is held back any more: behind "no" it is put right', async () => {
  const hold = jest.spyOn(typeAhead, 'holdTyping')
  await open(`[scan].change(){
    await new Promise(function(done){ showConfirm('', 'So many?', '', done) }); [scan] = ''; focusmobile('found')
  }`)
  const place = withNext(formPlace(screenForm()), [forms.fieldAt('scan')])
  void commitField(place, forms.fieldAt('scan'), '300')
  place.next!(forms.fieldAt('scan'))
  const ended = jest.fn()
  void hold.mock.calls[0][0]().then(ended)
  await screen.findByText('So many?')
  await settled()
  const isHeld = !ended.mock.calls.length
  await fireEvent.press(screen.getByRole('button', { name: 'Үгүй' }))
  expect(isHeld).toBe(false)
  hold.mockRestore()
})
