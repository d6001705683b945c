/*
 * Opens forms against a test server and lets changes, typing and late answers overlap in a chosen
 * order. A test opens a form with a script, starts changes without awaiting them, and releases the
 * held answers one by one. It then looks at `globValue.data`, or at the parameters that a save
 * sends. The server and `forms` are shared by all tests, so they are reset before each one, and
 * answers are set up anew where a test needs them.
 */
import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { identityOf, rowsOf } from '@/core/values'
import { settled, success, until } from '@/session/testServer'
import { addRow, deleteRowsColumn, openNewRow, rowEditorPlace, rowPlace, saveButton, screenForm } from '.'
import { ChangeEventInput } from './change'
import { field, lookup, rowsGroup, type TestForms, testForms } from './testForms'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

/** The server keeps its answers to a command back until the test lets them go, by the numbers of the questions. */
const holdAnswers = (command: string, answer: (parameters: Dict) => unknown) => {
  // Holds one release function per question, in the order in which the questions arrive, starting
  // at 0.
  const held: (() => void)[] = []
  let given = 0
  // The answer is worked out on release, but from the parameters that were sent with the question.
  // It therefore reflects the form as it was when asked.
  forms.server.answers[command] = ({ parameters }) =>
    new Promise((resolve) => held.push(() => resolve(success(answer(parameters)))))
  const asked = (question: number) => until(() => held[question])
  return {
    asked,
    answer: async (question: number) => {
      // Waits for the question first, so a test can loop over numbers whose questions are only
      // sent once an earlier answer has arrived.
      await asked(question)
      // Counted before the release, so that `held.length - given` is the number of questions still
      // open while things settle.
      given++
      held[question]()
      await settled(() => held.length - given)
    },
  }
}

const saved = async () => {
  await saveButton(screenForm())
  // Takes the first save that was sent, so a second call within one test would still give the
  // parameters of the first.
  return forms.sent().find(([command]) => command === 'SAVE_001')![1]
}

const price = "runprocessvalue('PRICE', 'good@good|qty@qty', 'price')"
/**
 * A `qty` of 10 or more lowers the price: good 1 costs 100 at `qty` 1 and 90 at `qty` 12, which
 * makes the amount 12 * 90 = 1080.
 */
const priceOf = ({ good, qty }: Dict) => ({ price: Number(good) * (Number(qty) >= 10 ? 90 : 100) })

describe('a value is worked out with the newest others, and each change sees what the one before has left', () => {
  test.each<[string, string, Dict]>([
    ['written at once', `[price] = ${price};`, { price: '90' }],
    ['kept in a variable', `var p = ${price}; [price] = p; [amount] = [qty] * p;`, { price: '90', amount: '1080' }],
    ['calculated with', `[price] = ${price}; [amount] = [price] * [qty];`, { price: '90', amount: '1080' }],
  ])('%s', async (_, text, expected) => {
    const { asked, answer } = holdAnswers('PRICE', priceOf)
    await forms.open(
      ['good', 'qty', 'price', 'amount'].map((name) => field(name)),
      {
        eventexpressionstring: `[good].change(){ ${text} } [qty].change(){ ${text} }`,
      },
      { qty: '1' },
    )
    const changes = [forms.change('good', '1')]
    // The first question has to be on its way with `qty` 1 before `qty` changes. Its answer of 100
    // is then out of date and must not be what remains.
    await asked(0)
    changes.push(forms.change('qty', '12'))
    // What the user enters is in the data at once, even while the handler of the earlier change
    // still waits.
    expect(globValue.data.qty).toBe('12')
    for (const question of [0, 1]) await answer(question)
    await Promise.all(changes)
    expect(await saved()).toEqual({ good: '1', qty: '12', ...expected })
  })
})

const scan = (text: string) =>
  forms.open(
    ['scan', 'total', 'last'].map((name) => field(name)),
    { eventexpressionstring: `[scan].change(){ ${text} }` },
  )
const pointsOf = "runprocessvalue('POINTS', 'scan@code', 'points')"

