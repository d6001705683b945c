import {
  calcDistance,
  checkDVCriteria,
  checkHtml,
  checkIndicatorWebUrl,
  checkTypeAndTranslate,
  clearOptions,
  generateLatLong,
  getCoordinate,
  getFunctioninString,
  getFunctionNameToExpression,
  getFunctionsToString,
  getNameMatch,
  getQueryStrings,
  getVariableinString,
  isBase64,
  isBlank,
  isEmpty,
  isObject,
  jsonParser,
  mergeJsonObjs,
  objectToArray,
  objectToArrayWithoutKey,
  readPath,
  replaceAll,
  setCharAt,
  withTags,
  writePath,
} from '.'

test.each<[unknown, boolean, boolean, boolean]>([
  // value, isEmpty, isBlank, isObject
  [undefined, true, true, false],
  [null, true, true, false],
  [false, true, true, false],
  [true, false, true, false],
  [0, true, false, false],
  [7, false, false, false],
  ['', true, true, false],
  ['0', false, false, false],
  [[], true, true, false],
  [[0], false, false, true],
  [{}, false, true, false],
  [{ length: 0 }, false, false, true],
  [() => 1, false, false, false],
  [{ a: undefined }, false, false, true],
])('the emptiness of %p', (value, empty, blank, record) => {
  expect([isEmpty(value), isBlank(value), isObject(value)]).toEqual([empty, blank, record])
})

describe('dotted paths', () => {
  test('reach into lists and numbered records, and give nothing for what is missing', () => {
    const record = { name: 'a', dtl: { 0: { qty: 0 }, 1: { qty: 5 } }, list: [{ id: 'x' }] }
    expect(
      ['dtl.1.qty', 'dtl[1].qty', 'dtl.0.qty', 'list.0.id', 'dtl.2.qty', 'name.first', '', undefined].map((path) =>
        readPath(record, path),
      ),
    ).toEqual([5, 5, 0, 'x', undefined, undefined, undefined, undefined])
  })

  test('write in place and make the records on the way, also where the server sent an empty list', () => {
    const record: any = { section: [], rows: [], address: '' }
    writePath(record, 'section.total', 5)
    writePath(record, 'rows.0', 'first')
    writePath(record, 'address.city.name', 'UB')
    expect(JSON.stringify(record)).toBe('{"section":{"total":5},"rows":["first"],"address":{"city":{"name":"UB"}}}')
  })

  test('names from a server never reach the prototype of records', () => {
    for (const path of ['__proto__.hit', 'constructor.prototype.hit', 'a.__proto__.hit']) writePath({ a: {} }, path, 1)
    mergeJsonObjs(
      { a: {} },
      JSON.parse('{"__proto__":{"hit":1},"a":{"__proto__":{"hit":1}},"constructor":{"prototype":{"hit":1}}}'),
    )
    getQueryStrings('__proto__=hit')
    expect(({} as any).hit).toBeUndefined()
    expect(readPath({}, 'constructor.name')).toBeUndefined()
    expect(readPath({}, '__proto__')).toBeUndefined()
  })
})

test('records become lists in key order, rows without what belongs to their group', () => {
  const group = { b: 1, 10: 'k', 1: 2, a: 3 }
  expect(objectToArray(group)).toEqual([2, 'k', 1, 3])
  expect(objectToArrayWithoutKey(group)).toEqual([2, 'k'])
  expect(objectToArray(null)).toBeNull()
})

test('a merge fills and overwrites, but nothing empty wipes a value and no plain value a record', () => {
  const target = { kept: 'a', changed: 'a', record: { x: 1, y: 1 }, plain: 1 }
  const merged = mergeJsonObjs(target, {
    kept: '',
    changed: 'b',
    record: { y: 2, z: 3 },
    plain: { now: 1 },
    fresh: [1],
  })
  expect(merged).toBe(target)
  expect(target).toEqual({ kept: 'a', changed: 'b', record: { x: 1, y: 2, z: 3 }, plain: { now: 1 }, fresh: [1] })
  expect(mergeJsonObjs(target, { record: 'text' }).record).toEqual({ x: 1, y: 2, z: 3 })
  expect(mergeJsonObjs({}, target)).toBe(target)
})

