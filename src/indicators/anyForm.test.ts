import { commitField, type FieldPlace, fieldState } from '@/controls/field'
import { chosenValues, getComboValue, isLookup } from '@/controls/input'
import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { serverData } from '@/core/request'
import { isRequired } from '@/core/save'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { rowsOf } from '@/core/values'
import {
  addRow,
  deleteRowsColumn,
  drawForm,
  editedRow,
  formOf,
  formPlace,
  isHalfFilled,
  leaveAddRows,
  openNewRow,
  openRow,
  pickPlace,
  refreshForm,
  resumeForm,
  rowEditorPlace,
  rowPlace,
  runProcess,
  saveForm,
  screenForm,
  showRowsModelPopup,
} from '@/forms'
import { type TestForms, testForms } from '@/forms/testForms'
import { chance, testTime } from '@/forms/testTime'
import { refusal, success } from '@/session/testServer'
import { runGlossary } from '.'
import { indicatorField } from './testIndicators'
import { orderServer, writtenBy } from './testOrderServer'
import {
  asSaved,
  expected,
  firstOrder,
  goodOf,
  meantInHead,
  meantInRow,
  type OrderForm,
  orderedGoods,
  orderForm,
  orderLists,
  told,
} from './testOrders'

// Whatever a form looks like, however its scripts are written, whichever way its user takes and however fast: what is saved is
// what the user meant. Each walk goes through another form, once by somebody who waits after every step, and once by
// somebody who does not, while the server takes its time.
//
// WALKS=1-5000 npx jest anyForm   tries as many forms as you have time for.

const mockPages: string[] = []
jest.mock('@/core/navigationRef', () => ({
  ...jest.requireActual('@/core/navigationRef'),
  pushRoute: (name: string) => void mockPages.push(name),
  popRoute: () => void mockPages.pop(),
  currentRouteName: () => mockPages.at(-1),
}))

let forms: TestForms
let time: ReturnType<typeof testTime>
beforeAll(async () => {
  forms = await testForms()
  time = testTime(forms)
  url.kpiServerUrl = ''
})
afterAll(() => forms.server.close())

let endDrawing: (() => void) | undefined

/** Opens the form as a screen, as a part of a page, or as one of an indicator. */
const open = async ({ has, fields, scripts }: OrderForm) => {
  endDrawing?.()
  endDrawing = undefined
  // Between two forms lies the list.
  AppStore.dispatch(setConfigExpression({ config: { title: 'list' } }))
  if (has.source !== 'indicator') {
    await forms.open(fields, { ...scripts, actiontype: 'update', getdataprocesscode: 'GET_004' })
    if (has.source === 'process') return screenForm()
    AppStore.dispatch(setConfigExpression({ config: { title: 'page' } }))
    AppStore.dispatch(setMainData('', {}))
    const section = formOf((await runProcess({ actionmetadataid: '1' }, {}, 'layoutPage'))!.config)
    endDrawing = drawForm(section)
    return section
  }
  const column = (one: FieldMeta) => {
    const { paramrealpath: path = '', datatype, recordtype, choosetype, lookupmetadataid, isshow } = one
    const followed = Object.values(scripts.lookupparamconfig).filter(
      ({ fieldpath, parampath }) =>
        fieldpath === path && fields.some(({ paramrealpath }) => paramrealpath === parampath),
    )
    return indicatorField(path.toUpperCase(), {
      isrender: isshow,
      showtype: lookupmetadataid
        ? 'combo'
        : datatype === 'group'
          ? recordtype
          : datatype === 'button'
            ? 'button'
            : 'text',
      // From another indicator no rows can be picked, and no list can follow a field.
      ...(lookupmetadataid && { [followed.length ? 'lookupindicatorid' : 'lookupmetadataid']: lookupmetadataid }),
      ...{ choosetype, mdidfield: 'id', mdnamefield: 'name' },
      mapcriteria: followed.map(({ parampath, parammetadatacode }) => ({
        srccolumnname: parampath.split('.').at(-1),
        trgcolumnname: parammetadatacode,
      })),
    })
  }
  forms.server.answers.getChecklistInfo_004 = success({
    ...{ id: '5', crudid: '6', detailmethodinfo: fields.map(column) },
    jsonconfig: JSON.stringify({ id: '5', ...scripts }),
  })
  const item = { actionmetadataid: '6', config: { indicatorid: '5' }, srcindicatorid: '5', getdataid: '9' }
  await forms.show((await runGlossary({ ...item, methodname: 'update' }, {})) as ScreenLoad)
  return screenForm()
}