test('what a handler adds for one change after another is all there, however quickly they come', async () => {
  const { answer } = holdAnswers('POINTS', ({ code }) => ({ points: code }))
  await scan(`var p = ${pointsOf}; [total] = Number([total]) + Number(p); [last] = [scan]; [scan] = ''`)
  // The three changes start without waiting for each other. 100 + 20 + 3 gives 123 only if each
  // handler reads the total that the one before has written. The script empties `scan`, so it is
  // missing from what is saved.
  const changes = ['100', '20', '3'].map((code) => forms.change('scan', code))
  for (const question of [0, 1, 2]) await answer(question)
  await Promise.all(changes)
  expect(await saved()).toEqual({ total: '123', last: '3' })
})

test('what the user types stays, whatever was under way before', async () => {
  const { answer } = holdAnswers('POINTS', ({ code }) => ({ points: code }))
  await scan(`[total] = ${pointsOf}; [last] = [total]`)
  const change = forms.change('scan', '7')
  // Awaited while the question is still open, so typing does not have to wait for the other
  // handler. When the 7 arrives, `total` keeps 1000, and the script reads that 1000 back into
  // `last`.
  await forms.change('total', '1000')
  await answer(0)
  await change
  expect(await saved()).toEqual({ scan: '7', total: '1000', last: '1000' })
})

test('it also stays when the script reads what was typed still later', async () => {
  const { answer } = holdAnswers('POINTS', ({ code }) => ({ points: code }))
  await scan(`var p = ${pointsOf}; [total] = Number(p) + Number([last])`)
  const change = forms.change('scan', '7')
  const typed = [forms.change('total', '1000'), forms.change('last', '5')]
  await answer(0)
  await Promise.all([change, ...typed])
  // The script does read the newer 5 and works out 7 + 5 = 12, but `total` was typed after its
  // change had begun, so 1000 stays.
  expect(await saved()).toEqual({ scan: '7', total: '1000', last: '5' })
})

describe('what the user types in a row stays, however the script that was under way before reaches it:', () => {
  test.each([
    ['by its path', "for (var i = 0; i < 3; i++) { globValue.data.dtl[i].n = '0' }"],
    ['in a variable', "for (var i = 0; i < 3; i++) { var r = getRowsIndexValue('dtl', i); r.n = '0' }"],
    ['in a list', 'Object.values(globValue.data.dtl).forEach(r => Object.assign(r, { n: "0" }))'],
    [
      'in a new row for it',
      "fillGroupByData(Object.values(globValue.data.dtl).map(r => ({ id: r.id, n: '0' })), 'dtl', '', '', 'empty')",
    ],
    [
      'in a copy that was made before',
      "fillGroupByData(copies.map(r => ({ ...r, n: '0' })), 'dtl', '', '', 'empty')",
      'var copies = Object.values(globValue.data.dtl).map(r => ({ ...r }));',
    ],
  ])('%s', async (_, text, before = '') => {
    const { asked, answer } = holdAnswers('POINTS', () => ({ points: '0' }))
    // With a `before` text the rows get no `id`, since spreading `false` adds nothing. The copies
    // then have to be matched to their rows without one.
    await forms.open(
      [field('scan'), field('last'), rowsGroup('dtl'), field('dtl.id'), field('dtl.n')],
      { eventexpressionstring: `[dtl.n].change(){ ${before} [last] = ${pointsOf}; ${text} }` },
      { dtl: ['1', '2', '3'].map((id) => ({ ...(!before && { id }), name: id, n: '9' })) },
    )
    const type = (at: number, n: string) =>
      rowPlace(screenForm(), forms.fieldAt('dtl'), rowsOf(globValue.data.dtl)[at]).commit(forms.fieldAt('dtl.n'), { n })
    const changes = [type(0, '5')]
    await asked(0)
    changes.push(type(1, '7'))
    await answer(0)
    // The 5 started the handler and may be overwritten by it, while the 7 was typed later and
    // stays. This is checked before the second answer, because the handler that the 7 started also
    // writes to the rows.
    expect(rowsOf(globValue.data.dtl).map(({ n }) => n)).toEqual(['0', '7', '0'])
    await answer(1)
    await Promise.all(changes)
  })
})

