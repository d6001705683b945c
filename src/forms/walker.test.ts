/*
 * Each seed becomes a random list of steps, and walk plays that list twice against the same
 * scripted server: once resting fully after each step, once with delays and pauses drawn from the
 * seed. Both runs give what was sent to be saved plus what forms.told() returns, and difference
 * compares the two as JSON. When they differ, shortest drops steps for as long as a difference
 * remains, so that the failing test prints a small list. Every walk uses the same forms and time
 * and starts by resetting the form and the answers, so walks have to run one after another.
 */
import type { FieldPlace } from '@/controls/field'
import { OpenCamera } from '@/core/files'
import { globValue } from '@/core/globValue'
import { fileUploadServer } from '@/core/request'
import type { Dict, FieldMeta } from '@/core/types'
import { success } from '@/session/testServer'
import {
  addRow,
  comboCheckItemProcess,
  deleteRowsColumn,
  leaveAddRows,
  openNewRow,
  openRow,
  ownRowFor,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  saveButton,
  saveForm,
  screenForm,
  showRowsModelPopup,
} from '.'
import { formPlace } from './places'
import { field, lookup, rowsGroup, type TestForms, testForms } from './testForms'
import { chance, testTime } from './testTime'

// Somebody fills in an order as fast as they can, while the server takes its time. What they save has to be what somebody
// saves who does the same and waits after every step until nothing moves any more.
//
// WALKS=1-5000 npx jest src/forms/walker   tries as many ways through the form as you have time for.

jest.mock('@/platform/smallerPicture', () => ({ smallerPicture: async (item: object) => item }))
jest.mock('@/core/files', () => ({ ...jest.requireActual('@/core/files'), OpenCamera: jest.fn() }))
jest.mock('@/core/request', () => ({ ...jest.requireActual('@/core/request'), fileUploadServer: jest.fn() }))

let forms: TestForms
let time: ReturnType<typeof testTime>
beforeAll(async () => {
  forms = await testForms()
  // The clock is built on the forms, so they have to exist first.
  time = testTime(forms)
})
afterAll(() => forms.server.close())

// The scripts are written so that the order of answers could not matter to a patient user either: a script that brings a
// value on which others depend works these out again.
const texts = (names: string) => names.split(' ').map((name) => field(name))
/**
 * The steps of a walk open and fill only rows of dtl and dtl.sub. The rows of gifts, trips and pay
 * come from scripts and lookups instead, so they show whether late answers still end in the right
 * rows.
 */
const fields: FieldMeta[] = [
  ...texts('id customer discount scan scanned truck hours count total parts note gone'),
  rowsGroup('dtl'),
  field('dtl.id', { isshow: '0' }),
  lookup('dtl.item'),
  ...texts('dtl.tag dtl.code dtl.name dtl.qty dtl.price dtl.sum dtl.parts'),
  field('dtl.photo', { datatype: 'file' }),
  rowsGroup('dtl.sub'),
  ...texts('dtl.sub.tag dtl.sub.n'),
  rowsGroup('gifts'),
  field('gifts.name'),
  rowsGroup('trips', { lookupmetadataid: 'list' }),
  field('trips.hours'),
  ...texts('grade litres rate amount first second due asked dtl.grade dtl.sour dtl.fat'),
  rowsGroup('pay'),
  field('pay.due'),
]
/**
 * Many values hang on answers that can overtake each other. Grade 3 brings rate 30, and with 2
 * litres the amount is 60, whichever of the two was typed last. A scan adds to scanned, so
 * scanning 4 and then 5 has to raise it by 9, each counted once. First and second are replaced by
 * their own answers, 2 becoming 20, and each change then rebuilds the pay rows from both.
 */
