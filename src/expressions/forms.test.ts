import { LoaderModal } from '@/core/dialogs'
import { formValues } from '@/core/formValues'
import { globValue } from '@/core/globValue'
import { translateWith } from '@/core/language'
import type { ScreenConfig } from '@/core/types'
import { identityOf } from '@/core/values'
import { success, until } from '@/session/testServer'
import { rerunLoad, runAfterSave, runBeforeSave, runHandler, turnFor } from '.'
import { refAt, scriptForms } from './testForm'

let forms: Awaited<ReturnType<typeof scriptForms>>
beforeAll(async () => {
  forms = await scriptForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

const later = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))
const message = () => forms.shown.mock.calls.map(([{ messageTitle, message }]) => [messageTitle, message])
const failure = 'scriptBroken'

/** An order as companies write it: declarations, a load text, handlers of fields and rows. */
const order: ScreenConfig = {
  title: 'Захиалга',
  comboFields: [
    { paramrealpath: 'customerid', displayfield: 'NAME' },
    { paramrealpath: 'items.productid', displayfield: 'NAME' },
  ],
  attrLink: [{ paramrealpath: 'discount' }, { paramrealpath: 'items.qty' }],
  groupNames: [{ paramrealpath: 'items', recordtype: 'rows' }],
  varfncexpression: `
    var vat = 0.1;
    function total() {
      [subtotal] = sum([items.amount]);   // isn't saved
      [vatamount] = round([subtotal] * vat);
      if ([discount].val() != NULL &amp;&amp; [discount] &gt; 0) { [total] = [subtotal] + [vatamount] - [discount]; }
      else { [total] = [subtotal] + [vatamount] }
    }
    function amountOfRow() {
      [items.amount] = t2number('' + [items.qty]) * t2number('' + [items.price]);
    }
    async function priceOf(id) {
      var price = await runprocessvalue('getPrice', id + '@id', 'price');
      return price == '' ? 0 : price;
    }`,
  loadexpressionstring: `
    /* what every order starts with */
    [orderdate] = datemodify('sysdate', '+1 day');
    repeatFunction('items', 'amountOfRow');
    total();
    [note].control('font-size:12px;color:red;');
    if([status]=='DONE') { [items, discount].disable(); hideButton('save') }
    switch ([kind]) { case 'retail': [taxnumber].hide(); break; default: [taxnumber].required() }`,
  eventexpressionstring: `
    [Discount].change() { total() }
    [items.qty, items.price].change() { amountOfRow(); total(); }
    [items.productid].change() {
      [items.price] = priceOf([items.productid]);
      amountOfRow()
      total()
    }
    [items].remove() { [removed] = [items.productid]; total() }
    [customerid].change() {
      var days = getLookupFieldValue('customerid', 'code');
      message(Анхаар, Хөнгөлөлт [code] өөрчлөгдлөө);
      for (var i = 0; i < 3; i++) { [tries] = i }
      [discount].trigger('change')
    }`,
  saveexpressionstring: `
    if ([total] == 0) return false
    startAfterSave
    // the number that the server gave
    [number] = responseData.result.number;
    endAfterSave`,
}
const items = () => ({ 0: { productid: '1', qty: '2', price: '1,000' }, 1: { productid: '2', qty: 1, price: 500 } })
const handler = (path: string) => path.split('.').reduce((state: any, name) => state[name], globValue.expression)

