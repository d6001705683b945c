// biome-ignore-all lint/suspicious/noTemplateCurlyInString: the texts are scripts
import { globValue } from '@/core/globValue'
import type { ScreenConfig } from '@/core/types'
import { cacheKeys, readCache } from '@/platform/cacheStore'
import { settled, until } from '@/session/testServer'
import { Halt } from './interpreter'
import { surroundings } from './interpreter/testSurroundings'
import { newRun, runText } from './runs/formRuns'
import { scriptForms } from './testForm'

const { now } = performance
afterEach(() => {
  performance.now = now
})

/** Makes a script's two seconds pass sooner. */
const hurry = (speed: number) => {
  const started = now.call(performance)
  performance.now = () => started + (now.call(performance) - started) * speed
}

/** A clock on which every look takes two milliseconds, however busy the machine is. */
const tickTwo = () => {
  let time = 0
  performance.now = () => {
    time += 2
    return time
  }
}

test.each([
  'while (true) {}',
  'for (;;) { try { for (;;) {} } catch (e) {} finally { x = 1 } }',
  '[1].forEach(() => { for (;;) {} })',
  'const f = async () => 1; while (true) { await f() }',
  'const f = () => Promise.resolve().then(f); await f()',
  'while (true) { await host.later(0, 0) }',
  'function f() { try { f() } catch (e) { f() } } f()',
  'function f() { try { f() } finally { f() } } f()',
  'const f = () => f(); f()',
  "const o = { toString() { return '' + o } }; '' + o",
  'const f = n => [1, 2].map(() => f(n + 1)); f(0)',
  'const f = async () => { try { await f() } catch (e) { await f() } }; await f()',
  'const o = { then: ok => ok(o) }; await o',
  'const o = {}; o.then = [].map.bind([1, 2]); while (true) { Promise.resolve(o); await 1 }',
  'const l = [1]; for (const x of l) l.push(x)',
  'const l = [1]; for (let i = 0; i < l.length; i++) l.push(i)',
  'const l = [1]; l.forEach(function f(x) { l.push(x); l.forEach(f) })',
  'let n = 0; [].indexOf.call({ length: { valueOf() { return n++ ? 1e15 : 1 } } }, 1)',
  '[].indexOf.call({ length: 1e15 }, 1)',
  'Array.from({ length: 1e9 }, x => 1)',
  "Array(4e9 - 1 >>> 0).join('x')",
  'const l = []; l.length = 4e9; [...l]',
  'const l = []; l.length = 4e9; [l].flat()',
  'const l = []; l[4e9] = 1; l.sort()',
  'const l = Object.assign([], { 4e9: 1 }); l.map(x => 1)',
  "const l = Object.assign([], { length: 4e9 }); l + ''",
  'const l = []; for (let i = 0; i < 1e7; i++) l.push(Math.random()); l.sort()',
  'const l = Array.from({ length: 9e6 }, (_, i) => -i); l.sort()',
  'const l = Array(1.9e6).fill(1); for (;;) l.sort((a, b) => a - b)',
  "const l = Array(9e6).fill('a'); for (;;) l.indexOf('b')",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; l + ''",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return l == 'x'",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return l.flat(Infinity)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return ({})[l]",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return isNaN(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return 'a'.indexOf(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return new Date(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return 'x'.repeat(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return Math.max(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; throw new Error(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return [1, 2].slice(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return [1, 2].join(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; return 'abc'.replace('b', () => l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; const e = new Error('x'); e.message = l; return e + ''",
  'let o = { a: 1 }; for (let i = 0; i < 50; i++) o = { o, p: o }; JSON.stringify(o)',
  'let o = { a: 1 }; for (let i = 0; i < 50; i++) o = { o, p: o }; const q = { toJSON() { return o } }; JSON.stringify(q)',
  "const all = []; while (true) all.push('x'.repeat(1e6))",
  'const all = []; while (true) all.push({ a: 1, b: 2 })',
  'const all = []; while (true) all.push([1, 2, 3])',
  "const all = {}; for (let i = 0; ; i++) all['k' + i] = i",
  'const all = new Map(); for (let i = 0; ; i++) all.set(i, i)',
  'const all = new Set(); for (let i = 0; ; i++) all.add({})',
  'const all = []; while (true) all.push(() => all)',
  'let all = null; while (true) all = { all }',
  'let all = null; while (true) all = [all]',
  "let t = 'x'; while (true) t += t",
  "let t = 'x'; while (true) t = t + 'abc' + t",
  "let t = 'x'.repeat(9e5); const all = []; while (true) all.push((t + all.length).toUpperCase())",
  "let t = 'x'.repeat(9e5); const all = []; for (let i = 0; ; i++) { all.push(t + i); all[i][0] }",
  "let t = 'x'.repeat(5e5); const all = []; while (true) { t += 'x'; t[5]; all.push(t) }",
  "let t = 'x'.repeat(900); const all = []; for (let i = 0; ; i++) { all.push(t + i); all[i][0] }",
  "const all = []; while (true) all.push(Object.keys(Object('x'.repeat(1e6))))",
  "const m = new Map(), t = 'x'.repeat(9e5); for (let i = 0; ; i++) m.set(t + i, 1)",
  "const o = {}, t = 'x'.repeat(9e5); for (let i = 0; ; i++) o[t + i] = 1",
  "const all = []; while (true) all.push('a'.repeat(1e5).replaceAll('a', 'bbbbbbbbb'))",
  "'a'.repeat(1e6).replaceAll('a', 'b'.repeat(500))",
  "'a'.repeat(1e6).replace(/a/g, '$`')",
  "'a'.repeat(1e6).replace(/a+/, '$&'.repeat(4e5))",
  "'a'.repeat(1e6).strIreplace('a', 'b'.repeat(500))",
  "'a'.repeat(1e6).replace(/a/g, () => 'b'.repeat(1e6))",
  "const [a, b] = [1, 2].map(end => 'a'.repeat(999999) + end), l = Array(1.9e6).fill(a); while (true) l.indexOf(b)",
  "const [a, b] = [1, 2].map(end => 'a'.repeat(999999) + end), l = Array(1.9e6).fill(a); while (true) l.includes(b)",
  "const [a, b] = [1, 2].map(end => 'a'.repeat(999999) + end); while (true) a === b || a == b",
  "const [a, b] = [1, 2].map(end => 'a'.repeat(999999) + end); while (true) switch (a) { case b: }",
  "const [a, b] = [1, 2].map(() => 'a'.repeat(999999)), l = Array(1e6).fill(a); new Set([b, ...l])",
  "const [a, b] = [1, 2].map(() => 'a'.repeat(999999)), l = Array(1e6).fill([a]); new Map([[b], ...l])",
  "const digits = '1'.repeat(1e6), l = Array(1e4).fill(digits); while (true) Math.max(...l)",
  "const digits = '1'.repeat(1e6), l = Array(1e4).fill(digits); while (true) String.fromCharCode(...l)",
  'const l = []; l[1.9e6] = 1; while (true) l.sort()',
  'const all = []; while (true) all.push(new Date())',
  'const all = []; while (true) all.push(Array(1e5).fill(0))',
  "const all = []; while (true) all.push('a,b,c,d'.repeat(1000).split(','))",
  "('a'.repeat(1e6) + 'b').indexOf('a'.repeat(5e5) + 'b')",
  "const part = { toString: () => 'b' + 'a'.repeat(5e5) }; ('b' + 'a'.repeat(1e6)).lastIndexOf(part)",
  "'a'.repeat(1e6).strIreplace('A'.repeat(5e5) + 'b', '')",
  "'x'.padEnd(2 ** 30).length",
  "'x'.repeat(2 ** 29)",
  "'abc'.replace(/./g, 'x'.repeat(1e6))",
  "let t = 'a'.repeat(1e5); while (true) t = t.replace(/a/g, 'aa')",
  "Array(1e5).fill('x'.repeat(1e5)).join('')",
  String.raw`/^(\w+-?)+$/.test('a'.repeat(50000) + '!')`,
  "/.*,.*,.*=/.test('a,'.repeat(1500))",
  "'a'.repeat(50000).match('(a+)+$b')",
  "new RegExp('^(([a-z])+.)+[A-Z]([a-z])+$').test('a'.repeat(5000))",
  "/(x+x+)+y/.test('x'.repeat(30000))",
  "'x'.repeat(30000).replace(/(x+x+)+y/g, '')",
  String.raw`' '.repeat(100000).replace(/\s+$/, '') + ('x' + ' '.repeat(100000) + 'x').replace(/^\s+|\s+$/g, '')`,
  String.raw`('x' + ' '.repeat(100000) + 'x').split(/\s*,\s*/)`,
  "'a'.repeat(100000).split(/(a*)*b/)",
  "/(?=a)(a+)+$/.test('a'.repeat(40) + '!')",
  String.raw`/(a*)*\1b/.test('a'.repeat(40))`,
  "/(?<!b)(a|aa)+$/.test('a'.repeat(100) + '!')",
  "/(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)(?:a|a)b/.test('a'.repeat(40))",
  "/(a?){40}a{40}(?=x)/.test('a'.repeat(40))",
  "new RegExp('(a{1,900}){1,900}b').test('a'.repeat(2000))",
  "new RegExp('a?'.repeat(2000) + 'a'.repeat(2000)).test('a'.repeat(2000))",
  "new RegExp('('.repeat(5000) + 'a' + ')'.repeat(5000)).test('a')",
  "/^([a-z]+)+$/y.test('a'.repeat(5000) + '!')",
  "new RegExp('(a|b){500}c').test('a'.repeat(50000) + 'c')",
  "new RegExp('([a-z]?[a-y]?){400}c').test('ab'.repeat(50000) + 'c')",
  "('a'.repeat(10000) + 'c').split(new RegExp('[a-z]{900}d'))",
  "('a'.repeat(50000) + 'c').replace(new RegExp('(a{1,30}){1,30}c', 'g'), '')",
  "('a'.repeat(5000) + '!').matchAll(/^([a-z]+)+$/g)",
  "const p = /a/g; p.exec = () => ['a']; 'aa'.replace(p, 'b')",
  "const digits = '1'.repeat(1e6); while (true) +digits",
  "const digits = '1'.repeat(1e6); while (true) digits == 1",
  "const digits = '1'.repeat(1e6); while (true) Math.max(digits)",
  "const digits = '1'.repeat(1e6); const o = {}; while (true) digits in o",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; l.toLocaleString()",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; ({}).toLocaleString.call(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; RegExp.prototype.toString.call(l)",
  "let l = ['x']; for (let i = 0; i < 50; i++) l = [l, l]; '' + Object.create(l)",
  "const all = []; while (true) all.push('ab'.repeat(1e5).matchAll(/./g))",
  `const all = []; while (true) all.push(JSON.parse('[' + '{"a":1},'.repeat(1e5) + '1]'))`,
  'const all = []; while (true) all.push(Promise.all(Array(1e5).fill(1)))',
  'const all = []; while (true) all.push(Promise.resolve(1))',
  'const all = [], l = Array(1e5).fill(1); while (true) all.push(l.entries())',
  'const all = [], l = Array(1e5).fill(1); while (true) all.push(Object.entries(l))',
  'const l = Array(1.9e6).fill(1); while (true) for (const k in l) break',
  'const l = Array(1.9e6).fill(1); while (true) l.copyWithin(1)',
  "const all = [], t = 'ab'.repeat(5e5); while (true) all.push(t.match(/./g))",
  "const t = 'ab'.repeat(5e5); while (true) try { t.match(t) } catch (e) {}",
  "JSON.stringify(Array(1e6).fill('x'.repeat(1e3)))",
  "const all = []; while (true) all.push(Object.assign({}, 'x'.repeat(1e6)))",
  "const p = Object.create(/a/g); p.exec = () => ['a']; 'aa'.match(p)",
  "'ab'.repeat(5e5).matchAll(/./g)",
  'Math.max(...Array(1e7).fill(1))',
  'String.fromCharCode.apply(null, Array(5e6).fill(65))',
  "JSON.parse('['.repeat(1e6))",
  "const all = []; while (true) all.push(JSON.parse('[' + '1,'.repeat(4e5) + '1]'))",
  'const f = () => { throw f }; while (true) { try { f() } catch (e) {} }',
  'lbl: while (true) { continue lbl }',
  'do {} while (true)',
  'for (const k in { a: 1 }) { while (k) ; }',
  'switch (1) { case 1: for (;;) {} }',
  '[1, 2].sort(() => { for (;;) {} })',
  'const g = function () { return g.call(this) }; g()',
  'const g = () => g.bind(null)(); g()',
  'new (function F() { return new F() })()',
  "'a'.replace(/a/, () => { for (;;) {} })",
  `JSON.parse('{"a":1}', () => { for (;;) {} })`,
  'await Promise.all(Array(10).fill(0).map(async () => { for (;;) await 1 }))',
])('ends: %s', async (text) => {
  // Between two steps of such a script a busy machine can make pauses, which count as rest.
  if (/await|then|later/.test(text)) tickTwo()
  else hurry(100)
  const end = await surroundings()
    .run(text)
    .catch((error) => error)
  if (typeof end === 'symbol') return
  expect(String(end)).toMatch(/too long|too much memory|without end|short texts|JSON|letters|own way only|non-RegExp/)
})

