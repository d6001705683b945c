import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { loadScreen } from '@/core/screens'
import type { Dict, ScreenLoad } from '@/core/types'
import { type DataViewConfig, openListSession, SelectDataViewItemBtn, selectDataViewItemList } from '@/dataview'
import { refreshForm, saveButton, screenForm } from '@/forms'
import { field, type TestForms, testForms } from '@/forms/testForms'
import { chance } from '@/forms/testTime'
import { refusal, settled, success } from '@/session/testServer'

// Companies drawn at random: three kinds of record whose ids repeat, lists whose rows and buttons lead from one kind to another,
// and forms that read what they show in one way or another. Some lists stand in a workspace, some servers write ids as numbers, and
// a save can be refused. Whatever is pressed, the records end up as a plain model has them.
//
// COMPANIES=1-5000 npx jest anyCompany   tries as many companies as you have time for.

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())

const kinds = ['order', 'customer', 'shop'] as const
type Kind = (typeof kinds)[number]
type Row = Dict<string>
type Tables = Record<Kind, Row[]>
const refs = (kind: Kind) => kinds.filter((other) => other !== kind).map((other) => `${other}id`)

/**
 * What the form begins with: nothing, another record as a pattern, the record that it changes, or the one that belongs to the row
 * from which it opens, if there is one.
 */
type Way = 'new' | 'copy' | 'change' | 'belonging'
interface Form {
  id: string
  kind: Kind
  way: Way
  actiontype: string
  /** The values are those of the row: the form reads nothing. */
  isPlain: boolean
  isSeries: boolean
}
interface Link {
  from: Kind
  /** By the form's name, the member of the row that is handed over. */
  give?: [string, string]
  form: Form
  isButton: boolean
  /** What the workspace is about in which the button stands over a list. */
  around?: Kind
}

const draw = (seed: number) => {
  const any = chance(seed)
  const one = <Item>(items: readonly Item[]): Item => items[any(items.length)]
  const tables = Object.fromEntries(
    kinds.map((kind) => {
      const row = (at: number): Row => {
        const to = refs(kind).map((ref) => [ref, any(4) ? String(any(4) + 1) : ''])
        return { id: String(at + 1), name: `${kind} ${at + 1}`, ...Object.fromEntries(to) }
      }
      return [kind, Array.from({ length: 4 }, (_, at) => row(at))]
    }),
  ) as Tables
  const links = Array.from({ length: 6 }, (_, at): Link => {
    const [from, kind] = [one(kinds), one(kinds)]
    const isOwn = from === kind
    const isHeader = any(5) === 0
    const ways: Way[] = isHeader ? ['new', 'change'] : isOwn ? ['copy', 'change'] : ['new', 'change', 'belonging']
    const way = one(ways)
    const isFromOther = !isOwn && way === 'change' && any(3) > 0
    // What the row does not name is yet to be made.
    const isNamed = isOwn || isFromOther || way === 'belonging'
    const actiontype = way === 'new' || way === 'copy' ? 'insert' : isNamed ? one(['update', '']) : ''
    const isPlain = way === 'new' || (way === 'change' && isOwn && any(3) === 0)
    const form = { id: `f${at}`, kind, way, actiontype, isPlain, isSeries: any(4) === 0 }
    const give: Link['give'] = isOwn ? ['id', 'id'] : isFromOther ? ['id', `${kind}id`] : [`${from}id`, 'id']
    const around = isHeader && any(2) ? one(kinds.filter((other) => other !== kind)) : undefined
    if (around) return { from, form, isButton: true, around, give: [`${around}id`, 'id'] }
    return { from, form, isButton: isHeader || any(2) === 0, ...(!isHeader && { give }) }
  })
  /** Some servers write ids as numbers, in all their answers or in some. */
  const numbers = [any(3) === 0, any(3) === 0, any(3) === 0]
  return { any, one, tables, links, isStrict: any(2) === 0, numbers, isBusy: false }
}
type Company = ReturnType<typeof draw>