type Step = [what: string, one: number, two: number]
interface Difference {
  saved: unknown
  meant: unknown
}

/** What the last walk has left behind: forms of one user share the variables of their scripts. */
let reading: Promise<unknown> = Promise.resolve()

const walk = async (written: OrderForm, steps: Step[], hurry?: number): Promise<Difference | undefined> => {
  const { has } = written
  let any = chance(hurry ?? 0)
  mockPages.length = 0
  time.slow(() => 0)
  await time.ended(reading)
  await forms.reset()
  const { server, saving } = orderServer(forms, written)
  let form = await time.ended(open(written))
  const slowDown = () => hurry && time.slow(() => any(4) && any(any(4) ? 400 : 2000))
  slowDown()
  const settle = async () => {
    await time.pass(5)
    await time.ended(form.work.ended())
    await time.pass(5)
  }
  const rest = () => (hurry ? time.pass(any(60)) : settle())
  const begin = (work: unknown) => void Promise.resolve(work).catch(() => {})

  const order = firstOrder()
  /** The user is asked one question after the other, and says yes to everything. */
  let answered = Promise.resolve()
  jest.spyOn(CustomAlert, 'seen').mockImplementation(() => answered)
  jest.spyOn(CustomAlert, 'showDialog').mockImplementation((_type, _text, _title, yes) => {
    const think = () => new Promise((done) => setTimeout(done, any(20)))
    answered = answered.then(think).then(() => begin((yes as () => unknown)()))
  })
  /** The row in the row editor, and the part of it that is open over that. */
  let edited: { row: Dict; at: number; part?: { n: string; at: number } } | undefined
  const fieldAt = (path: string) => form.config.attrLink.find(({ paramrealpath }) => paramrealpath === path)!
  const there = (group = 'dtl') => (rowsOf(form.data[group]) as Dict[]).filter(({ rowstate }) => rowstate !== 'removed')
  /** Finds a row by what is written in it. Who can not tell it from others waits until everything is there. */
  const shown = async (row: Dict): Promise<Dict> => {
    const found = there().filter(({ tag }) => tag && String(tag) === row.tag)
    if (found.length !== 1) await settle()
    return found.length === 1 ? found[0] : there()[order.dtl.indexOf(row)]
  }
  const numberOf = async (row: Dict) => {
    const own = await shown(row)
    return rowsOf(form.data.dtl).indexOf(own)
  }

  const offered = (path: string, row: Dict): string[] | undefined => {
    const ids = (rows: Dict[]) => ['', ...rows.map(({ id }) => id)]
    const { sort } = path === 'dtl.item' ? order.head : ({} as Dict)
    const ofSort = ids(orderedGoods.filter(({ kind }) => !sort || kind === sort))
    // Without goods, a size could be that of any, also one that is only about to go.
    if (path.endsWith('item')) return row.hadSize && ofSort.length > 1 ? ofSort.slice(1) : ofSort
    if (path === 'dtl.size') return ids(orderLists.sizes.filter(({ good }) => good === row.item))
    return { customer: ids(orderLists.customers), sort: ['', 'a', 'b'], kinds: ['', 'a', 'b', 'b,a', 'c,a', 'a,b,c'] }[
      path
    ]
  }
  const enter = (place: FieldPlace, path: string, value: string, row: Dict = {}) => {
    const item = fieldAt(path)
    if (!isLookup(item)) return begin(commitField(place, item, value))
    const rows = orderLists[String(item.lookupmetadataid || item.lookupindicatorid)]
    const choose = (wanted: string) => rows.find(({ id, good }) => id === wanted && (!good || good === row.item))
    const chosen = value ? value.split(',').map((id) => getComboValue(writtenBy(has.server, choose(id)), item)) : []
    begin(place.commit(item, chosenValues(place, item, chosen)))
  }
  const enterOneOf = (place: FieldPlace, paths: string[], two: number, row: Dict) => {
    const path = paths[two % paths.length]
    const choices = offered(path, row)
    const nth = Math.floor(two / paths.length)
    const value = choices ? choices[nth % choices.length] : String(nth + 1)
    enter(place, path, value, row)
    return [path, value] as const
  }
  const enterInRow = (place: FieldPlace, row: Dict, two: number) => {
    // What a question is about is not typed as well.
    const open = row.item === '2' ? [] : ['dtl.hint', ...(has.asks ? [] : ['dtl.price'])]
    const paths = ['dtl.item', 'dtl.qty', 'dtl.note', ...open, ...(has.sizes ? ['dtl.size'] : [])]
    const [path, value] = enterOneOf(place, paths, two, row)
    meantInRow(written, row, path.slice('dtl.'.length), value)
    // Sizes of other goods are called the same: the user looks at what was found.
    return path === 'dtl.size' ? settle() : undefined
  }

  const take = (another: boolean) => {
    begin(addRow(form, another))
    const { row, at, part } = edited!
    if (part) {
      row.parts ??= []
      if (part.n) row.parts.splice(part.at < 0 ? row.parts.length : part.at, part.at < 0 ? 0 : 1, part.n)
      edited!.part = another ? { n: '', at: -1 } : undefined
      return
    }
    if (at >= 0) order.dtl[at] = row
    else if (Object.keys(told(row)).length) order.dtl.push(row)
    edited = another ? { row: {}, at: -1 } : undefined
  }
  const tag = (one: number, two: number) => {
    if (!edited || edited.part || one % 5 === 0) return
    edited.row.tag = `n${one}-${two}`
    enter(rowEditorPlace(form), 'dtl.tag', edited.row.tag)
  }

  const inEditor: Record<string, (one: number, two: number) => unknown> = {
    type: (_, two) => {
      const { row, part } = edited!
      if (!part) return enterInRow(rowEditorPlace(form), row, two)
      part.n = String(two + 1)
      enter(rowEditorPlace(form), 'dtl.parts.n', part.n)
    },
    new: () => {
      if (edited!.part || !has.parts) return
      openNewRow(form, fieldAt('dtl.parts'))
      edited!.part = { n: '', at: -1 }
    },
    open: (one) => {
      const { part, row } = edited!
      if (part || !row.parts?.length) return
      const at = one % row.parts.length
      openRow(form, fieldAt('dtl.parts'), at)
      edited!.part = { n: row.parts[at], at }
    },
    remove: (one) => {
      const { part, row } = edited!
      if (part || !row.parts?.length || !has.worksOutAgain) return
      const at = one % row.parts.length
      begin(deleteRowsColumn(form, at, fieldAt('dtl.parts')))
      row.parts.splice(at, 1)
    },
    next: (one, two) => {
      take(true)
      tag(one, two)
    },
    take: () => take(false),
    leave: () => {
      begin(leaveAddRows(form, fieldAt(edited!.part ? 'dtl.parts' : 'dtl')))
      if (edited!.part) edited!.part = undefined
      else edited = undefined
    },
  }
  const inForm: typeof inEditor = {
    type: async (_, two) => {
      const paths = ['customer', 'note', 'item', 'qty', 'tag', ...(has.asks ? [] : ['discount'])]
      if (has.kindsOfGoods) paths.push('sort')
      if (has.duties) paths.push('kinds')
      const [path, value] = enterOneOf(formPlace(form), paths, two, {})
      meantInHead(written, order, path, value)
      // To work with rows that come or change, the user has to see them.
      if (['kinds', 'sort'].includes(path)) await settle()
    },
    cell: async (one, two) => {
      const row = order.dtl[one % order.dtl.length]
      if (row && has.cells) await enterInRow(rowPlace(form, fieldAt('dtl'), await shown(row)), row, two)
    },
    duty: (one, two) => {
      const at = one % order.duties.length
      if (!order.duties[at]) return
      order.duties[at].who = String(two)
      enter(rowPlace(form, fieldAt('duties'), there('duties')[at]), 'duties.who', String(two))
    },
    new: (one, two) => {
      openNewRow(form, fieldAt('dtl'))
      edited = { row: {}, at: -1 }
      tag(one, two)
    },
    open: async (one) => {
      const at = one % order.dtl.length
      const row = order.dtl[at]
      if (!row) return
      openRow(form, fieldAt('dtl'), await numberOf(row))
      edited = { row: structuredClone(row), at }
    },
    remove: async (one) => {
      const row = order.dtl[one % order.dtl.length]
      if (!row) return
      begin(deleteRowsColumn(form, await numberOf(row), fieldAt('dtl')))
      order.dtl.splice(order.dtl.indexOf(row), 1)
    },
    pick: async (one, two) => {
      const isOffered = has.worksOutAgain && fieldAt('dtl.item').lookupmetadataid
      if (!isOffered || order.dtl.some(({ picked }) => picked === 'saved')) return
      await settle()
      await time.ended(showRowsModelPopup(form, fieldAt('dtl')))
      const { data } = form.now.rowsconfigData
      for (const listed of [data[one % data.length], data[two % data.length]]) {
        const place = pickPlace(form, fieldAt('dtl'), listed)
        const { id, price, tag } = goodOf(String(listed.id))!
        const found = order.dtl.filter((row) => (row.item || row.picked) === id)
        const own = found.find(({ picked }) => picked)
        const qty = one % 3 ? '' : String(two + 1)
        if (qty) begin(place.commit(indicatorField('qty'), { qty }))
        if (qty && found.length) (own ?? found[0]).qty = qty
        else begin(place.openRow!())
        if (!found.length) {
          // Where there is to be one, it takes the place of the one before.
          if (has.source === 'indicator') order.dtl = order.dtl.filter(({ picked }) => !picked)
          order.dtl.push({ item: id, price, tag, qty, picked: id })
        } else if (own && !qty) order.dtl.splice(order.dtl.indexOf(own), 1)
        await rest()
      }
      begin(leaveAddRows(form, fieldAt('dtl')))
    },
    add: async () => {
      if (!has.worksOutAgain) return
      const { item = '', qty = '', tag = '' } = order.head
      if (!offered('dtl.item', {})!.includes(item)) return
      // Rows without an item would be the same.
      if (has.tidies && ![order.head, ...order.dtl].every((row) => row.item)) return
      begin(formPlace(form).press!(fieldAt('add')))
      order.dtl.push({ item, qty, tag, price: goodOf(item)?.price ?? '' })
      const isFirst = (row: Dict, _: number, rows: Dict[]) => rows.find((other) => other.item === row.item) === row
      if (has.tidies) order.dtl = order.dtl.filter(isFirst)
      await settle()
    },
    copy: async () => {
      if (!has.copies) return
      begin(formPlace(form).press!(fieldAt('copy')))
      order.copies = structuredClone(order.dtl)
      await settle()
    },
    refused: async (one) => {
      await time.ended(sending)
      saving(one % 2 ? 'refused' : 'lost')
      await time.ended(saveForm(form))
      saving('accepted')
    },
  }
  /** A save that the user has not waited for. */
  let sending: Promise<unknown> = Promise.resolve()
  /** Another screen has lain over the form. */
  const back = () => time.ended(refreshForm(form.config))
  const reopen = async () => {
    time.slow(() => 0)
    form = await time.ended(open(written))
    slowDown()
  }
  const signIn = async () => {
    await time.ended(sending)
    // With the session a question would go, too.
    if (!isHalfFilled() || has.asks) return
    forms.server.answers.ANY = refusal('', 'session_unregistred')
    await time.ended(serverData('ANY').catch(() => {}))
    await comeBack()
  }
  /** The phone has ended the app while it rested. */
  const restart = async () => {
    await time.ended(sending)
    await settle()
    if (!isHalfFilled() || has.asks) return
    // What scripts have said of a row that is open stays said when it is given up after that.
    if (edited && edited.at >= 0) return
    forms.endApp()
    endDrawing?.()
    endDrawing = undefined
    await comeBack()
    form = screenForm()
    // A row in which nothing was typed is not opened again.
    if (!editedRow(form)) edited = undefined
  }
  const comeBack = async () => {
    mockPages.length = 0
    setLoginUserInfo({ sessionid: `s${any(1000)}`, id: '7' })
    forms.navigator.open.mockClear()
    resumeForm()
    const [item, json] = forms.navigator.open.mock.calls[0] ?? []
    const load = has.source === 'indicator' ? runGlossary : runProcess
    if (item) await time.ended(load(item, json ?? {}).then((found) => forms.show(found as ScreenLoad)))
    // What was typed by then is what the server has.
    else await reopen()
    await time.pass(5)
  }

  const stateOf = (row: Dict) => {
    const place = rowPlace(form, fieldAt('dtl'), row)
    const [price, hint, note] = ['price', 'hint', 'note'].map((name) => fieldAt(`dtl.${name}`))
    return [fieldState(place, price).locked, !fieldState(place, hint).shown, isRequired(note, form.expression, row)]
  }
  /** Saves the order. What a row lacks has to be asked for; then it is filled in. */
  const save = async (): Promise<Difference | undefined> => {
    await time.ended(sending)
    const before = server.saves
    const lacking = order.dtl.filter(({ item, note }) => item === '2' && !note)
    await time.ended(saveForm(form))
    const isSaved = server.saves > before
    if (isSaved === !!lacking.length) return { saved: isSaved, meant: !isSaved }
    if (isSaved) {
      const saved = { ...asSaved(server.record), states: there().map(stateOf) }
      const meant = { ...expected(written, order), states: order.dtl.map(({ item }) => Array(3).fill(item === '2')) }
      return JSON.stringify(saved) === JSON.stringify(meant) ? undefined : { saved, meant }
    }
    await settle()
    for (const row of lacking) {
      enter(rowPlace(form, fieldAt('dtl'), await shown(row)), 'dtl.note', 'filled in')
      row.note = 'filled in'
    }
    return save()
  }
  /** After that the user opens the form anew, or comes back to it, or goes on in it at once, or even sooner. */
  const saveAndGoOn = async (way: number) => {
    if (way === 3 && hurry) sending = saveForm(form)
    else {
      const difference = await save()
      if (difference) return difference
    }
    if (way === 0) await reopen()
    else if (way === 1) {
      reading = back()
      if (!hurry) await reading
    }
    for (const row of order.dtl) if (row.picked) row.picked = way ? 'saved' : ''
  }

  for (const [what, one, two] of steps) {
    // A step takes as long as it did when others are left out.
    if (hurry) any = chance(hurry + one * 1000 + two)
    if (what === 'save' && !edited) {
      const difference = await saveAndGoOn(one % 4)
      if (difference) return difference
    } else if (what === 'back') await back()
    else if (what === 'signIn') await signIn()
    else if (what === 'restart') await restart()
    else await (edited ? inEditor : inForm)[what]?.(one, two)
    await rest()
  }
  if (edited?.part) take(false)
  if (edited) take(false)
  return save()
}

