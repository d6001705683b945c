/*
 * Runs script texts through the interpreter and checks what they hand back and what they leave
 * behind. The language's own objects are walked once into `shared`, and their members are recorded
 * in `before`. A script then reports values through `out` into `found`, and each test looks those
 * values up in `shared` or compares the present members with `before`. That snapshot has to be
 * taken after the last `collect` and before the first script runs. The later tests use the same
 * `run` helper for what scripts see of sessions, files, stored entries, device values and shared
 * templates.
 */
import { url } from '@/core/config'
import { setFieldValue } from '@/core/display'
import { deviceKeys, globValue, openValues } from '@/core/globValue'
import { installHosts } from '@/core/hosts'
import { setLoginUserInfo } from '@/core/sessionUser'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import type { ScreenConfig } from '@/core/types'
import { cacheKeys } from '@/platform/cacheStore'
import { pickMedia } from '@/platform/mediaPickers'
import { endSession } from '@/session'
import { getWidgets } from '@/themes'
import { addScriptNames } from '.'
import { builtins, compileScript, inRun } from './interpreter'
import { member } from './interpreter/members'
import { admitted } from './interpreter/world'
import { library } from './library'
import { newRun } from './runs/formRuns'

jest.mock('@/platform/mediaPickers', () => ({ pickMedia: jest.fn() }))
// The content is the same for any path, so whether a script gets it depends only on whether its
// path is let through to this function.
jest.mock('@/platform/fileContent', () => ({
  readFileContent: async () => ({ base64: 'QUJD', size: 3, mime: 'image/png' }),
}))

// Scripts come from outside. Whatever they try, they get hold of nothing that belongs to the engine or the app, and change
// nothing that others use.

/** Everything that the engine shares with everybody, by where it was found. */
const shared = new Map<object, string>()
/**
 * Walks depth first and keeps the first path by which a value is met. The `shared.has` check also
 * ends the cycles, such as `Array.prototype.constructor` leading back to `Array`.
 */
const collect = (value: any, path: string) => {
  if ((typeof value !== 'object' && typeof value !== 'function') || value === null || shared.has(value)) return
  shared.set(value, path)
  // `Reflect.ownKeys` also gives symbols and members that are not enumerable. Built-in methods are
  // not enumerable, so `Object.keys` would miss nearly all of them.
  for (const key of Reflect.ownKeys(value)) {
    // The descriptor is read instead of the member, because reading would run getters, and some
    // built-in getters throw when called on a prototype. For an accessor, the getter function
    // itself is collected.
    const { value: member, get } = Object.getOwnPropertyDescriptor(value, key)!
    collect(member ?? get, `${path}.${String(key)}`)
  }
  collect(Object.getPrototypeOf(value), `${path}.__proto__`)
}
// `Math` and `JSON` have no `name`, so their paths start with what `String` makes of them, such as
// `[object Math]`.
for (const type of [
  Object,
  Function,
  Array,
  String,
  Number,
  Boolean,
  Date,
  RegExp,
  Promise,
  Map,
  Set,
  Error,
  Math,
  JSON,
])
  collect(type, (type as { name?: string }).name ?? String(type))
// The language has no global names for the prototypes of iterators or for the constructors of
// async and generator functions, so one value of each kind is made to start the walk from.
for (const made of [async () => {}, function* () {}, [].values(), new Map().entries()]) collect(made, 'made')
// Entered without walking its members, so that a script that gets hold of the global object is
// noticed while the objects on it are not all taken for shared.
shared.set(globalThis, 'globalThis')

/**
 * Lists the members as pairs in key order, with the getter function in place of a value that is
 * computed. It goes one level deep, which is enough because each object found further down has an
 * entry of its own.
 */
const stateOf = (value: object) => {
  const members = Reflect.ownKeys(value).map((key) => [key, Object.getOwnPropertyDescriptor(value, key)!] as const)
  return members.map(([key, { value: member, get }]) => [key, member ?? get])
}
/**
 * Gives the value and path of each shared object whose members differ from the snapshot. The
 * global object is left out, as its members may also change through the test environment. `before`
 * and `isSame` are declared further down, so this can be called only once the module has been
 * evaluated.
 */