describe('the rows of a group', () => {
  const rowsWith = (criteria: Dict) => {
    // Puts the wanted values into the names of the rows, so a test can tell which question they
    // answer: a criterion of '2' gives '2-1' and '2-2'.
    const wanted = Object.values<Dict>(criteria).map(({ 0: { operand } }) => operand)
    return { 0: { name: `${wanted}-1` }, 1: { name: `${wanted}-2` } }
  }
  const fill = (name: string) => `fillGroupByDv('STOCK', 'dtl', '${name}@${name}', '', 'empty');`
  const names = async () => rowsOf((await saved()).dtl).map(({ name }) => name)
  const fields = ['customer', 'shelf', 'count'].map((name) => field(name))
  const group = [rowsGroup('dtl', { lookupmetadataid: 'rows' }), field('dtl.name')]
  /** The question for the id of the list's code is answered at once. */
  const holdRows = () => {
    // Has to come first: the lines below take the handler that this call installs and wrap it.
    // Questions for the id never reach it, so the numbers count only questions for rows.
    const held = holdAnswers('PL_MDVIEW_004', ({ criteria }) => rowsWith(criteria))
    const { PL_MDVIEW_004: rows } = forms.server.answers
    forms.server.answers.PL_MDVIEW_004 = (request) =>
      request.parameters.metaDataCode
        ? success({ 0: { id: '5' } })
        : (rows as (request: Dict) => Promise<Dict>)(request)
    return held
  }

  test.each([
    ['customer', 'customer', ['2-1', '2-2']],
    ['customer', 'shelf', ['2-1', '2-2']],
    ['shelf', 'customer', ['2-1', '2-2']],
  ])('belong to what was chosen last: %s, then %s', async (first, second, expected) => {
    const { asked, answer } = holdRows()
    await forms.open([...fields, ...group], {
      eventexpressionstring: `[customer].change(){ ${fill('customer')} } [shelf].change(){ ${fill('shelf')} }`,
    })
    const changes = [forms.change(first, '1')]
    // Makes sure that the rows for '1' are asked for before '2' is chosen, so two fillings of the
    // same group overlap.
    await asked(0)
    changes.push(forms.change(second, '2'))
    for (const question of [0, 1]) await answer(question)
    await Promise.all(changes)
    expect(await names()).toEqual(expected)
  })

  test('follow a field, and count in totals', async () => {
    const { answer } = holdRows()
    await forms.open([...fields, ...group], {
      lookupparamconfig: {
        0: { parampath: 'customer', fieldpath: 'dtl', parammetadatacode: 'c', lookupmetadataid: 'rows' },
      },
      loadexpressionstring: "[count] = getDetailRowCount('dtl') + ':' + [dtl][0].name",
    })
    const changes = [forms.change('customer', '1'), forms.change('customer', '2')]
    for (const question of [0, 1]) await answer(question)
    await Promise.all(changes)
    // The count '2:2-1' means two rows, the first named '2-1', so the expression ran on the rows
    // of the last choice.
    expect(globValue.data).toMatchObject({ customer: '2', count: '2:2-1' })
    // Replaces the held answers with an empty list that comes at once. Only the leading 0 of
    // `count` is checked, leaving open what the name of a missing first row turns into.
    forms.server.answers.PL_MDVIEW_004 = success({})
    await forms.change('customer', '3')
    expect(await saved()).toMatchObject({ customer: '3', count: expect.stringMatching(/^0/) })
  })

  test('keep what the user adds while they are asked for', async () => {
    const { asked, answer } = holdRows()
    await forms.open([...fields, ...group], { eventexpressionstring: `[customer].change(){ ${fill('customer')} }` })
    const change = forms.change('customer', '1')
    await asked(0)
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    const place = rowEditorPlace(screenForm())
    await place.commit(forms.fieldAt('dtl.name'), { name: 'own' })
    // Not awaited, since the rows are still being asked for at this point. It is awaited together
    // with the change after the answer is given.
    const added = addRow(screenForm())
    await answer(0)
    await Promise.all([change, added])
    // The added row stays and comes after the rows from the server.
    expect(await names()).toEqual(['1-1', '1-2', 'own'])
  })

  test('are worked out as they are by now, when some have gone while that was under way', async () => {
    const { asked, answer } = holdAnswers('COUNT', ({ rows }) => ({ text: `${rows} rows` }))
    await forms.open([...fields, ...group], {}, { dtl: ['a', 'b', 'c'].map((name) => ({ name })) })
    // Set only after opening, so that opening the form asks nothing and question 0 belongs to the
    // first removal.
    screenForm().config.loadexpressionstring =
      "[shelf] = getDetailRowCount('dtl'); [count] = runprocessvalue('COUNT', 'shelf@rows', 'text')"
    // Removes the first row each time, so 'a' goes and then 'b'. The first question was sent for
    // two rows, but the saved text has to be that of the one row left.
    const remove = () => deleteRowsColumn(screenForm(), 0, forms.fieldAt('dtl'))
    const work = [remove()]
    await asked(0)
    work.push(remove())
    for (const question of [0, 1]) await answer(question)
    await Promise.all(work)
    expect(await saved()).toMatchObject({ count: '1 rows', dtl: { 0: { name: 'c' } } })
  })
})