const scripts = {
  varfncexpressionstring: `
    function totals(){ [count] = getDetailRowCount('dtl'); [total] = sum([dtl.sum]) - Number([discount]) }
    function amount(){ [dtl.sum] = Number([dtl.qty]) * Number([dtl.price]); totals() }
    async function ask(){
      [dtl.price] = await runprocessvalue('PRICE', 'dtl.code@code|dtl.qty@qty', 'price');
      amount()
    }
    function weigh(){
      var parts = 0;
      for (var at in [dtl.sub]) parts += Number([dtl.sub][at].n || 0);
      [dtl.parts] = parts
    }
    async function tell(){
      [parts] = sum([dtl.parts]);
      [note] = await runprocessvalue('NOTE', 'parts@parts', 'note')
    }
    function pay(sum){ [due] = sum; if (Number([due])) { addrowmobile('pay', 'due@pay.due') } }
    function winners(){ detailRowsRemove('pay'); pay([first]); pay([second]) }`,
  loadexpressionstring: "repeatFunction('dtl', 'weigh'); totals(); [hours] = sum([trips.hours]); tell()",
  eventexpressionstring: `
    [customer].change(){
      fillGroupByDv('GIFTS', 'gifts', 'customer@customer', '', 'empty');
      [discount] = runprocessvalue('DISCOUNT', 'customer@customer', 'discount');
      [discount].trigger('change')
    }
    [discount].change(){ totals() }
    [scan].change(){
      var p = runprocessvalue('SCAN', 'scan@code', 'points');
      [scanned] = Number([scanned]) + Number(p)
    }
    [dtl.code].change(){ [dtl.name] = runprocessvalue('NAME', 'dtl.code@code', 'name'); ask() }
    [dtl.qty].change(){ ask() }
    [dtl.sub.n].change(){ weigh(); tell() }
    [grade].change(){
      [rate] = runprocessvalue('GRADE', 'grade@of', 'sum');
      var q = Number([litres]);
      var p = Number([rate]);
      [amount] = q * p
    }
    [litres].change(){ var q = Number([litres]); var p = Number([rate]); [amount] = q * p }
    [first].change(){ [first] = runprocessvalue('GRADE', 'first@of', 'sum'); winners() }
    [second].change(){ [second] = runprocessvalue('GRADE', 'second@of', 'sum'); winners() }
    [dtl.grade].change(){
      [asked] = [dtl.grade].val();
      [dtl.sour] = runprocessvalue('GRADE', 'asked@of', 'sum');
      [dtl.fat] = runprocessvalue('GRADE', 'asked@of', 'sum')
    }
    [dtl].remove(){ [gone] = runprocessvalue('NOTE', 'dtl.tag@parts', 'note') }`,
  lookupparamconfig: {
    0: { parampath: 'truck', fieldpath: 'trips', parammetadatacode: 'truck', lookupmetadataid: 'list' },
  },
}
/**
 * Only k2 has a part, so on load weigh gives it 4 parts and k1 none, and tell then asks for the
 * note with 4 and gets "Note 4".
 */
const stored = {
  id: '9',
  dtl: {
    0: { id: 'k1', tag: 'k1', code: '1', name: 'Name 1', qty: '1' },
    1: { id: 'k2', tag: 'k2', code: '2', name: 'Name 2', qty: '2', sub: { 0: { tag: 's1', n: '4' } } },
  },
}