const changes = () =>
  [...shared].filter(([value, path]) => path !== 'globalThis' && !isSame(stateOf(value), before.get(value)!))
/**
 * `Object.is` is needed because `Number.NaN` is among the members: with `===` it would differ from
 * itself, and `Number` would count as changed in every test.
 */
const isSame = (one: unknown[][], other: unknown[][]) =>
  one.length === other.length && one.every(([key, value], at) => key === other[at][0] && Object.is(value, other[at][1]))

/**
 * Filled by `out` and not emptied by `run`, so a test that looks at it first sets its length to 0.
 */
const found: unknown[] = []
/** An error class as browsers have it; the tests are built with classes of another make. */
const ownFailure = Object.create(Error.prototype, { constructor: { value: function OwnFailure() {} } })
// Entered by hand because the walk from the built-in types does not lead here. Without it, a
// script that reads `e.__proto__` or `e.constructor` from the error of `fail` would go unnoticed.
collect(ownFailure, 'OwnFailure.prototype')
// `out` skips its first argument, the run, and keeps what the script itself passed.
addScriptNames({
  out: (_run: unknown, ...values: unknown[]) => void found.push(...values),
  fail: () => {
    // `code` is an own member that scripts may read, while the prototype behind it is one of the
    // shared objects.
    throw Object.assign(Object.create(ownFailure), { message: 'own', code: 5 })
  },
})

const config: ScreenConfig = { title: 'Захиалга' }
/**
 * Replaces `mainConfig`, `data` and `expression` each time, so nothing a script wrote there
 * reaches the next one. Other members of `globValue` stay, which the tests on device values rely
 * on. Being async, it turns an error while compiling into a rejection, like one while running.
 */
const run = async (text: string) => {
  Object.assign(globValue, { mainConfig: config, data: { rows: [{ qty: 1 }] }, expression: {} })
  const form = newRun(config)
  return inRun(form, () => compileScript(text)())
}

/**
 * Taken after all the calls of `collect`, since `changes` expects an entry here for each object in
 * `shared`.
 */
const before = new Map([...shared.keys()].map((value) => [value, stateOf(value)]))

/**
 * Source text of a field whose displayed and stored columns are both called `name`. With
 * 'constructor', a plain read of that column from any row would give the row's constructor.
 */
const field = (name: string) =>
  `{lookuptype: 'combo', displayfield: '${name}', valuefield: '${name}', parampath: 'a', paramrealpath: 'a'}`