test('criteria that ask for nothing are left out before a request', () => {
  const condition = (operand: unknown, operator = '=') => ({ 0: { operator, operand } })
  const criteria = {
    name: condition('%%', 'LIKE'),
    none: condition('', 'IS NULL'),
    zero: condition(0),
    empty: {},
    absent: undefined,
    kept: [{ operator: '=', operand: '5' }],
  }
  expect(checkDVCriteria(criteria)).toBe(criteria)
  expect(Object.keys(criteria)).toEqual(['none', 'kept'])
})

test('links: criteria of a query text, and the indicator that a menu item opens', () => {
  expect(getQueryStrings('a=1&b=x%20y&a=2&c=50%&d')).toEqual({
    a: [{ operator: '=', operand: '2' }, '1'],
    b: { 0: { operator: '=', operand: 'x y' } },
    c: { 0: { operator: '=', operand: '50%' } },
    d: { 0: { operator: '=', operand: '' } },
  })
  expect(checkIndicatorWebUrl('mdform/indicatorprocess/12')).toEqual({
    actionmetatypeid: 'dataStandartProcess',
    actionmetadataid: '12',
    indicatorid: '12',
    config: { indicatorid: 'crud' },
    methodname: 'process',
  })
  for (const other of [
    '',
    undefined,
    'mdform/other/1',
    'https://host/mdform/indicatorlist/1',
    'mdform/constructor/1',
  ]) {
    expect(checkIndicatorWebUrl(other)).toEqual({})
  }
})

test('places are read in the spellings that servers use', () => {
  expect(['47.9, 106.9', '47.9|106.9', '47.9', '', 'a,b', ',106.9'].map(getCoordinate)).toEqual([
    { latitude: 47.9, longitude: 106.9 },
    { latitude: 47.9, longitude: 106.9 },
    ...Array(4).fill({ latitude: 0, longitude: 0 }),
  ])
  expect(generateLatLong('106.9, 47.9')).toEqual({ lat: '47.9', long: '106.9' })
  expect(calcDistance(47.9, 106.9, 47.9, 106.9)).toBe(0)
  expect(calcDistance(47, 106, 48, 106) / 1000).toBeCloseTo(111.19, 1)
})

test.each<[string, unknown]>([
  ["{a: 'x', b: 1,}", { a: 'x', b: 1 }],
  [
    '{"time": "10:30", url: \'http://x/y\', quote: "it\'s", say: \'a "b" c\'}',
    { time: '10:30', url: 'http://x/y', quote: "it's", say: 'a "b" c' },
  ],
  ['{a: 1, // one\n /* two, */ b: undefined, c: [1, 2, ], d: undefined };', { a: 1, c: [1, 2] }],
  ['{font: "Nunito\u00a0Bold", size : 1.5, w: -2}', { font: 'Nunito Bold', size: 1.5, w: -2 }],
])('hand-written configuration %p is read', (text, expected) => {
  expect(jsonParser(text)).toEqual(expected)
})

test('what is no configuration at all fails', () => {
  expect(() => jsonParser('{a: ')).toThrow()
})

// Work that grows faster than the text would take an hour here.
test.each([
  ['letters', 'a'],
  ['comments without an end', '/*'],
  ['quotes without an end', `"'\\`],
  ['calls without an end', 'expression.'],
  ['declarations without an end', 'var '],
])('a million %s are read at once', (_, sign) => {
  const text = sign.repeat(1_000_000 / sign.length)
  expect(() => jsonParser(text)).toThrow()
  expect(getFunctionsToString(text)).toBe('')
  expect(getFunctionNameToExpression(text)).toBeUndefined()
  expect(getVariableinString(text).strVal).toBe(text)
})

