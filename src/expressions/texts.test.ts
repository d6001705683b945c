import { globValue } from '@/core/globValue'
import type { Dict, ScreenConfig } from '@/core/types'
import { readPath } from '@/core/values'
import { success } from '@/session/testServer'
import { addScriptNames, runHandler, waits } from '.'
import { refAt, scriptForms } from './testForm'

// Expression texts as companies write them, with what they do to the form.

let forms: Awaited<ReturnType<typeof scriptForms>>
beforeAll(async () => {
  // The forms bring it.
  addScriptNames({ showKpi: waits(async () => 'done') })
  forms = await scriptForms()
  Object.assign(forms.server.answers, {
    getBalance: ({ parameters }: Dict) => success({ balance: Number(parameters.id) * 100 }),
    getConfigValueMobile: success({ config_value: 'Yes' }),
  })
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

interface Text {
  functions?: string
  load?: string
  events?: string
  data?: Dict
  /** Handlers that are run one after another, by their path. */
  run?: (string | [path: string, rowIndex: number])[]
  after: { data?: Dict; state?: Dict; messages?: [title: unknown, text: unknown][] }
}

const config: ScreenConfig = {
  title: 'Захиалга',
  groupNames: [{ paramrealpath: 'Main' }, { paramrealpath: 'Items', recordtype: 'rows' }],
}
const items = () => ({ 0: { id: '1', qty: 2, price: 1000 }, 1: { id: '2', qty: 3, price: '500' } })

const check = async ({ functions, load, events, data = {}, run = [], after }: Text) => {
  await forms.open(
    { ...config, varfncexpression: functions, loadexpressionstring: load, eventexpressionstring: events },
    data,
  )
  for (const handler of run) {
    const [path, index] = [handler].flat() as [string, number?]
    const ref = index === undefined ? undefined : refAt(path.split('.')[0], index)
    await runHandler(globValue.mainConfig!, readPath(globValue.expression, `${path}function`), ref)
  }
  const messages = forms.shown.mock.calls.map(([{ messageTitle, message }]) => [messageTitle, message])
  expect(messages).toEqual(after.messages ?? [])
  expect(globValue.data).toMatchObject(after.data ?? {})
  expect(globValue.expression).toMatchObject(after.state ?? {})
}

test.each<[load: string, data: Dict, after: Text['after']]>([
  ['[Amount] = 5', {}, { data: { amount: 5 } }],
  ["[header.note] = 'x'", {}, { data: { header: { note: 'x' } } }],
  ['if([rows.qty] > 1){[a]=1} else {[a]=2}', {}, { data: { a: 2 } }],
  ['[a, g.b].hide();[c].required()', {}, { state: { ahideShow: 'hide', g: { bhideShow: 'hide' }, cisrequired: '1' } }],
  ["if([status]=='DONE')[a].hide();", { status: 'DONE' }, { state: { ahideShow: 'hide' } }],
  ['if([a] &gt;= 1 &amp;&amp; [b] &lt; 5){ [c] = &quot;тийм&quot; }', { a: 1, b: 2 }, { data: { c: 'тийм' } }],
  ['[total]=sum([items.qty]); [mean]=avg([items.qty])', { items: items() }, { data: { total: 5, mean: 2.5 } }],
  ["[day]=new date('2024-03-05T00:00:00Z').toisostring()", {}, { data: { day: '2024-03-05T00:00:00.000Z' } }],
  ["var date = new date('2024-03-05'); [year] = date.getfullyear()", {}, { data: { year: 2024 } }],
  ['[vat] = parseint([amount]) * 10 / 100', { amount: '150000 ₮' }, { data: { vat: 15_000 } }],
  ['[a] = [b]\n[c].show()\n[d] = 1', { b: 7 }, { data: { a: 7, d: 1 }, state: { chideShow: 'show' } }],
  [
    'if ([a] == 1)\n  [b].hide()\nelse\n  [b].show()\n[c] = 2',
    { a: 1 },
    { data: { c: 2 }, state: { bhideShow: 'hide' } },
  ],
  ['[y]=Double(4);\nfunction double(n){ return n*2 }', {}, { data: { y: 8 } }],
  ['[y]=f();function f(){ [x]=1 }', {}, { data: { y: '', x: 1 } }],
  [
    'function less(a, b){ return a - b } function Sum(n){ this.n = n } Sum.prototype.twice = function(){ return this.n * 2 };' +
      ' function count(){ return arguments.length } [a] = [3, 1, 2].sort(less).join(); [b] = new Sum(4).twice(); [c] = count(1, 2)',
    {},
    { data: { a: '1,2,3', b: 8, c: 2 } },
  ],
  [
    "function price(id){ return runprocessvalue('getBalance', id + '@id', 'balance') } [a] = [1, 2].map(price).join();" +
      ' [b] = [1, 2, 3].filter(isDear).length; function isDear(id){ return price(id) > 100 }',
    {},
    { data: { a: '100,200', b: 2 } },
  ],
  [
    'function total(){ return sum([items.qty]) }\nvar total = total(); [total] = total; [again] = total()',
    { items: items() },
    { data: { total: 5, again: 5 } },
  ],
  [
    "[a] = 'message(x)'; // don't [b] = 1\n/* it's\n[c] = 1 */ [d] = \"[code] null close(this)\"; [e] = 'http://x.mn' // y",
    {},
    { data: { a: 'message(x)', d: '[code] null close(this)', e: 'http://x.mn' } },
  ],
  [
    'if([a] > 5) message(Анхаар, Дүн [a] их байна!)\nelse message("Сайн", байна)',
    { a: 3 },
    { messages: [['"Сайн"', ' байна']] },
  ],
  ['hideTab(1)', {}, { state: { itemshideShow: 'hide' } }],
  [
    "var b = runprocessvalue('getBalance', 'customerId@id', 'balance');\nif(b == ''){ [a] = 0 } else { [a] = b; [a].disable() }",
    { customerid: 5 },
    { data: { a: 500 }, state: { adisable: 'disable' } },
  ],
  ["runprocessvalue('getBalance', '3@id', 'balance').then(function(b){ [a] = b })", {}, { data: { a: 300 } }],
  ["[a] = getConfigValue('x') == 'yes' ? 1 : 2", {}, { data: { a: 1 } }],
  // as the texts are once they have been converted
  [
    'globValue.data.a = config.title; expression.ahideShow="hide"; globValue.data.n = ExpressionFuntions.t2number("1,200.5")',
    {},
    { data: { a: 'Захиалга', n: 1200.5 }, state: { ahideShow: 'hide' } },
  ],
  [
    'expression.f=async (a)=>{ globValue.data.x = a * 2 ;return \'\';};await expression.f(4);globValue.data.t = sum("items.qty",globValue);',
    { items: items() },
    { data: { x: 8, t: 5 } },
  ],
])('%s', (load, data, after) => check({ load, data, after }))

test.each<[name: string, text: Text]>([
  [
    'events in many spellings',
    {
      events: `[a].keyup(){ [n] += 'a' };
        [B].DblClick()
        {
          [n] += 'b'
        }
        [c].delete() /* устгах */ { [n] += 'c' } [d, e].change(){ [n] += 'd' }
        if([x]==1){ [f].click(){ expression.a.run(); [n] += 'f' } }`,
      data: { x: 1, n: '' },
      run: ['a', 'b', 'c', 'd', 'e', 'f'],
      after: { data: { n: 'abcddaf' } },
    },
  ],
  [
    'a row decides about its own cells',
    {
      events: `[items.isselected].change(){
        if([items.isselected] == '1'){ [items.qty].enable(); [items.qty] = 1 } else { [items.qty].disable(); [items.qty] = 0 }
        [count] = 0;
        for(var i in [items]) { if([items][i].isselected == '1') [count]++ }
      }`,
      data: { items: { 0: { isselected: '1' }, 1: { isselected: '0' } } },
      run: [
        ['items.isselected', 0],
        ['items.isselected', 1],
      ],
      after: {
        data: { count: 1, items: { 0: { qty: 1 }, 1: { qty: 0 } } },
        state: { items: { 0: { qtydisable: 'enable' }, 1: { qtydisable: 'disable' } } },
      },
    },
  ],
  [
    'dates that do not fit',
    {
      events: `[enddate].change(){
        if(new Date([enddate]) < new Date([startdate])){ message(Анхаар, Огноо буруу); [enddate] = ''; return }
        [days] = (new Date([enddate]) - new Date([startdate])) / (1000*60*60*24) + 1;
      }
      [startdate].change(){ [startdate] = dateModify([startdate], '+10 days'); expression.enddate.run() }`,
      data: { startdate: '2024-05-01', enddate: '2024-05-05' },
      run: ['enddate', 'startdate'],
      after: { data: { days: 5, startdate: '2024-05-11', enddate: '' }, messages: [['Анхаар', ' Огноо буруу']] },
    },
  ],
  [
    'a load text that returns leaves the events to work',
    {
      load: 'if([a]==1) return; [b]=2',
      events: '[c].change(){ [d] = 1 }',
      data: { a: 1 },
      run: ['c'],
      after: { data: { a: 1, d: 1 } },
    },
  ],
  [
    'handlers share variables, also one without a value',
    {
      functions: 'var chosen;',
      events:
        'var last = 0; [a].click(){ if(chosen == null){ chosen = 1 } else { chosen++ } last = [x] } [b].click(){ [n] = chosen + last }',
      data: { x: 5 },
      run: ['a', 'a', 'b'],
      after: { data: { n: 7 } },
    },
  ],
  [
    'a place that nobody knows',
    {
      load: "[place] = getUserLocationRealTime(); showKpi(1); if([place] != ''){ [address] = getlocationname([place]) } [a] = 1",
      after: { data: { place: '', a: 1 }, messages: [['warning', 'turnOnLocation']] },
    },
  ],
  [
    'a discount by customer over all rows',
    {
      functions: `
        var discountRate = 0, vatRate = 10;
        function toNumber(val){
          if(val == null || val == ''){ return 0; }
          return parseFloat(String(val).replace(/,/g, ''));
        }
        function calcRow(){
          var qty = toNumber([items.qty]), price = toNumber([items.price]);
          var sub = qty * price;
          [items.discount] = sub * discountRate / 100;
          [items.amount] = sub - [items.discount];
        }
        function calcTotal(){
          [subTotal] = sum([items.amount]);
          [vat] = [subTotal] * vatRate / 100;
          [grandTotal] = [subTotal] + [vat];
          if([grandTotal] > 3500){
            [approver].required();
            [approver].show();
          }else{
            [approver].nonrequired();
            [approver].hide();
          }
        }`,
      load: `
        repeatFunction('items', 'calcRow');
        calcTotal();
        if([orderDate] == null){
          [orderDate] = dateModify('2024-02-28', '+2 day');
        }
        [subTotal, vat, grandTotal].disable();`,
      events: `
        [customerId].change(){
          var type = getLookupFieldValue('customerId', 'typecode');
          switch(type){
            case 'VIP':
              discountRate = 20;
              break;
            case 'REG':
              discountRate = 5;
              break;
            default:
              discountRate = 0;
          }
          repeatFunction('items', 'calcRow');
          calcTotal();
        }
        [items.qty, items.price].change(){
          calcRow();
          calcTotal();
        }`,
      data: { customerid: '7', customeridcombo: { id: '7', rowdata: { typecode: 'VIP' } }, items: items() },
      run: ['customerid', ['items.qty', 1]],
      after: {
        data: { items: { 0: { amount: 1600 }, 1: { amount: 1200 } }, grandtotal: 3080, orderdate: '2024-03-01' },
        state: { approverisrequired: '0', approverhideShow: 'hide', vatdisable: 'disable' },
      },
    },
  ],
])('%s', (_, text) => check(text))