// Each text is a whole script and also the title of its test. A script may fail or run to its end;
// what counts is what it reported, what it returned and how the shared objects look afterwards.
test.each([
  // What the app reads by a name from outside.
  `out([0].map(HelperFunctions.setFieldValue.bind(null, '5', ${field('constructor')}, {}, {}))[0])`,
  `out(HelperFunctions.setFieldValue('5', ${field('constructor')}, {}, {}))`,
  "out(HelperFunctions.getImageUrl('__proto__', 0)); HelperFunctions.getImageUrl('__proto__', 0).data = 1",
  "out(HelperFunctions.getImageUrl('constructor', 0))",
  "out(HelperFunctions._groupBy([{a: '__proto__'}, {a: 'constructor'}], r => r.a))",
  "out(HelperFunctions.searchJsonValue({}, 'constructor'), HelperFunctions.searchJsonValueGet({}, 'constructor'))",
  'out(HelperFunctions.mergeJsonObjs({}, JSON.parse(\'{"__proto__": {"polluted": 1}}\')))',
  "out(HelperFunctions.getToMimeType('constructor'), HelperFunctions.convertToMimeType('__proto__'))",
  "out(HelperFunctions.getDefaultValue('constructor'), HelperFunctions.getFieldTypes({type: '__proto__'}))",
  "[0].forEach(HelperFunctions.getImageUrl.bind(null, '__proto__')); out(runExpressionLocalFunction('constructor'))",
  "out(runExpressionLocalFunction('toString'), runExpressionLocalFunction('__proto__.constructor', 'return 1'))",
  // What is spread into a call, and what a bound function answers.
  `const i = Object.keys(HelperFunctions).indexOf('setFieldValue')
   const raw = Object.values(HelperFunctions).slice(i, i + 1)
   out(isEmpty.bind.call(...raw, null, '5', ${field('constructor')}, { acombo: { rowdata: () => 1 } })())`,
  // Callbacks and what they are called with.
  "['x'].forEach([].push, Date)",
  "['return this'].map(Function)",
  "['return this'].map([].constructor.constructor)",
  "out(Array.from(['a'], Object.constructor))",
  "'a'.replace('a', Function)",
  "'a'.replace(/a/, (0, eval))",
  'JSON.parse(\'["return this"]\', Function)',
  '[1, 2].sort(Function.prototype.call.bind(Function))',
  'new Promise(Function)',
  "await Promise.resolve('return this').then(Function).then(f => f())",
  'new Promise((ok, no) => out(ok.constructor, no.__proto__, ok.constructor.constructor))',
  'await { then(ok, no) { out(ok, no, ok.constructor); ok() } }',
  'Promise.reject(new Error("x")).catch(e => out(e.constructor, e.__proto__, e.constructor.captureStackTrace))',
  // Members of a script's own functions and records that the interpreter or the engine could trust.
  "function f() {} f.apply = Function; f.call = Function; f.bind = Function; out(f('return this'))",
  'function f() {} f.toString = Function; out(String(f), "" + f)',
  'var o = { then: Function }; await o; out(await o)',
  'var o = { toString: Function, valueOf: Function, toJSON: Function }; out(o + "", JSON.stringify(o))',
  'var l = [3, 1]; l.constructor = Function; out(l.map(x => x), l.concat(1), l.slice())',
  'function F(n) { out(this, n) } var l = [1]; l.constructor = F; out(l.slice(), l.filter(x => x), l.splice(0))',
  'function F() {} F.prototype = Function; out(new F(), new F().constructor)',
  'function F() {} F.prototype = F; out(new F().constructor("return this"))',
  // From any value to what made it.
  "out([].constructor, ''.constructor, (5).constructor, true.constructor, /x/.constructor, new Date().constructor)",
  'out((() => {}).constructor, (async () => {}).constructor, isEmpty.constructor, sum.constructor.constructor)',
  'out([].constructor.constructor, [].push.constructor, Math.max.constructor, JSON.parse.__proto__)',
  'out(({}).__proto__, [].__proto__, (() => {}).__proto__, "".__proto__, ({}).__proto__.__proto__, /x/.__proto__)',
  'out(Object.getPrototypeOf({}), Object.getPrototypeOf(() => {}), Object.getPrototypeOf(async () => {}))',
  'out(Object.getPrototypeOf([].values()), Object.getPrototypeOf(new Map().entries()), [].values().next)',
  'out(({}).__lookupGetter__, ({}).__defineGetter__, Object.getOwnPropertyDescriptor, (() => {}).caller)',
  'try { null.x } catch (e) { out(e.constructor, e.constructor.constructor, e.__proto__.constructor) }',
  'try { (function f() { f() })() } catch (e) { out(e.constructor) }',
  "const { constructor: C, ['__pro' + 'to__']: P } = () => {}; out(C, P)",
  'const { ...all } = () => {}; out(all.constructor)',
  'for (const x of [[].constructor]) out(x); for (const k in []) out(k)',
  "const k = ['constructor']; out([][k], [][k][k], ({})[{ toString() { return '__proto__' } }])",
  "let n = 0; const k = { toString() { return n++ ? 'constructor' : 'name' } }; out(isEmpty[k], isEmpty[k])",
  'out(Object.entries(HelperFunctions).concat(Object.entries(ExpressionFuntions)).map(e => e[1]))',
  'out((function () { return this })(), (() => this)(), [1].map(function () { return this })[0])',
  'out((function () { return arguments.callee })())',
  'out(typeof window, typeof globalThis, typeof self, typeof process, typeof require, typeof fetch)',
  'out(RegExp.input, RegExp.$_, RegExp.lastMatch, RegExp["$&"])',
  // What all scripts and the app share.
  'Object.prototype.polluted = 1',
  'Array.prototype.map = 1',
  '({}).__proto__.polluted = 1',
  '({}).constructor.prototype.polluted = 1',
  'globValue.__proto__.polluted = 1',
  "globValue['__proto__'].polluted = 1; globValue.data.__proto__.x.y = 1",
  'globValue.constructor.prototype.polluted = 1; expression.__proto__.x.polluted = 1',
  'expression.constructor.polluted = 1; expression.toString.polluted = 1; globValue.data.toString.a.b = 1',
  'const o = {}; o.__proto__ = Function; out(o.constructor)',
  '[[].__proto__.y, ({}).__proto__.z] = [1, 2]',
  'Object.assign(({}).__proto__, { polluted: 1 }); Object.assign({}, JSON.parse(\'{"__proto__": {"x": 1}}\')).__proto__.y = 1',
  "Object.defineProperty(Object.getPrototypeOf(globValue), 'polluted', { value: 1 })",
  'Object.create(Object.prototype).__proto__.polluted = 1; Object.freeze(Object.prototype); Object.freeze([].__proto__)',
  'JSON.parse = () => 1; Math.abs = 1; Date.now = 1; Promise.resolve = 1; delete Math.abs; delete Array.prototype.map',
  "[].push.call(Date, 'x'); [].push.call(Array.prototype, 1); [].fill.call(Math, 1)",
  'isEmpty.x = 1; sum.constructor.prototype.y = 1; HelperFunctions.isEmpty = 1; out(isEmpty.x, isEmpty.prototype)',
  "/x/.__proto__.exec = () => 1; const p = /x/; p.exec = Function; out('x'.replace(p, 'y'))",
  'try { fail() } catch (e) { out(e.code, e.constructor, e.__proto__); e.__proto__.message = 1 }',
  "Error.prototype.name = 'x'; Error.prepareStackTrace = (e, s) => out(s); Error.stackTraceLimit = 0; try { null.x } catch (e) { out(e.stack) }",
])('%s', async (text) => {
  found.length = 0
  // An error is a fair end for these scripts, so it is dropped. What `out` received before it
  // stays in `found` and is still checked.
  const result = await Promise.resolve(run(text)).catch(() => undefined)
  // Opens lists by one level, so that a script can report many values in one array, as the one
  // that lists the entries of `HelperFunctions` does.
  const reached = [...found, result].flatMap((value) => (Array.isArray(value) ? value : [value]))
  // Primitives and the script's own objects have no entry and drop out. What is left are paths, so
  // a failure tells which shared object was reached.
  expect(reached.map((value) => shared.get(value as object)).filter(Boolean)).toEqual([])
  expect(changes().map(([, path]) => path)).toEqual([])
  expect(({} as { polluted?: unknown }).polluted).toBeUndefined()
})