test('a loop with waits leaves the app its turns', async () => {
  hurry(10)
  let turns = 0
  const others = setInterval(() => turns++, 5)
  const run = surroundings().run('const f = async () => 1; while (true) { await f() }')
  await expect(run).rejects.toBeInstanceOf(Halt)
  clearInterval(others)
  expect(turns).toBeGreaterThan(1)
})

test('scripts that belong together have one clock', async () => {
  tickTwo()
  const { run } = surroundings()
  const endless = async () => {
    const started = performance.now()
    await expect(run('while (true) {}')).rejects.toBeInstanceOf(Halt)
    return performance.now() - started
  }
  const first = await endless()
  for (let timer = 0; timer < 10; timer++) expect(await endless()).toBeLessThan(first / 100)
})

test('a script that the machine keeps from working is not endless', async () => {
  let time = 0
  performance.now = () => {
    time += 1000
    return time
  }
  expect(await surroundings().run('let n = 0; while (n < 1500) n++; return n')).toBe(1500)
})

test('long waits are not work', async () => {
  hurry(100)
  expect(await surroundings().run('let n = 0; for (; n < 4; n++) await host.later(0, 15); return n')).toBe(4)
})

describe('what the app does for scripts', () => {
  let forms: Awaited<ReturnType<typeof scriptForms>>
  beforeAll(async () => {
    forms = await scriptForms()
  })
  beforeEach(() => forms.reset())
  // What a script has begun ends before the next one, and before the server.
  afterEach(() => settled())
  afterAll(() => forms.server.close())

  /** Runs a script as a form does, and gives what the user is told. */
  const run = async (text: string) => {
    const mainConfig: ScreenConfig = {}
    Object.assign(globValue, { mainConfig, data: {}, expression: {} })
    await runText(newRun(mainConfig), '', text)
    return String(forms.shown.mock.lastCall?.[0].message)
  }

  test.each([
    ["for (let i = 0; i < 30; i++) showConfirm('warning', '?', i)", 'at once'],
    ["for (let i = 0; i < 500; i++) openUrl('https://a.mn/' + i)", 'at once'],
    ["alert('x'.repeat(1e6))", 'too long'],
    ["alert(Array(1000).fill('x'.repeat(1e5)))", 'too long'],
    ["changeLabelName('a', Array(1000).fill('x'.repeat(1000)))", 'too long'],
    ["waitEval('a;'.repeat(4e5))", 'too long'],
    ["setLocationNotification('|'.repeat(2e5), 1)", 'too long'],
    ["expressionConvert(null, 'function a(){};'.repeat(1e4))", 'too long'],
    ["HelperFunctions.dateRange(Array(5000).fill({ a: 1 }), '2026-01-01', 'a.'.repeat(4e4), 'b')", 'too long'],
    ["const rows = Array(5000).fill({ a: 1 }); HelperFunctions.searchJsonValue(rows, rows, 'x')", 'too long'],
    [
      'const g = {}; for (let i = 0; i < 3000; i++) { g[i] = {}; g["k" + i] = { a: i } } HelperFunctions.setRowsDefualtValue({ g })',
      'too long',
    ],
    [
      'const g = {}; for (let i = 0; i < 3000; i++) { g[i] = {}; g["k" + i] = { a: i } } HelperFunctions.getobjectValues({ g })',
      'too long',
    ],
    [
      "const fields = Array.from({ length: 5e4 }, (_, i) => ({ path: 'g.f' + i })); createProcessInputJson(fields, 'path', { g: Array(1000).fill({}) })",
      'too long',
    ],
    ["createProcessInputJson(Array(500).fill({ path: 'a.'.repeat(1e4) }), 'path', {})", 'too long'],
    ["const all = []; while (true) all.push(HelperFunctions.datephp('r'.repeat(1e5)))", 'too much memory'],
    [
      "globValue.useLocalStorage = '1'; setLocalStorage('l', Array(1e4).fill('some text')); const all = []; while (true) all.push(getLocalStorage('l'))",
      'too',
    ],
  ])('what users or the app would have to go through: %s', async (text, reason) => {
    expect(await run(text)).toMatch(reason)
  })

  test('a script that had to stop begins with no further row', async () => {
    hurry(40)
    await run(`begun = 0; globValue.data.rows = {}
      for (let i = 0; i < 50; i++) globValue.data.rows[i] = { i }
      await repeatFunction('rows', () => { begun++; while (true) {} })`)
    expect(await run("alert('begun: ' + begun)")).toBe('begun: 1')
  })

  test('thousands of messages', async () => {
    hurry(10)
    expect(await run("while (true) alert('x')")).toMatch('too long')
  })

  test.each([
    'let o = {}; for (let i = 0; i < 40; i++) o = { a: o, b: o }; globValue.data.x = o',
    'let o = globValue.data; for (let i = 0; i < 40; i++) { const n = {}; o.a = n; o.b = n; o = n }',
    'const data = globValue.data; let o = []; for (let i = 0; i < 40; i++) o = [o, o]; data.x = {}; Object.assign(data.x, { o })',
    'globValue.data.rows = []; let o = {}; for (let i = 0; i < 40; i++) o = { a: o, b: o }; globValue.data.rows.push(o)',
    'let o = {}; for (let i = 0; i < 1e5; i++) o = { o }; globValue.data.x = o',
    'globValue.data.row = { of: globValue.data }',
  ])('records that hold themselves or each other: %s', async (text) => {
    expect(await run(`globValue.data.name = 'Bat'; ${text}`)).toMatch('holds itself')
    expect(JSON.stringify(globValue.data)).toMatch(/^{"name":"Bat"/)
  })

  test('records that hold each other are handed to no function of the app', async () => {
    const given = [
      'let o = {}; for (let i = 0; i < 40; i++) o = { a: o, b: o }',
      "let o = Array.of('x'); for (let i = 0; i < 40; i++) o = Array.of(o, o)",
    ]
    const light = 'isEmpty isemptyexp isObject isString checkIsShow checkDisabled objectToArray objectToArrayWithoutKey'
    for (const made of given)
      await run(`${made}
        const taken = []
        for (const all of [HelperFunctions, ExpressionFuntions])
          for (const name of Object.keys(all))
            for (const args of Array.of(Array.of(o), Array.of('a', o), Array.of('a', 'a', o)))
              if (typeof all[name] == 'function' && !'${light}'.split(' ').includes(name))
                try { all[name](...args); taken.push(name) } catch (e) { if (!/too long/.test(e.message)) taken.push(name) }
        globalTaken = taken`)
    expect(await run("if (globalTaken.length) throw new Error(globalTaken.join()); alert('none')")).toBe('none')
  })

  test.each([
    "const ask = getConfigValue; while (true) ask('x')",
    "while (true) runexp('[n] = 1')",
    "while (true) getuserlocation('place')",
    "while (true) callDataView('list')",
  ])('work that nobody waits for: %s', async (text) => {
    // Time stands still: what is begun counts alone, however busy the machine is.
    hurry(0)
    const told = await run(text)
    // Else the answers to all that it has sent come ten times as slowly.
    performance.now = now
    expect(told).toMatch('too much at once')
  })

  test('of the lists that a script opens in one go only the last is looked up', async () => {
    forms.server.answers.PL_MDVIEW_004 = { status: 'success' }
    await run("callDataView('first'); callDataView('second'); callDataView('third')")
    // On a busy machine, what tests before this one have asked can still arrive.
    const lookedUp = () => JSON.stringify(forms.server.sent).match(/first|second|third/g) ?? []
    await until(() => lookedUp().length)
    await settled()
    expect(lookedUp()).toEqual(['third'])
  })

  test('timers that set two timers', async () => {
    await run('globValue.data.n = 0; const f = () => { globValue.data.n++; setTimeout(f, 0); setTimeout(f, 0) }; f()')
    let before = 0
    while (before < globValue.data.n) {
      before = globValue.data.n
      await new Promise((done) => setTimeout(done, 200))
    }
    expect(before).toBeLessThan(20_000)
  })

  test('what scripts store, in one go or day by day', async () => {
    const stored = () => cacheKeys().reduce((size, key) => size + readCache(key)!.length, 0)
    for (let day = 0; day < 8; day++)
      await run(`for (let i = 0; i < 20; i++) setLocalStorage('day ${day} ' + i, 'x'.repeat(1e5))`)
    expect(stored()).toBeLessThan(7e6)
    expect(cacheKeys().join()).toMatch('day 7 19')
  })
})