describe('an order', () => {
  beforeEach(() => forms.open({ ...order }, { items: items(), status: 'DONE', kind: 'retail', discount: null }))

  test('opens', () => {
    expect(message()).toEqual([])
    const { items: rows, ...data } = globValue.data
    expect(data).toMatchObject({ subtotal: 2500, vatamount: 250, total: 2750 })
    expect(data.orderdate).toMatch(/^\d{4}-\d\d-\d\d$/)
    expect([rows[0].amount, rows[1].amount]).toEqual([2000, 500])
    expect(globValue.expression).toMatchObject({
      notestyle: { css: 'fontSize:"12px",color:red,' },
      itemsdisable: 'disable',
      discountdisable: 'disable',
      saveBtnHide: true,
      taxnumberhideShow: 'hide',
    })
  })

  test('a change in a row works on that row, every time', async () => {
    for (const index of [1, 0]) {
      globValue.data.items[index].qty = 10
      await runHandler(globValue.mainConfig!, handler('items.qtyfunction'), refAt('items', index))
    }
    expect([globValue.data.items[0].amount, globValue.data.items[1].amount]).toEqual([10_000, 5000])
    expect(globValue.data.total).toBe(16_500)
    expect(globValue.selectDataViewItemValue).toBe(globValue.data.items[0])
  })

  test('an answer reaches its row although the form was published and rows have moved', async () => {
    forms.server.answers.getPrice = () => success({ price: 70 })
    const end = runHandler(globValue.mainConfig!, handler('items.productidfunction'), refAt('items', 1))
    await later(1)
    const { 0: removed, 1: row } = globValue.data.items
    globValue.data = { ...globValue.data, items: [row], typed: 'meanwhile' }
    expect((await end).ended).toBe('finished')
    expect(removed.price).toBe('1,000')
    expect(globValue.data).toMatchObject({ typed: 'meanwhile', items: [{ price: 70, amount: 70 }], total: 77 })
    expect(forms.server.sent[0]).toMatchObject({ command: 'getPrice', parameters: { id: '2' } })
  })

  test('lookups, messages and further changes', async () => {
    globValue.data.customerid = '4'
    expect(await runHandler(globValue.mainConfig!, handler('customeridfunction'))).toEqual({ ended: 'finished' })
    expect(globValue.data).toMatchObject({ tries: 2, customeridcombo: { name: 'Name 4' } })
    expect(message()).toEqual([['Анхаар', ' Хөнгөлөлт [code] өөрчлөгдлөө']])
    await later(5)
    expect(forms.formHost.changeField).toHaveBeenCalledWith(
      { paramrealpath: 'discount' },
      undefined,
      globValue.mainConfig,
    )
  })

  test('is saved unless its script says no, and learns what the server answered', async () => {
    expect(await runBeforeSave(globValue.mainConfig!)).toBe(true)
    globValue.data.total = 0
    expect(await runBeforeSave(globValue.mainConfig!)).toBe(false)
    const saveexpressionstring =
      'check(); function check(){ if ([total] < 5) { globValue.expressionReturnVal = false } }'
    const config = { ...globValue.mainConfig!, saveexpressionstring }
    expect(await runBeforeSave(config)).toBe(false)
    globValue.data.total = 5
    expect(await runBeforeSave(config)).toBe(true)
    await runAfterSave(globValue.mainConfig!, { response: { status: 'success', result: { number: 'A-7' } } })
    expect(globValue.data.number).toBe('A-7')
    expect(message()).toEqual([])
  })

  test('loads again for a row in the editor', async () => {
    const config = {
      ...order,
      loadexpressionstring: '[items.amount] = [items.qty] * 3; [count] = getDetailRowCount("items")',
    }
    await forms.open(config, { items: items() })
    const record = { qty: 5 }
    await rerunLoad(config, { group: 'items', row: identityOf(record), draft: { record } })
    expect(record).toEqual({ qty: 5, amount: 15 })
    expect(globValue.data).toMatchObject({ count: 2, items: { 0: { qty: '2' }, 1: { qty: 1 } } })
  })

  test('loads once more for rows that come while it loads again', async () => {
    const config = { loadexpressionstring: "[total] = sum([items.qty]); runprocessvalue('WAIT', 'total@total', 'id')" }
    forms.server.answers.WAIT = success()
    await forms.open(config, { items: { 0: { qty: 1 } } })
    let answer = () => {}
    const answered = new Promise<void>((done) => {
      answer = done
    })
    forms.server.answers.WAIT = () => answered.then(() => success())
    await turnFor(formValues(config)).do(async () => {
      const loading = rerunLoad(config)
      await until(() => forms.server.commands().length === 2)
      globValue.data.items[1] = { qty: 2 }
      await rerunLoad(config)
      answer()
      await loading
    })
    expect(globValue.data.total).toBe(3)
  })
})