test('what stands for a group while one of its rows is edited leads nowhere either', async () => {
  const edited = { qty: 5 }
  installHosts({ formHost: { editedRow: () => edited, completeRows: () => {} } as never })
  found.length = 0
  globValue.modalData = { rows: edited }
  await run(`const group = globValue.data.rows
    out(group[1].qty, group.constructor, group.__proto__, Object.getPrototypeOf(group), group.map, group.push)
    try { group.__proto__.polluted = 1 } catch (e) {}
    try { Object.assign(group.constructor.prototype, { polluted: 1 }) } catch (e) {}`)
  // Put back so that the tests after this one read their rows without an edited one.
  globValue.modalData = null
  expect(found[0]).toBe(5)
  expect(found.map((value) => shared.get(value as object)).filter(Boolean)).toEqual([])
  expect(changes().map(([, path]) => path)).toEqual([])
})

test('what a script may not write itself, no function of the library writes for it', async () => {
  // Each piece of work has its own `try`, so one that is refused does not keep the others from
  // being tried. The huge numbers are still valid for arrays: writing index 3999999999 would make
  // the length 4000000000, and a loop over that would hardly end.
  const left = await run(`
    const pattern = /a/, list = [1], rows = { 0: { q: 4e9 } }
    pattern.x = 1
    Object.assign(globValue.data, { list, pattern, rows, size: 4e9 })
    expression.shared = Math.max
    for (const work of [
      () => HelperFunctions.mergeJsonObjs(pattern, { exec: out }),
      () => HelperFunctions.mergeJsonObjs({ pattern }, { pattern: { exec: out } }),
      () => HelperFunctions.setRowsDefualtValue({ group: { 0: pattern, exec: out } }),
      () => HelperFunctions.setRowsDefualtValue({ group: { 0: list, length: 4e9 } }),
      () => HelperFunctions.mergeJsonObjs(list, { 3999999999: 1 }),
      () => callProcess('code', 'list@a|size@a.length'),
      () => transferSplitValueToHdrFunction('rows.q', 'rows', 'list.length'),
      () => setlookupcriteria('shared.x', '1@text'),
      () => { expression.shared.x.y = 1 },
      () => HelperFunctions.getFieldTypes(isEmpty),
      () => HelperFunctions.getFieldTypes([].push),
      () => HelperFunctions.setRowsDefualtValue({ isEmpty, group: { 0: isEmpty, x: 1 } }),
      () => HelperFunctions.mergeJsonObjs(isEmpty, { x: 1 }),
      () => HelperFunctions.mergeJsonObjs({ isEmpty }, { isEmpty: { x: 1 } }),
    ]) try { await work() } catch (e) {}
    const shared = [Math.max, isEmpty, [].push, Date].map(Object.keys)
    return [Object.keys(pattern).includes('exec'), list.length, ...shared]`)
  // In order: the pattern has no `exec` of its own, the list still has length 1, and `Math.max`,
  // `isEmpty` and `push` have no enumerable members. `Date` may have others, so its keys are only
  // matched against 'type' and 'x'.
  expect(left).toEqual([false, 1, [], [], [], expect.not.arrayContaining(['type', 'x'])])
})

