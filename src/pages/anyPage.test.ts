import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { type GlobValue, globValue, setGlobValue } from '@/core/globValue'
import { type ScreenOpening, screenKindOf } from '@/core/screens'
import { newScreenTicket } from '@/core/screenTicket'
import type { Dict } from '@/core/types'
import { formOf } from '@/forms/session'
import { chance } from '@/forms/testTime'
import '.'
import { OpenSections, type SectionState } from './openSections'
import { loadSection, readSection } from './sections'

// A page at random: its user saves the form on it, goes to change something elsewhere and comes back, and answers come when they
// like. Once all is quiet, every section is there, and none that has to show a change is older than that.
//
// PAGES=1-50000 npx jest anyPage   tries as many as you have time for.

const turn = () => new Promise((done) => setImmediate(done))

let any = chance(0)
/** How often the records have been changed. */
let version = 0
const held: (() => void)[] = []
const arrive = () => held.splice(any(held.length), 1)[0]?.()
const read = () => {
  const early = any(2) ? version : undefined
  return new Promise<number>((done) => held.push(() => done(early ?? version)))
}

const questions = new WeakMap<Dict, number>()
/** Of several questions for the same list or form the last one counts. */
const refresh = async (config: Dict) => {
  const question = (questions.get(config) ?? 0) + 1
  questions.set(config, question)
  const found = await read()
  if (questions.get(config) === question) config.version = found
}
for (const [type, more] of [
  [TYPE.DATAVIEW, { isDataView: '1' }],
  [TYPE.PROCESS, { actiontype: 'insert' }],
] as const) {
  const load = async ({ item }: ScreenOpening) => ({
    config: { title: item.title, ...more, version: await read() },
    data: {},
  })
  Object.assign(screenKindOf(type)!, { load, refresh })
}

const walk = async (seed: number) => {
  any = chance(seed)
  version = held.length = 0
  setGlobValue({} as GlobValue)
  globValue.useLocalStorage = '0'
  newScreenTicket()
  const form = 3
  const sectionAt = (at: number): SectionState => {
    const record = { metadataid: `${at}`, metatypeid: at === form ? TYPE.PROCESS : TYPE.DATAVIEW }
    const otherattr = any(2) ? '{"config": {"isReload": "1"}}' : undefined
    const tabname = at < 2 && any(2) ? `Tab ${at}` : undefined
    return { ...readSection({ ...record, otherattr, tabname }), phase: 'waiting' }
  }
  const sections = [0, 1, 2, form].map(sectionAt)
  const page = new OpenSections({ phase: 'shown', sections }, (section) => loadSection(section, []))

  /** How old each section may be. */
  const due = sections.map(() => 0)
  let used = -1
  const change = (from: number) => {
    version++
    for (const [at, { reloads, tab }] of sections.entries())
      if (reloads || tab !== undefined || at === from) due[at] = version
  }
  const does: Record<string, () => unknown> = {
    'look elsewhere': () => {
      newScreenTicket()
      void page.open()
    },
    'change something elsewhere': () => {
      newScreenTicket()
      change(used)
      newScreenTicket()
      void page.refresh(true)
      void page.open()
    },
    'pull down': () => void page.refresh(),
    'turn to a tab': () => page.turnTo(any(2)),
    'press in a section': () => {
      used = any(sections.length)
      page.use(used)
    },
    'save the form': () => {
      const { phase, load } = page.now().sections[form]
      if (phase !== 'shown') return
      change(form)
      used = -1
      formOf(load!.config).values.leave({ refresh: true })
    },
  }
  const quiet = async () => {
    for (let idle = 0; idle < 20; idle++) {
      await turn()
      if (held.length) idle = 0
      arrive()
    }
  }

  const steps: string[] = []
  void page.open()
  for (let step = 0; step < 20; step++) {
    const names = Object.keys(does)
    const name = any(2) ? names[any(names.length)] : 'an answer'
    steps.push(name)
    if (does[name]) does[name]()
    else arrive()
    await turn()
  }
  await quiet()
  for (const tab of [0, 1]) page.turnTo(tab)
  await quiet()
  const shown = page.now().sections.map(({ phase, load }) => (phase === 'shown' ? load!.config.version : phase))
  return shown.every((found, at) => found >= due[at]) ? undefined : { steps, shown, due }
}

test('a page shows what was changed, whatever comes when', async () => {
  const [first, last] = (process.env.PAGES ?? '1-3000').split('-').map(Number)
  for (let seed = first; seed <= last; seed++) expect([seed, await walk(seed)]).toEqual([seed, undefined])
}, 1e9)