test('only an assigned lookup field is looked up, in its own row', async () => {
  const config: ScreenConfig = {
    comboFields: [{ paramrealpath: 'customer' }, { paramrealpath: 'items.productid' }],
    varfncexpression: "if ([items.productid] == '') [customername] = [customer]; else [customer] = '8';",
    eventexpressionstring: '[items.qty].change(){ [items.productid] = 3 }',
  }
  await forms.open(config, { items: { 0: { qty: 1 }, 1: { qty: 2 } } })
  expect(forms.formHost.resolveLookup).toHaveBeenCalledTimes(1)
  expect(globValue.data).toEqual({
    customer: '8',
    customercombo: { id: '8', name: 'Name 8', rowdata: { id: '8', code: 'C8' } },
    items: { 0: { qty: 1 }, 1: { qty: 2 } },
  })
  await runHandler(config, handler('items.qtyfunction'), refAt('items', 1))
  expect(globValue.data.items).toMatchObject({ 0: { qty: 1 }, 1: { productid: 3, productidcombo: { id: 3 } } })
  expect(globValue.data.items[0]).toEqual({ qty: 1 })
})

test('a lookup field never shows the row of another value', async () => {
  const config = {
    comboFields: [{ paramrealpath: 'customer', defaultvalue: 'sessionuserid' }],
    loadexpressionstring: "[customer] = '404'; [name] = [customercombo]",
  }
  const customercombo = { id: '8', name: 'Name 8' }
  forms.formHost.resolveLookup.mockImplementationOnce(async () => {})
  await forms.open(config, { customer: '8', customercombo })
  expect(globValue.data).toEqual({ customer: '404', customercombo: '', name: '' })
  await forms.open({ ...config, loadexpressionstring: "[customer] = ''" }, { customer: '8', customercombo })
  expect(forms.formHost.resolveLookup.mock.lastCall![0]).toMatchObject({ defaultvalue: undefined })
})

describe('a text that is wrong says so', () => {
  test.each<[string, Partial<ScreenConfig>, string, string | undefined, string, boolean]>([
    [
      'does not parse',
      { loadexpressionstring: 'if (' },
      'failed',
      failure,
      'Without Event: Unexpected token (1:4)',
      true,
    ],
    ['fails in a load text', { varfncexpression: 'nope()' }, 'failed', failure, 'nope is not defined', true],
    ['fails in the event text', { eventexpressionstring: 'nope()' }, 'finished', failure, 'nope is not defined', false],
    [
      'breaks a rule',
      { loadexpressionstring: 'message(x)' },
      'finished',
      undefined,
      'message(x): a title and a text are expected',
      false,
    ],
  ])('%s', async (_, texts, ended, title, text, leaves) => {
    forms.history.push({ mainConfig: {}, data: { below: 1 } })
    const config = texts as ScreenConfig
    expect((await forms.open(config, { a: 1 })).ended).toBe(ended)
    expect(message()).toEqual([[title, translateWith('scriptFailed', text)]])
    expect(forms.navigator.back).toHaveBeenCalledTimes(leaves ? 1 : 0)
    expect(!!config.backExpression).toBe(leaves)
    expect(globValue.data).toEqual(leaves ? { below: 1 } : { a: 1 })
  })

  test('also where it throws what has no text', async () => {
    expect((await forms.open({ varfncexpression: 'throw Object.create(null)' }, {})).ended).toBe('failed')
    expect(message()).toEqual([[failure, '[object Object]']])
  })

  test('what the texts before it have set off goes on', async () => {
    const config: ScreenConfig = {
      attrLink: [{ paramrealpath: 'a' }],
      varfncexpression: "[a].trigger('change'); setTimeout(function(){ [a].trigger('change') }, 10)",
      loadexpressionstring: 'message(x)',
    }
    await forms.open(config, {})
    await until(() => forms.formHost.changeField.mock.calls.length === 2)
  })

  test('a handler that fails leaves the form open; a save that fails does not go on', async () => {
    const config = { eventexpressionstring: '[a].change(){ [b] = 1; nope() }', saveexpressionstring: 'nope()' }
    await forms.open(config, {})
    expect(await runHandler(config, handler('afunction'))).toEqual({ ended: 'failed' })
    expect(await runBeforeSave(config)).toBe(false)
    expect(forms.navigator.back).not.toHaveBeenCalled()
    expect(message()).toHaveLength(2)
  })
})