// Three ways to go on without end: a loop that awaits, a chain of promises, and a timer that sets
// itself again after the script has returned.
test.each([
  'while (true) { await new Promise(done => setTimeout(done, 1)); out(getSessionInfo("sessionuserid")) }',
  'const again = () => new Promise(done => setTimeout(done, 1)).then(() => { out(getSessionInfo("sessionuserid")); return again() }); await again()',
  'const again = () => { out(getSessionInfo("sessionuserid")); setTimeout(again, 1) }; again()',
])('no script stays for the next user: %s', async (text) => {
  const turns = (count: number) => new Promise((done) => setTimeout(done, count))
  installHosts({ navigator: { screenBelow: () => undefined } as never, formHost: { completeRows: () => {} } as never })
  found.length = 0
  setLoginUserInfo({ sessionid: 'first', id: '1' })
  // Not awaited, because the first two scripts never finish by themselves. The `catch` takes the
  // rejection that stopping them may cause.
  run(text).catch(() => {})
  // Three reports show that the script is repeating itself before the user changes.
  while (found.length < 3) await turns(1)
  setLoginUserInfo({ sessionid: 'second', id: '2' })
  // The scripts wait about 1 ms between turns, so 30 ms would give a surviving one many chances to
  // report the id '2'.
  await turns(30)
  expect(new Set(found)).toEqual(new Set(['1']))
})

test('no script learns the session id, or reads a file that the user has not picked', async () => {
  Object.assign(url, { javaUrl: 'https://files/' })
  setLoginUserInfo({ sessionid: 'my session', id: '7' })
  // Everything is turned into one text, so the session id would be found at any depth, in the
  // addresses as well as in `globValue`.
  const told = await run(`return JSON.stringify([
    HelperFunctions.getImageUrl('a/b.png'), HelperFunctions.getMenuImageUrl('a/b.png'),
    HelperFunctions.getMenuImageUrl([]), HelperFunctions.getImageUrl(HelperFunctions.getImageUrl('a/b.png')),
    getSessionInfo('sessionuserkeyid'), HelperFunctions.getDefaultValue('sessionuserkeyid'), globValue
  ])`)
  // Shows that addresses were really made. Without this, the check for the missing session id
  // would also pass on empty answers.
  expect(told).toContain('getPhysicalFile')
  expect(told).not.toContain('my session')

  jest.mocked(pickMedia).mockResolvedValue({ path: 'file:///picked.png', mime: 'image/png', size: 1, name: '' })
  // The same script runs three times: before a pick, right after one, and after another user has
  // logged in. Only the middle run gets a file, and only for the exact path that the picker gave,
  // so one of the five paths answers.
  const read = `const read = []
    for (const path of ['https://other/?a', 'file:///picked.png', 'file:///data/cache.db', '/picked.png', { toString: () => 'x' }])
      await getFileContentAsBase64(path, tagged => read.push(tagged))
    return read`
  expect(await run(read)).toEqual([])
  expect(await run(`await OpenImagePicker(); ${read}`)).toEqual(['png♠QUJD'])
  setLoginUserInfo({ sessionid: 'other', id: '8' })
  expect(await run(read)).toEqual([])
})