test('a choice goes that its list does not have any more, and what scripts make of it with it', async () => {
  const branch = lookup('branch', { lookupmetadataid: 'branches' })
  await forms.open([field('customer'), branch, field('branch_desc'), field('address')], {
    lookupparamconfig: { 0: { parampath: 'customer', fieldpath: 'branch', parammetadatacode: 'owner' } },
    eventexpressionstring: "[branch].change(){ [address] = [branch] == '' ? '' : 'of ' + [branch] }",
  })
  const all = [
    { id: '70', name: 'East', owner: '1' },
    { id: '80', name: 'West', owner: '3' },
  ]
  // Filters like a real list: a row stays when it matches all the criteria, and without criteria
  // all rows stay. The names are put in lower case to fit the keys of the rows.
  forms.server.answers.PL_MDVIEW_004 = ({ parameters }) => {
    const wanted = Object.entries<Dict>(parameters.criteria ?? {}).map(
      ([
        name,
        {
          0: { operand },
        },
      ]) => [name, operand],
    )
    return success({ ...all.filter((row: Dict) => wanted.every(([name, value]) => row[name.toLowerCase()] === value)) })
  }
  await forms.change('customer', '1')
  await forms.change('branch', '70')
  await forms.change('branch_desc', 'East')
  // Choosing the same customer again keeps the branch, because East is still in the list of owner
  // '1'.
  await forms.change('customer', '1')
  expect(globValue.data).toMatchObject({ branch: '70', address: 'of 70' })
  await forms.change('customer', '3')
  // Owner '3' has only West, so branch '70' goes along with its description. Its change handler
  // then empties `address`, and empty values are not part of what is saved.
  expect(await saved()).toEqual({ customer: '3' })
})

test('what was chosen within a lost choice goes with it, unless something else still narrows its list', async () => {
  const follows = (fieldpath: string, parampath: string, parammetadatacode = parampath) => ({
    fieldpath,
    parampath,
    parammetadatacode,
  })
  // The lists form a chain from region to station to tank to pump. `seller` follows both the
  // station and the region, the latter under the name 'area'.
  await forms.open(
    [field('region'), ...['station', 'tank', 'pump', 'seller'].map((path) => lookup(path)), field('note')],
    {
      lookupparamconfig: {
        ...[
          follows('station', 'region'),
          follows('tank', 'station'),
          follows('pump', 'tank'),
          follows('seller', 'station'),
          follows('seller', 'region', 'area'),
        ],
      },
      eventexpressionstring: "[tank].change(){ [note] = 'tank ' + [tank] }",
    },
  )
  // Only a question with `region` '2' finds nothing, which is the one for stations. Sellers ask
  // with 'area' and still get a row.
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
    success(criteria.region?.[0].operand === '2' ? {} : { 0: { name: 'one' } })
  for (const [path, value] of Object.entries({ region: '1', station: '6', tank: '61', pump: '611', seller: '4' }))
    await forms.change(path, value)
  await forms.change('region', '2')
  // The lost station takes the tank and the pump with it, while `seller` stays because the region
  // still narrows its list. The note shows that the handler of `tank` ran with an empty value.
  expect(await saved()).toEqual({ region: '2', seller: '4', note: 'tank ' })
})

