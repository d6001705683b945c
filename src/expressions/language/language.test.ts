import { convert, leadingFields, refilledFields, withoutEntities } from '.'

const converted = (text: string, declared: string[] = []) =>
  convert(withoutEntities(text), {
    prefix: 'globValue.data.',
    declared,
    waiting: ['runprocessvalue', 'getConfigValue'],
    ofColumns: ['sum', 'avg'],
  })

test.each([
  ['[Amount] = [Rows.Qty] * 2', 'globValue.data.amount = globValue.data.rows.qty * 2'],
  ['[Дүн]=1', 'globValue.data.дүн=1'],
  ['[a].SHOW(); [g.b].hide()', 'expression.ahideShow="show"; expression.g.bhideShow="hide"'],
  ['if(x)[a, g.b].disable();', 'if(x)expression.adisable=expression.g.bdisable="disable";'],
  ['[a].required();[a].nonrequired()', "expression.aisrequired='1';expression.aisrequired='0'"],
  ["[a].control('font-size:12px;')", String.raw`expression.astyle={css:"fontSize:\"12px\","}`],
  ["[a,b].label('color:red;')", 'expression.astyle=expression.bstyle={css:"color:red,"}'],
  ["[a].label('color:rgba(1,2,3,.5)')", String.raw`expression.astyle={css:"color:\"rgba(1,2,3,.5)\","}`],
  ["[a].control('color:'+[c])", "expression.astyle={css:cssConvertor('color:'+globValue.data.c)}"],
  ['[qty, price].change(){ f }', 'expression.qtyfunction=expression.pricefunction=async function(){ f };'],
  [
    '[rows].remove(){} [a].Click() {}',
    'expression.rowsremovefunction=async function(){}; expression.afunction=async function() {};',
  ],
  ["[a].trigger('change')", "changeTrigger('a')"],
  // Several statements of one line.
  ['[a, b].hide() [c] = 1', 'expression.ahideShow=expression.bhideShow="hide"; globValue.data.c = 1'],
  ['[a, b].hide()[c] = 1', 'expression.ahideShow=expression.bhideShow="hide";globValue.data.c = 1'],
  ["if (x) [a].trigger('change') else [b].show()", `if (x) changeTrigger('a'); else expression.bhideShow="show"`],
  [
    "[a].control('color:red;') close(this) [b] = 1",
    'expression.astyle={css:"color:red,"}; close(globValue); globValue.data.b = 1',
  ],
  ['hideProcessDialog() [b] = 1', 'hideProcessDialog(); globValue.data.b = 1'],
  ['saveadd.click(){}', 'saveButtonExpression = async function(){};'],
  ['sum([Rows.Qty]) + avg([rows.qty])', 'sum("rows.qty",globValue) + avg("rows.qty",globValue)'],
  ['message(Анхаар, "Дүн" [a] буруу!)', String.raw`message("Анхаар"," \"Дүн\" [a] буруу!")`],
  ['message(Анхаар, Дүн (₮) буруу); f()', 'message("Анхаар"," Дүн (₮) буруу"); f()'],
  ['message(Анхаар, Дүн буруу :( ); f()', 'message("Анхаар"," Дүн буруу :( "); f()'],
  ['if([a].val()==NULL) close(this)', 'if(globValue.data.a==null) close(globValue)'],
  ['[a] &gt; 1 &amp;&amp; [b] == &quot;x&quot;', 'globValue.data.a > 1 && globValue.data.b == "x"'],
])('%s', (text, script) => {
  expect(converted(text)).toBe(script)
})

test.each([
  ["'DONE [a] null (this)'", 'texts'],
  ['/[a]+\\(this\\)/.test(x)', 'patterns'],
  ['x // [a].hide() isn’t', 'comments'],
  ['list[i] + list[0] + f(x)[i] + "ab"[i] + a[b][c]', 'indexes'],
  ['const [a, b] = [1, 2], c = [x, y]; [1, 2].forEach(f)', 'lists'],
  ['x = { [key]: 1, a: [true], b: [null], [key + 1]: [this] }', 'names and values'],
  ['expression.rows.buttonfunction = function(){ globValue.data.x = config.attrLink }', 'scripts'],
])('%s stays: %s', (text) => {
  expect(converted(text)).toBe(text)
})

test('lines without semicolons stay apart', () => {
  expect(converted('[a] = b\n[c] = list\n[d].hide()')).toBe(
    'globValue.data.a = b\nglobValue.data.c = list\nexpression.dhideShow="hide"',
  )
})

test('functions go to the state, in front; their calls are waited for', () => {
  expect(converted('[y]=Calc(1);\nfunction calc(a){ [x]=a }')).toBe(
    "expression.calc=function(a){ globValue.data.x=a ;return '';};globValue.data.y=await expression.calc(1);\n",
  )
  expect(converted('async function f(){ return 1 } f()')).toBe(
    'expression.f=async function(){ return 1 }; await expression.f()',
  )
  expect(converted('x = other(1).name + await OTHER(2)', ['other'])).toBe(
    'x = (await expression.other(1)).name + await expression.other(2)',
  )
  expect(converted("a = b\nRunProcessValue('x').toString()")).toBe("a = b\n;(await runprocessvalue('x')).toString()")
})

test('a function inside of a handler can be called there and elsewhere', () => {
  expect(converted('[a].click(){ var n = 1; function inner(){ return n } inner() }')).toBe(
    'expression.inner=function(){ return n };expression.afunction=async function(){ var n = 1; function inner(){ return n } await inner() };',
  )
})

// Work that grows faster than the text would take minutes here.
test.each([
  ['one after another', Array.from({ length: 30_000 }, (_, index) => `function f${index}(){}`).join('\n')],
  ['within each other', 'function f(){'.repeat(5000) + '}'.repeat(5000)],
])('thousands of functions %s are converted at once', (_, text) => {
  expect(converted(text).length).toBeLessThan(40 * text.length)
})

test('a message without a text, or a quote that does not end, is an error', () => {
  expect(() => converted('message(Алдаа)')).toThrow('a title and a text are expected')
  expect(() => converted("[a] = 'x")).toThrow()
  expect(converted('[a].control(')).toBe('[a].control(')
})

test.each([
  ['emptied at once', "[a].change() { var code = [a]; [a] = ''; find(code) }", ['a']],
  [
    'asked for again in the end',
    "[d.Code].change() { if ([d.Code] == '') return; find() \n focusMobile('d.code') }",
    ['d.code'],
  ],
  ['emptied by what it calls', "function read() { find([a]); [a] = '' } [a, b].change() { read(); }", ['a']],
  ['emptied when it is wrong', "[a].change() { if (bad([a])) { [a] = ''; } if ([b]) [a] = ''; else [a] = '' }", []],
  ['emptied by another field', "[b].change() { [a] = ''; focusMobile('a') } [a].change() { find([a]) }", []],
  ['called without an end', '[a].change() { one() } function one() { two() } function two() { one() }', []],
])('a field into which one code after the other is read: %s', (_, text, fields) => {
  expect(refilledFields(text)).toEqual(fields)
})

test('a number after which the next code is scanned leads on to that', () => {
  const text = "[code].change() { focusMobile('code') } [amount].change() { [amount] = ''; focusMobile('code') }"
  expect(leadingFields(text)).toEqual([['amount', 'code']])
})