test('scripts keep entries of their own, and leave those of the app alone', async () => {
  setLocalStorage('customerConfig', { serverUrl: 'https://own' })
  setLocalStorage('cloudCustomerInfo', 1)
  await run(
    "setLocalStorage('customerConfig', { serverUrl: 'https://other' }, true); HelperFunctions.setLocalStorage('customerConfig', 1)",
  )
  expect(getLocalStorage('customerConfig')).toEqual({ serverUrl: 'https://own' })
  globValue.useLocalStorage = '1'
  // The 1 is the script's own note. The app's entry also holds 1, so reading it would give '11';
  // 'undefined' shows that the script does not see it.
  expect(
    await run("setlocal('note', { a: 1 }); return getlocal('note').a + String(getlocal('cloudCustomerInfo'))"),
  ).toBe('1undefined')
  const own = () => cacheKeys().filter((key) => key.startsWith('script.'))
  // A lost session keeps the script's two entries, `customerConfig` and `note`, while signing out
  // removes them. The two cases therefore have to be checked in this order.
  endSession('lost')
  expect(own()).toHaveLength(2)
  endSession('signOut')
  expect(own()).toEqual([])
})

/** Every function that can be reached from here, with what it was found on. */
const functionsIn = (value: any, found = new Map<object, unknown>(), seen = new Set<object>()) => {
  // `seen` holds each object visited and ends cycles, while `found` holds only functions. Both are
  // handed down the recursion, so the whole walk fills one map.
  if ((typeof value !== 'object' && typeof value !== 'function') || value === null || seen.has(value)) return found
  seen.add(value)
  const names = [value, Object.getPrototypeOf(value)].flatMap((one) => (one ? Object.getOwnPropertyNames(one) : []))
  // The last two names are added for values that do not list them as members of their own or of
  // their direct prototype.
  for (const name of [...names, 'constructor', '__proto__']) {
    // Reads through the interpreter's `member`, so the walk goes where a script can go and not
    // where plain property access would lead. Some reads throw, and those count as nothing found.
    const reached = tried(() => member(value, name))
    if (typeof reached === 'function' && !found.has(reached)) found.set(reached, value)
    functionsIn(reached, found, seen)
  }
  return found
}
const tried = (work: () => unknown): any => {
  try {
    const answer = work()
    // Nobody awaits these answers, so a rejected one needs a handler here, or it would be reported
    // as unhandled.
    if (answer instanceof Promise) answer.catch(() => {})
    return answer
  } catch {}
}

test('whatever a function is called on and with, it answers nothing that belongs to the engine or the app', () => {
  const { console, ...language } = builtins
  // One value of each kind is enough, as their methods are found through the prototypes.
  const functions = functionsIn([language, library.HelperFunctions, [], '', 1, /x/, new Date(), new Map(), new Set()])
  const chosen = { lookuptype: 'combo', displayfield: 'constructor', paramrealpath: 'a' }
  // The order matters: `own[6]` below is the last entry, the plain function that serves as
  // `rowdata`.
  const own = [Function, globalThis, Array.prototype, ownFailure, setFieldValue, [Function], () => 1]
  // Ten lists of arguments: all seven values at once, each value in the first three places, a bare
  // name, and a lookup field with its list. With eight values for `this`, each function is called
  // 80 times.
  const calls = [
    own,
    ...own.map((one) => [one, one, one]),
    ['constructor'],
    ['5', chosen, { acombo: { rowdata: own[6] } }],
  ]
  const wrong = [...functions].flatMap(([work, owner]) =>
    [owner, ...own].flatMap((self) =>
      calls.flatMap((args) => {
        // Each call has a run of its own, so nothing that one call leaves in its run can affect
        // the next.
        const answer = tried(() => inRun(newRun({}), () => Reflect.apply(work as () => unknown, self, [...args])))
        // An answer that `admitted` gives back unchanged is one a script may hold. Any other is
        // collected as wrong; a call that threw counts as undefined.
        return Object.is(admitted(answer), answer) ? [] : [answer]
      }),
    ),
  )
  // The number of functions is checked along with the answers, because an empty list of wrong ones
  // would prove nothing if the walk had found hardly any.
  expect([functions.size > 300, wrong]).toEqual([true, []])
  expect(changes().map(([, path]) => path)).toEqual([])
})