describe('leaving', () => {
  test('close(this) ends the whole run, also out of a function', async () => {
    forms.history.push({ mainConfig: {}, data: {} })
    const config = {
      loadexpressionstring: "if([id]=='') leave(); [a] = 1;\nfunction leave(){ close(this); [b] = 1 }",
      eventexpressionstring: '[c] = 1',
    }
    const data = { id: '' }
    expect((await forms.open(config, data)).ended).toBe('closed')
    expect(data).toEqual({ id: '' })
    expect((config as ScreenConfig).backExpression).toBe(true)
  })

  test('a user who stays keeps a whole form', async () => {
    forms.navigator.back.mockImplementationOnce(() => {})
    const config = { loadexpressionstring: 'close(this); [a] = 1', eventexpressionstring: '[a].change(){}' }
    const { ended, expression } = await forms.open(config, {})
    expect([ended, typeof expression.afunction, globValue.data]).toEqual(['finished', 'function', {}])
  })

  test('a handler that outlives its screen writes into its own form', async () => {
    forms.server.answers.slow = () => success({ price: 5 })
    const config = {
      eventexpressionstring:
        "[a].change(){ [price] = runprocessvalue('slow', '1@id', 'price'); message('price', [price]) }",
    }
    await forms.open(config, { a: 1 })
    const end = runHandler(config, handler('afunction'))
    await later(1)
    forms.navigator.open({})
    expect((await end).ended).toBe('closed')
    expect(globValue.data).toEqual({})
    // Over the next screen nobody would know what it is about.
    expect(message()).toEqual([])
    forms.navigator.back()
    expect(globValue.data).toEqual({ a: 1, price: 5 })
  })
})

test('the loader appears for slow handlers, and goes with them', async () => {
  const [show, hide] = [jest.spyOn(LoaderModal, 'show'), jest.spyOn(LoaderModal, 'hide')]
  const config = { eventexpressionstring: "[a].click(){ [b] = runprocessvalue('slow', 'wait@wait', 'price') }" }
  forms.server.answers.slow = async ({ parameters }) => {
    await later(Number(parameters.wait))
    return success({ price: 5 })
  }
  await forms.open(config, { wait: 1150 })
  const click = () => turnFor(formValues(config)).do(() => runHandler(config, handler('afunction')))
  await click()
  expect([show.mock.calls.length, hide.mock.calls.length]).toEqual([1, 1])
  globValue.data.wait = 1
  await click()
  expect(show).toHaveBeenCalledTimes(1)
})

test('variables and functions that texts share', async () => {
  const config = {
    varfncexpression: 'var rate = 2, kept; function twice(n){ return n * rate }',
    loadexpressionstring: 'function other(){ return 1 } kept = twice(2); sum = 7;',
    eventexpressionstring:
      '[a].click(){ [x] = twice(kept) + other(); [y] = sum; [z] = sum([rows.qty]) } saveadd.click(){ [saved] = 1 } [b].click(){ saveButtonExpression() }',
  }
  await forms.open(config, { rows: [{ qty: 3 }] })
  await runHandler(config, handler('afunction'))
  await runHandler(config, handler('bfunction'))
  expect(globValue.data).toMatchObject({ x: 9, y: 7, z: 3, saved: 1 })
  await forms.open({ loadexpressionstring: '[t] = typeof sum; saveButtonExpression()' }, {})
  expect(globValue.data.t).toBe('function')
  expect(forms.formHost.save).toHaveBeenCalledTimes(1)
})