test('a script of many functions is read at once, and one of functions within functions fails', () => {
  const names = Array.from({ length: 10_000 }, (_, index) => `function f${index}(){ return ${index} }`)
  expect(getFunctionsToString(names.join(';'))).toBe(names.join(''))
  expect(() => getFunctionsToString('function a(){'.repeat(100_000))).toThrow('Too many')
})

test('markup is told from plain text', () => {
  const markup = ['a &lt;b', 'x<BR>y', '<p class="a">x</p>', '<!DOCTYPE html>', 'a\n<div>\n<b>x</b>']
  const plain = ['a < b > c', '<p>', '<p>\n</p>', '</p><p>', '<x>y</x>', '5 > 4', '', undefined, '<br']
  expect(markup.filter(checkHtml)).toEqual(markup)
  expect(plain.filter(checkHtml)).toEqual([])
})

test.each([
  ['&lt;p&gt;5 &lt; 6&lt;/p&gt;', '<p>5 &lt; 6</p>'],
  ['&lt;b class="a"&gt;x&lt;/b&gt;&lt;br/&gt;&lt;!-- y --&gt;', '<b class="a">x</b><br/><!-- y -->'],
  // Names of parameters; some are those of tags as well.
  [
    '&lt;departmentId&gt; and &lt;code&gt; of &lt;bat@company.mn&gt;',
    '&lt;departmentId> and &lt;code> of &lt;bat@company.mn>',
  ],
  ['a &lt;b', 'a &lt;b'],
])('of the escaped signs in %j only tags become such', (text, markup) => {
  expect(withTags(text)).toBe(markup)
})

test('searches and replacements are literal', () => {
  expect(replaceAll('a.b axb A.B', 'a.b', '$1')).toBe('$1 axb A.B')
  expect(replaceAll('PARSEINT(x) parseint(y)', 'parseint', 'parseInt', true)).toBe('parseInt(x) parseInt(y)')
  expect(replaceAll('abc', '', 'x')).toBe('abc')
  expect(setCharAt('font-size:12', 5, 'S')).toBe('fontSize:"12"')
  expect(getNameMatch('var a = 1', /function (\w+\()/g)).toBeNull()
})

test('scripts are taken apart by their text', () => {
  const script =
    '/* function old(){} */ var a = 1, b; function ones(){} async function one(x) { if (x) { go() } } b = 2; function two(){}'
  expect(getFunctioninString('one', script)).toBe('async function one(x) { if (x) { go() } }')
  expect(getFunctioninString('three', script)).toBeUndefined()
  expect(getFunctionsToString(script)).toBe(
    'function ones(){}async function one(x) { if (x) { go() } }function two(){}',
  )
  expect(getVariableinString('var a = 1, b; go(a); var c')).toEqual({
    variable: 'var a = 1; b;var c',
    strVal: ' go(a); var c',
  })
})

test('base64 is told by its form', () => {
  const right = ['', 'QQ==', 'QUI=', 'QUJD', '+/+/']
  const wrong = ['QQ', 'QR==', 'QUJ=', 'QU\nJD', 'Q_JD', 'files/a.png', 'Q===', 'QQ==QUJD']
  expect([...right, ...wrong].filter(isBase64)).toEqual(right)
})

test('labels are translated, numbers are not', () => {
  const translate = (key: string) => `<${key}>`
  expect(['save', '12', '', 5, null, undefined].map((value) => checkTypeAndTranslate(value, translate))).toEqual([
    '<save>',
    '12',
    '',
    5,
    null,
    undefined,
  ])
})

test('chart options get a formatter where their text asks for one', () => {
  const options: any = clearOptions({ yAxis: [{ axisLabel: { formatter_main: '{digital}' } }], none: null })
  expect([999, 1500, 2_500_000, 3e9, 4e12].map(options.yAxis[0].axisLabel.formatter)).toEqual([
    999,
    '1k ',
    '2m ',
    '3b ',
    '4t ',
  ])
})