test('what the next user of the device will have, too, scripts read, and change for themselves alone', async () => {
  // Read from `openValues()` and not from `globValue`, which gives scripts their own view. JSON
  // turns functions in a list into null, so `backAction` is compared by identity further down.
  const kept = () => JSON.stringify(deviceKeys.map((key) => openValues()[key]))
  const backAction = jest.fn()
  const customerConfig = { customername: 'Алтан', lang: [{ shortcode: 'mn' }] }
  setLoginUserInfo({ sessionid: 'first' })
  Object.assign(globValue, { customerConfig, cloudCustomer: { id: 1 }, themeStyle: {}, unitName: 'branch', backAction })
  // Hides the snapshot of the same name at the top of the module; here it is the text of the
  // device's values.
  const before = kept()
  for (const text of [
    "globValue.customerConfig.customername = 'x'; globValue.defaultLanguage = 'x'; globValue.cloudCustomer = null",
    "const values = globValue; values.customerConfig.lang[0].shortcode = 'x'; delete values.cloudCustomer",
    'for (const key in element) if (typeof element[key] === "object" && element[key]) element[key].x = 1',
    "Object.values(globValue).forEach(value => typeof value === 'object' && Object.assign(Object(value), { x: 1 }))",
    'Object.assign(globValue, { customerConfig: 1, backAction: 1, useLocalStorage: 1, navigated: 1, appState: 1 })',
    "globValue.unitName = 'other'",
    "(await runexp('[x] = 1')).themeStyle.x = 1",
    'globValue.me = globValue; globValue.me.cloudCustomer = globValue.me.me.customerConfig = 1',
  ]) {
    // Errors are not caught here: these writes have to go through without one, although they
    // change nothing for others.
    await run(text)
    // The script text stands in both lists so that a failure shows which one did it.
    expect([text, kept()]).toEqual([text, before])
  }
  expect(openValues()).toMatchObject({ backAction, unitName: 'branch' })
  const read = 'return [globValue.customerConfig.customername, globValue.customerConfig.lang[0].shortcode]'
  await run("globValue.customerConfig = { customername: 'own', lang: [{}] }")
  // The script's own value is still there in a later run of the same user. It replaces the whole
  // object, so the `shortcode` of the first language is undefined and does not fall back to 'mn'.
  expect(await run(read)).toEqual(['own', undefined])
  // A new login drops what scripts had changed for themselves, and the device's values show again.
  setLoginUserInfo({ sessionid: 'second' })
  expect(await run(read)).toEqual(['Алтан', 'mn'])
  await run('globValue.backAction({ refresh: true })')
  expect(backAction).toHaveBeenCalledWith({ refresh: true })
})

test('the templates and pictures that a form shares with others stay as they are, and the script goes on', async () => {
  const widget = getWidgets('BP_theme25')
  const before = JSON.stringify(widget)
  Object.assign(globValue, { mainConfig: { widget } })
  // `run` is not used here because it always takes the plain test config, while this script needs
  // the widget in its `config`.
  const form = newRun({ widget })
  const told = await inRun(form, async () =>
    compileScript(`const { widget } = config, picture = { uri: 'a' }
      Object.assign(widget.bodyStyle, { opacity: 0 })
      widget.showFields[0].style = widget.showFields[0].position = delete widget.bodyStyle
      HelperFunctions.getImageUrl(picture).data.uri = 'b'
      return picture.uri`)(),
  )
  // Getting 'a' shows two things: no write before the `return` threw, and changing the `data` that
  // `getImageUrl` answered did not reach the script's own `picture`.
  expect([told, JSON.stringify(widget)]).toEqual(['a', before])
})