test('variables may be named like what every record has', async () => {
  const before = Object.getOwnPropertyNames(Object.prototype.toString)
  await forms.open({
    loadexpressionstring:
      'var toString = 1, constructor = 2; valueOf = 3; __proto__ = [x]; [y] = toString + constructor + valueOf',
  })
  expect(globValue.data).toEqual({ y: 6 })
  expect(Object.getOwnPropertyNames(Object.prototype.toString)).toEqual(before)
  expect(Object.constructor).toBe(Function)
})

test('what a script has asked of one form does not hold for the next', async () => {
  Object.assign(globValue, {
    relationDtlParamExpression: true,
    afterSaveNavigated: true,
    disableBackRefreshAfterSave: true,
  })
  globValue.ignoreRelationDtlPaths = [{}]
  await forms.open({})
  const { relationDtlParamExpression, ignoreRelationDtlPaths, afterSaveNavigated, disableBackRefreshAfterSave } =
    globValue
  expect([relationDtlParamExpression, ignoreRelationDtlPaths, afterSaveNavigated, disableBackRefreshAfterSave]).toEqual(
    [undefined, undefined, undefined, false],
  )
})

test('an answer that comes while the form opens can still call for changes afterwards', async () => {
  const config: ScreenConfig = {
    attrLink: [{ paramrealpath: 'a' }],
    varfncexpression: `
      function wait(time) { return new Promise(function(done){ setTimeout(done, time) }) }
      function yes() { wait(80); [a].trigger('change') }`,
    loadexpressionstring: "showConfirm('warning', '?', '?', 'yes'); wait(40)",
  }
  const opened = forms.open(config, {})
  await until(() => forms.asked.mock.calls.length)
  const answered = (forms.asked.mock.calls[0] as any[])[3]()
  await opened
  await answered
  expect(forms.formHost.changeField).toHaveBeenCalledTimes(1)
})

test('an answer to a question runs when it comes, and is shown', async () => {
  const config = {
    varfncexpression: 'function yes(){ [answer] = "yes"; return 1 }',
    eventexpressionstring:
      "[a].click(){ showConfirm('warning', 'Итгэлтэй байна уу?', 'Анхаар', 'yes', function(){ [answer] = 'no' }) }",
  }
  await forms.open(config, {})
  await runHandler(config, handler('afunction'))
  const [type, text, title, yes, no] = forms.asked.mock.calls[0] as any[]
  expect([type, text, title]).toEqual(['warning', 'Итгэлтэй байна уу?', 'Анхаар'])
  const before = globValue.data
  await yes()
  expect(globValue.data).toEqual({ answer: 'yes' })
  expect(globValue.data).not.toBe(before)
  await no()
  expect(globValue.data).toEqual({ answer: 'no' })
})

test('what a run brings late is not written over what the next change has found', async () => {
  const config = {
    varfncexpression: 'function wait(time){ return new Promise(function(done){ setTimeout(done, time) }) }',
    eventexpressionstring:
      '[customer].change(){ var chosen = [customer]; await wait(chosen); [price] = chosen; [total] = [price] * 2 }',
  }
  await forms.open(config, { customer: 60 })
  const change = () => turnFor(formValues(config)).do(() => runHandler(config, handler('customerfunction')))
  const first = change()
  await later(10)
  globValue.data.customer = 5
  await change()
  await first
  expect(globValue.data).toEqual({ customer: 5, price: 5, total: 10 })
})