const answers = () => {
  const answer = (command: string, result: (parameters: Dict) => unknown) => {
    forms.server.answers[command] = ({ parameters }) => success(result(parameters))
  }
  // What the server holds, begun anew from stored on each call, so that a save in one walk is not
  // seen by the next.
  let kept: Dict = stored
  // A copy, so that nothing done to the loaded record can reach kept or stored.
  answer('GET_004', () => structuredClone(kept))
  answer('SAVE_001', (record) => {
    // Removed rows are dropped and the others numbered from 0 again, as a later load should find
    // them.
    kept = { ...record, dtl: { ...rowsOf(record.dtl).filter(({ rowstate }) => rowstate !== 'removed') } }
    return { id: '9' }
  })
  // The price depends on code and quantity together: code 9 with quantity 6 gives 2 + 1 = 3, with
  // quantity 5 it gives 2 + 2 = 4. An answer to an outdated question therefore shows up in the
  // saved sum.
  answer('PRICE', ({ code, qty }) => ({ price: String((Number(code ?? 0) % 7) + (qty > 5 ? 1 : 2)) }))
  answer('DISCOUNT', ({ customer }) => ({ discount: String(customer % 10) }))
  answer('GRADE', ({ of }) => ({ sum: String((of ?? 0) * 10) }))
  answer('SCAN', ({ code }) => ({ points: code }))
  answer('NAME', ({ code }) => ({ name: `Name ${code}` }))
  answer('NOTE', ({ parts }) => ({ note: `Note ${parts}` }))
  const view = { meta_group_grid_options_mobile: {}, meta_group_config_mobile: {} }
  answer('META_DATA_MOBILE_004', () => ({ ...view, meta_group_link_mobile: { metadataid: 'list' } }))
  const list = forms.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
  // Requests are told apart by their parameters, and those that match none of the three cases go
  // to the handler that was there before.
  forms.server.answers.PL_MDVIEW_004 = (request) => {
    const { metaDataCode, criteria } = request.parameters
    const { customer, truck } = criteria ?? {}
    if (metaDataCode) return success({ 0: { id: '55' } })
    if (customer) return success({ 0: { name: `Gift ${customer[0].operand}` }, 1: { name: 'Card' } })
    if (truck) return success({ 0: { hours: truck[0].operand }, 1: { hours: '1' } })
    return list(request)
  }
}

/**
 * The numbers are reduced by modulo where they are used, so one step fits however many rows or
 * fields there are at that moment.
 */
type Step = [what: string, one: number, two: number]

/** Of removed rows it matters only which they are: neither their order nor what their scripts had come to. */
const comparable = ({ dtl, ...input }: Dict) => {
  const isGone = ({ rowstate }: Dict) => rowstate === 'removed'
  const gone = rowsOf(dtl).filter(isGone)
  return { ...input, rows: rowsOf(dtl).filter((row) => !isGone(row)), gone: gone.map(({ id }) => id).sort() }
}