const ways = 'type cell duty new open next take leave remove pick add copy refused save back signIn restart'.split(' ')
/** Each walk does a few things again and again, often with the same row. */
const stepsOf = (seed: number): Step[] => {
  const any = chance(seed)
  const often = ['type', 'type', 'type', 'open', 'new', ...ways.filter(() => any(5) < 2)]
  const [row, size] = [any(5), [20, 60, 1000][any(3)]]
  const length = 3 + any([4, 10, 20][any(3)])
  return Array.from({ length }, () => [often[any(often.length)], any(3) ? row : any(1000), any(size)])
}

const difference = (form: OrderForm, steps: Step[], hurry?: number) =>
  walk(form, steps, hurry).catch((error): Difference => ({ saved: String(error.stack), meant: 'without an error' }))

/** The fewest steps that still make a difference. */
const shortest = async (form: OrderForm, steps: Step[], hurry?: number): Promise<Step[]> => {
  for (const step of steps) {
    const fewer = steps.filter((other) => other !== step)
    if (await difference(form, fewer, hurry)) return shortest(form, fewer, hurry)
  }
  return steps
}

const [first, last] = (process.env.WALKS ?? '1-30').split('-').map(Number)
const seeds = Array.from({ length: last - first + 1 }, (_, at) => first + at)

test.each(seeds)('what is saved is what was meant (%i)', async (seed) => {
  const form = orderForm(seed)
  const steps = stepsOf(seed)
  for (const hurry of [undefined, seed]) {
    if (!(await difference(form, steps, hurry))) continue
    const fewest = await shortest(form, steps, hurry)
    const found = await difference(form, fewest, hurry)
    const { saved, meant } = found ?? { saved: 'something else each time', meant: 'the same each time' }
    expect({ saved, hurry, steps: fewest, form: form.has, scripts: form.scripts }).toEqual({ saved: meant })
  }
})