/** A row as the server writes it in its lists (0), its records (1) or its answers to a save (2). It leaves out what is empty. */
const written = ({ numbers }: Company, answer: number, row: Row): Dict =>
  Object.fromEntries(
    Object.entries(row)
      .filter(([, value]) => value)
      .map(([name, value]) => [name, numbers[answer] && name !== 'name' ? Number(value) : value]),
  )

/** The server of a company. A form leaves out what is empty: that was emptied. */
const serve = (company: Company) => {
  const { tables, links, isStrict } = company
  const { answers } = forms.server
  const fieldsOf = (kind: Kind) => ['id', 'name', ...refs(kind)].map((path) => field(path))
  const described = ({ id, kind, way, actiontype, isPlain, isSeries }: Form, give: Link['give']) => {
    const by = way === 'belonging' ? give![0] : 'id'
    return {
      ...{ metadataid: id, metadatacode: `SAVE_${kind}`, processname: id, actiontype },
      runmode: isSeries ? 'saveadd' : '',
      ...(!isPlain && {
        getdataprocesscode: `GET_${kind}`,
        meta_process_default_get: { 0: { code: 'GET', fieldpath: by, parampath: by } },
      }),
      meta_process_param_attr_link_mobile: fieldsOf(kind),
    }
  }
  answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = ({ parameters }) => {
    const { form, give } = links.find((link) => link.form.id === parameters.id)!
    return success(described(form, give))
  }
  for (const kind of kinds) {
    answers[`GET_${kind}`] = ({ parameters: { criteria } }) => {
      const asked = Object.entries<Dict>(criteria)
      const fits = (row: Row) => asked.every(([name, conditions]) => row[name] === String(conditions[0].operand))
      const found = asked.length && tables[kind].find(fits)
      if (found) return success(written(company, 1, found))
      return isStrict && criteria.id ? refusal('Not found') : success(null)
    }
    answers[`SAVE_${kind}`] = ({ parameters }) => {
      if (company.isBusy) return refusal('Busy')
      const values = Object.fromEntries(['name', ...refs(kind)].map((name) => [name, String(parameters[name] ?? '')]))
      const old = tables[kind].find(({ id }) => id === String(parameters.id))
      if (parameters.id && !old) return refusal(`No ${kind} ${parameters.id}`)
      const row = old ?? { id: String(tables[kind].length + 1) }
      if (!old) tables[kind].push(row)
      Object.assign(row, values)
      return success(written(company, 2, { id: row.id }))
    }
  }
}

/** What must come of a press: the record that is changed, if there is one, what the form shows, and with what the next one begins. */
const meant = (tables: Tables, { from, give, around, form: { kind, way, isPlain } }: Link, row: Row | undefined) => {
  const table = tables[kind]
  const named: Row = row && give ? { [give[0]]: row[give[1]] } : {}
  // A workspace gives nothing but what it names.
  const given: Row = { ...(!around && row), id: '', ...named }
  const shown = (record: Row): Row =>
    Object.fromEntries(['name', ...refs(kind)].map((name) => [name, record[name] ?? '']))
  if (way === 'belonging') {
    const found = table.find((record) => record[`${from}id`] === row!.id)
    return { record: found, values: shown(found ?? given), next: shown(found ? named : given) }
  }
  const found = given.id ? table.find(({ id }) => id === given.id) : undefined
  const values = shown(isPlain ? given : (found ?? given))
  const record = way === 'change' ? found : undefined
  return { record, values, next: way === 'copy' ? values : shown(record ? named : given) }
}

const list = (from: Kind, links: Link[]) =>
  ({
    ...{ isDataView: '1', metadataid: from, Criteria: [], Style: {}, GroupLink: {} },
    ShowColumn: ['id', 'name', ...refs(from)].map((path) => field(path)),
    DrillDown: links.map(({ give, form: { id: linkmetadataid } }) => {
      const [trgparam, srcparam] = give!
      return { linkmetadataid, metatypeid: TYPE.PROCESS, trgparam, srcparam }
    }),
  }) as unknown as DataViewConfig