test('in rows of rows a choice goes when its list follows the form, the row around or its own row, and that has changed', async () => {
  const follows = (fieldpath: string, parampath: string) => ({ fieldpath, parampath, parammetadatacode: 'owner' })
  const sources = { 'dtl.sub.a': 'customer', 'dtl.sub.b': 'dtl.kind', 'dtl.sub.c': 'dtl.sub.size' }
  // Makes a new object on each call, so that no two inner rows share their choices.
  const part = () => ({ a: '1', b: '1', c: '1' })
  await forms.open(
    [
      ...['customer', 'dtl.kind', 'dtl.sub.size'].map((path) => field(path)),
      ...['dtl', 'dtl.sub'].map((path) => rowsGroup(path)),
      ...Object.keys(sources).map((path) => lookup(path)),
    ],
    { lookupparamconfig: { ...Object.entries(sources).map(([path, source]) => follows(path, source)) } },
    { dtl: [{ sub: [part(), part()] }, { sub: [part()] }] },
  )
  forms.server.answers.PL_MDVIEW_004 = ({ parameters }) =>
    success(parameters.criteria.owner?.[0].operand === 'new' ? {} : { 0: { id: '1' } })
  const rows = () => rowsOf(globValue.data.dtl)
  // Shows each inner row as the letters of the choices it still has: 'bc' means that `a` is gone.
  const left = () =>
    rows().map(({ sub }) => rowsOf(sub).map((part) => ['a', 'b', 'c'].filter((name) => part[name]).join('')))
  await forms.change('customer', 'new')
  // `a` follows a field of the form itself, so it goes in all the rows.
  expect(left()).toEqual([['bc', 'bc'], ['bc']])
  const [outer] = rows()
  const around = { group: 'dtl', row: identityOf(outer) }
  // Written to the row directly, so the change has to be announced by hand, together with the row
  // it happened in.
  outer.kind = 'new'
  await ChangeEventInput(screenForm(), forms.fieldAt('dtl.kind'), around)
  // `b` follows the row around it, so it goes only in the two inner rows of the first outer row.
  expect(left()).toEqual([['c', 'c'], ['bc']])
  const [, inner] = rowsOf(outer.sub)
  inner.size = 'new'
  await ChangeEventInput(screenForm(), forms.fieldAt('dtl.sub.size'), {
    group: 'dtl.sub',
    row: identityOf(inner),
    around,
  })
  // `c` follows its own row, so only the second inner row loses it. Its place has to name both the
  // inner row and the one around.
  expect(left()).toEqual([['c', ''], ['bc']])
})

test('choices in many rows are looked for once; where a script has narrowed the list of a row, that is the list', async () => {
  await forms.open(
    [field('customer'), rowsGroup('dtl'), lookup('dtl.item')],
    { lookupparamconfig: { 0: { parampath: 'customer', fieldpath: 'dtl.item', parammetadatacode: 'owner' } } },
    { dtl: Object.fromEntries(Array.from({ length: 35 }, (_, at) => [at, { item: '2' }])) },
  )
  // Gives row 3 a criterion of its own, as a script would.
  Object.assign(screenForm().expression!, { dtl: { 3: { itemlookupCriteria: { kind: 'any' } } } })
  const asked = jest.fn(({ criteria }: Dict) => success(criteria.kind ? { 0: { id: '2' } } : {}))
  forms.server.answers.PL_MDVIEW_004 = ({ parameters }) => asked(parameters)
  await forms.change('customer', '1')
  // One question serves the 34 rows that share the form's criteria, and one serves row 3. Only the
  // latter finds id '2', so only that row keeps its item.
  expect(asked).toHaveBeenCalledTimes(2)
  expect(rowsOf(globValue.data.dtl).flatMap(({ item }, at) => (item ? [at] : []))).toEqual([3])
})