/** Does the steps; gives what was saved. A step for which the form is not ready is left out, for everybody alike. */
const walk = async (steps: Step[], hurry?: number): Promise<unknown[]> => {
  // All pauses and delays of the quick walk are drawn from this one seed; finding the shortest
  // list relies on the same seed behaving the same way again. A hurry of 0 counts as patient.
  const any = chance(hurry ?? 0)
  // No delay while the form opens, so both walks begin with the same loaded form. The slow answers
  // are set only after that.
  time.slow(() => 0)
  await forms.reset()
  answers()
  await time.ended(forms.open(fields, { ...scripts, actiontype: 'update', getdataprocesscode: 'GET_004' }))
  const form = screenForm()
  const slowest = any(4) ? 400 : 2000
  // When the first draw is 0 the answer comes without delay; otherwise it takes a time drawn below
  // slowest. Mixing the two lets later requests be answered before earlier ones.
  if (hurry) time.slow(() => any(4) && any(slowest))
  jest.mocked(fileUploadServer).mockImplementation(async ({ uri }, sending) => {
    await time.answered()
    if (sending?.signal?.aborted) throw new Error('stopped')
    return { status: 'success', files: uri.replace('file://', '/srv/storage') } as never
  })

  const rest = async () => {
    // The quick user never waits for the form's work, only for a short moment that may be nothing
    // at all.
    if (hurry) return time.pass(any(60))
    // What a press sets off can begin a moment later.
    await time.pass(5)
    await time.ended(form.work.ended())
    await time.pass(5)
  }
  // Starts work without waiting for it. A rejection is swallowed here, as only what is saved and
  // told counts; unhandled, it could end the test run.
  const begin = (work: Promise<unknown>) => void work.catch(() => {})
  const type = async (place: FieldPlace, path: string, value: string) => {
    await rest()
    begin(place.commit(forms.fieldAt(path), { [place.pathOf(forms.fieldAt(path))]: value }))
  }

  // What the user knows of the form: its rows by their tags, and those that are open, each within the one before it.
  const [dtl, sub] = [forms.fieldAt('dtl'), forms.fieldAt('dtl.sub')]
  // Kept by the walk itself and not read from the form, so that both walks choose the same rows
  // even while the form is still behind.
  const tags = ['k1', 'k2']
  const opened: { group: FieldMeta; tag: string; isNew: boolean }[] = []
  // Positions shift as rows come and go, so a row is looked up by its tag each time. A missing row
  // throws, which for the quick walk counts as a difference and for the patient one fails the
  // test.
  const placeOf = (tag: string) => {
    const index = rowsOf(form.data.dtl).findIndex((row) => row.tag === tag)
    if (index < 0) throw new Error(`Row ${tag} is not there`)
    return index
  }
  const parts = () => (opened.length === 1 ? rowsOf(rowEditorPlace(form).record().sub) : [])
  const fillNew = async (group: FieldMeta, tag: string) => {
    opened.push({ group, tag, isNew: true })
    await type(rowEditorPlace(form), `${group.paramrealpath}.tag`, tag)
  }
  // Needs an open row; the callers see to that. Only a new row of dtl joins the tags: an existing
  // one is there already, and parts are not tracked.
  const take = (another: boolean) => {
    begin(addRow(form, another))
    const { group, tag, isNew } = opened.pop()!
    if (isNew && group === dtl) tags.push(tag)
    return group
  }

  // A way that does not fit the moment does nothing. Whether it fits is decided mostly by opened
  // and tags, which change in step with the script and not with the answers.
  const ways: Record<string, (one: number, two: number) => unknown> = {
    type: (one, two) => {
      // The number of open editors picks the entry: none is the form, one a row, two a part. With
      // nothing open, one = 8 and two = 4 type 5 into truck, since 8 % 7 is 1.
      const [place, paths] = [
        [formPlace, ['customer', 'truck', 'scan', 'grade', 'litres', 'first', 'second']] as const,
        [rowEditorPlace, ['dtl.code', 'dtl.qty', 'dtl.grade']] as const,
        [rowEditorPlace, ['dtl.sub.n']] as const,
      ][opened.length]
      return type(place(form), paths[one % paths.length], String(two + 1))
    },
    cell: (one, two) => {
      if (opened.length || !tags.length) return
      const row = rowsOf(form.data.dtl)[placeOf(tags[one % tags.length])]
      return type(rowPlace(form, dtl, row), 'dtl.qty', String(two + 1))
    },
    photo: (_, two) => {
      if (opened.length !== 1) return
      jest.mocked(OpenCamera).mockResolvedValue({ path: `file:///${two}.jpg`, mime: 'image/jpeg', size: 9, name: '' })
      rowEditorPlace(form).file!(forms.fieldAt('dtl.photo'), 'takePhoto')
    },
    new: (one, two) => {
      if (opened.length > 1) return
      const group = opened.length ? sub : dtl
      openNewRow(form, group)
      return fillNew(group, `n${one}-${two}`)
    },
    open: (one) => {
      // Inside a row that has parts this opens one of them; inside a row without parts, or inside
      // a part, nothing happens.
      if (parts().length) {
        openRow(form, sub, one % parts().length)
        opened.push({ group: sub, tag: '', isNew: false })
      } else if (!opened.length && tags.length) {
        const tag = tags[one % tags.length]
        openRow(form, dtl, placeOf(tag))
        opened.push({ group: dtl, tag, isNew: false })
      }
    },
    // The row is taken before the new one is pushed, so the depth stays the same and the new row
    // belongs to the same group.
    next: (one, two) => (opened.length ? fillNew(take(true), `n${one}-${two}`) : undefined),
    take: () => void (opened.length && take(false)),
    leave: () => {
      // A new row that is left never reaches the tags, while an existing one stays among them.
      const row = opened.pop()
      if (row) begin(leaveAddRows(form, row.group))
    },
    // Only rows of the form: when a part of a row goes, no script runs, and what is worked out of all parts stays as it was
    // at that moment.
    remove: (one) => {
      if (opened.length || !tags.length) return
      // With tags k1, k2 and n3-4 and one = 7, 7 % 3 is 1 and k2 goes. It leaves the tags at once,
      // so no later step can choose it.
      const [tag] = tags.splice(one % tags.length, 1)
      begin(deleteRowsColumn(form, placeOf(tag), dtl))
    },
    pick: async (one, two) => {
      if (opened.length) return
      // The list has to be there before anybody can pick from it.
      await time.ended(showRowsModelPopup(form, dtl))
      // Whether the form has a row for the entry is asked anew on each turn, because both numbers
      // can mean the same entry: 4 and 7 both give 1. Picked rows get no place in the tags, so
      // later steps neither open nor remove them.
      for (const at of [one % 3, two % 3]) {
        const row = globValue.rowsconfigData.data[at]
        begin(comboCheckItemProcess(form, { ...row, checkType: !ownRowFor(form, row, dtl) }, dtl))
        await rest()
      }
      begin(leaveAddRows(form, dtl))
    },
    // Nobody can do anything until it has ended.
    save: () => (opened.length ? undefined : time.ended(saveForm(form))),
  }
  // At most two editors are open at once, so two more takes close whatever the script left open
  // before the final save. With nothing open they do nothing.
  for (const [what, one, two] of [...steps, ['take', 0, 0], ['take', 0, 0]] as Step[]) {
    await ways[what](one, two)
    await rest()
  }
  await time.ended(saveButton(form))
  const saved = forms.sent().filter(([command]) => command === 'SAVE_001')
  return [...saved.map(([, input]) => comparable(input)), ...forms.told()]
}