/** A list in a workspace that was opened with the row. */
const listWithin = (from: Kind, target: string, [parampath, fieldpath]: [string, string], row: Dict) => {
  const wsConfig = { conf: { meta_workspace_param_map_mobile: [{ targetmetaid: target, parampath, fieldpath }] } }
  const config = list(from, [])
  const item = { actionmetadataidws: 'w', wsConfig }
  openListSession(config, { item, row }, { keyOf: ({ id }) => id, page: async () => [] })
  return config
}

const press = async (link: Link, given?: Dict) => {
  const { from, give, isButton, around, form } = link
  const [inputparampath, viewfieldpath] = give ?? []
  const button = {
    ...{ processmetadataid: form.id, metadatacode: form.id, metatypeid: TYPE.PROCESS, actiontype: 'update' },
    meta_dm_transfer_process_mobile: give && !around ? [{ id: '1', inputparampath, viewfieldpath }] : [],
  }
  if (around) SelectDataViewItemBtn(button, undefined, listWithin(from, form.id, give!, given!))
  else if (isButton) SelectDataViewItemBtn(button, given, list(from, []))
  else selectDataViewItemList(given!, list(from, [link]))
  const [item, json = {}, , criteriaDefault] = forms.navigator.open.mock.lastCall!
  await forms.show((await loadScreen({ item, json, criteriaDefault })) as ScreenLoad)
}

const walk = async (seed: number) => {
  await forms.reset()
  const company = draw(seed)
  const { any, one, tables, links } = company
  const model = structuredClone(tables)
  serve(company)
  const steps: string[] = []
  for (let step = 0; step < 6; step++) {
    const link = one(links)
    const opener = link.around ?? link.from
    const row = link.give && one(model[opener])
    const { kind, isSeries } = link.form
    await press(link, row && written(company, 0, tables[opener].find(({ id }) => id === row.id)!))
    const { record, next, ...first } = meant(model, link, row)
    let { values } = first
    const { data } = screenForm()
    const shown = Object.fromEntries(Object.keys(values).map((name) => [name, String(data[name] ?? '')]))
    steps.push(
      `${link.isButton ? 'button' : 'row'} ${opener} ${row?.id} → ${JSON.stringify(link.form)} by ${link.give}`,
    )
    if (JSON.stringify(shown) !== JSON.stringify(values)) return { steps, shown, meant: values }
    let changed = record
    for (let again = any(3); again >= 0; again--) {
      const name = `${seed}.${step}.${again}`
      if (any(3) === 0) await refreshForm(screenForm().config)
      screenForm().data.name = name
      company.isBusy = any(6) === 0
      if (company.isBusy) {
        await saveButton(screenForm())
        if (forms.told().at(-1)?.[1] === 'savedAlready') await forms.confirm()
        await settled()
        company.isBusy = false
        steps.push('refused')
      }
      forms.shown.mockClear()
      await saveButton(screenForm())
      const isAsked = forms.told().some(([, message]) => message === 'savedAlready')
      if (isAsked) await forms.confirm()
      await settled()
      steps.push(`save ${name}${isAsked ? ', once more' : ''}`)
      if (changed) Object.assign(changed, values, { name })
      else model[kind].push({ id: String(model[kind].length + 1), ...values, name })
      if (JSON.stringify(tables) !== JSON.stringify(model)) return { steps, tables, meant: model }
      if (isSeries) {
        changed = undefined
        values = next
      }
    }
  }
  return undefined
}

const [first, last] = (process.env.COMPANIES ?? '1-25').split('-').map(Number)
test.each(Array.from({ length: last - first + 1 }, (_, at) => first + at))('company %i', async (seed) => {
  expect(await walk(seed)).toBeUndefined()
})