/**
 * A word that stands here more often is drawn more often: type has 3 chances in 17. Each word has
 * to be a key of ways.
 */
const often = 'type type type cell photo new new open open next next take take leave remove pick save'.split(' ')
const stepsOf = (seed: number): Step[] => {
  const any = chance(seed)
  return Array.from({ length: 5 + any(20) }, () => [often[any(often.length)], any(100), any(100)])
}

const difference = async (steps: Step[], seed: number) => {
  const patient = await walk(steps)
  // An error of the quick walk becomes its result and so a difference to report; an error of the
  // patient walk is let through and fails the test directly.
  const quick = await walk(steps, seed).catch((error) => [String(error)])
  return JSON.stringify(patient) === JSON.stringify(quick) ? undefined : { patient, quick }
}

/** The fewest steps that still make a difference. */
const shortest = async (steps: Step[], seed: number): Promise<Step[]> => {
  // As soon as one step proves needless the search starts again with the shorter list, so no
  // single step can be left out of the result. Steps are compared by identity, so an equal step
  // elsewhere in the list stays.
  for (const step of steps) {
    const fewer = steps.filter((other) => other !== step)
    if (await difference(fewer, seed)) return shortest(fewer, seed)
  }
  return steps
}

/**
 * Both ends are included and both are needed: 5-7 gives the seeds 5, 6 and 7.
 */
const [first, last] = (process.env.WALKS ?? '1-20').split('-').map(Number)
const seeds = Array.from({ length: last - first + 1 }, (_, at) => first + at)

test.each(seeds)('a quick user saves what a patient one saves (%i)', async (seed) => {
  const steps = stepsOf(seed)
  if (!(await difference(steps, seed))) return
  const fewest = await shortest(steps, seed)
  const { patient, quick } = (await difference(fewest, seed))!
  // The text can never equal the list of steps, so this fails whenever it is reached and prints
  // the steps beside both results.
  expect({ saved: quick, steps: fewest }).toEqual({ saved: patient, steps: 'that make no difference' })
})
