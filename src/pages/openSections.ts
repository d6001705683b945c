import type { TextStyle, ViewStyle } from 'react-native'
import { askFirst, unlocked } from '@/core/dialogs'
import { followed } from '@/core/followed'
import { sameWork } from '@/core/order'
import { failureKind } from '@/core/request'
import { type Loaded, screenKindFor } from '@/core/screens'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import type { ScreenConfig, ScreenLoad } from '@/core/types'
import { isOn } from '@/core/values'
import { sessionOf } from '@/dataview'
import { type FormSession, formOf, holdsWork } from '@/forms'
import { forgetMetadata } from '@/session'
import type { Section } from './sections'
import { loadTab, type TabSet } from './tabs'

/** A section and how far it has come. */
export interface SectionState extends Section {
  phase: 'waiting' | 'loading' | 'shown' | 'failed'
  load?: ScreenLoad
  /** The tab of its workspace whose content is on its way. */
  pressedTab?: number
  /** In the server's words, or ours. */
  reason?: string
}

export interface PageState {
  /** Of the page itself; its sections have their own. */
  phase: 'loading' | 'shown' | 'failed'
  /** Of a page that the server will not show, in its own words. */
  reason?: string
  sections: readonly SectionState[]
  /** Its own name, for whom no menu has led here. */
  title?: string
  style?: ViewStyle & TextStyle
  isRefreshing?: boolean
}

/** So long the next section waits for the one before it: with a quick server they come in their order. A slow one holds nobody up. */
const patience = 50
const late = () => new Promise((resolve) => setTimeout(resolve, patience))

/** What stands below the record or the list of a configuration. */
export const relatedSections = new WeakMap<ScreenConfig, OpenSections>()

/** The forms in what a section shows, those of a page in its place included. */
export const formsIn = ({ load }: SectionState): FormSession[] => {
  if (!load) return []
  const { config } = load
  const inner: OpenSections | undefined = config.openPage ?? relatedSections.get(config)
  const own = config.openPage || isOn(config.isDataView) ? [] : [formOf(config)]
  return [...own, ...(inner?.now().sections.flatMap(formsIn) ?? [])]
}

/** It has a stored record. Saved as it was loaded, it would undo what has been changed elsewhere since. */
const canOutdate = ({ load }: SectionState): boolean =>
  !!load &&
  screenKindFor(load.config)?.name === 'form' &&
  load.config.actiontype !== 'view' &&
  !formOf(load.config).isNew

/**
 * Sections that stand on one screen. Each of them loads, fails and is tried again by itself. What is on its way is not asked
 * for again, and where something else is wanted meanwhile, only the answer to that counts: nobody has typed into a form that
 * another one then replaces.
 */
export class OpenSections {
  private readonly state: ReturnType<typeof followed<PageState>>
  private readonly content: (section: SectionState) => Promise<Loaded>
  private readonly opens = sameWork<number, void>()
  /** What each section has been asked for last, until it is there. */
  private readonly asked = new Map<number, { ticket: number; end: Promise<void> }>()
  /** The section that was pressed last: a change elsewhere was made from there. */
  private used = -1
  /** These have not been loaded anew since something was changed. Behind a tab they wait for the user. */
  private readonly old = new Set<number>()

  constructor(first: PageState, content: (section: SectionState) => Promise<Loaded>) {
    this.state = followed(first)
    this.content = content
  }

  now = () => this.state.now()
  useState = () => this.state.use()
  protected set = (change: Partial<PageState>) => this.state.change(change)

  private setSection(index: number, change: Partial<SectionState>) {
    this.set({
      sections: this.now().sections.map((section, at) => (at === index ? { ...section, ...change } : section)),
    })
  }

  /** Loads what is missing: all of it, or what had not come when the user left. */
  open = () => this.opens.run(screenTicket(), () => this.complete())

  protected async complete() {
    const ticket = screenTicket()
    for (const index of this.now().sections.keys()) {
      const { phase, load } = this.now().sections[index]
      if (phase === 'waiting' || phase === 'loading') await Promise.race([this.load(index), late()])
      else sessionOf(load?.config)?.resume()
      if (!isCurrentTicket(ticket)) return
    }
  }

  /** The end of what a section is loading for the open screen. */
  private running(index: number) {
    const question = this.asked.get(index)
    return question && isCurrentTicket(question.ticket) ? question.end : undefined
  }

  /** `otherwise`: what the section shows when nothing comes. */
  private ask(index: number, load: () => Promise<Loaded>, otherwise: SectionState['phase']) {
    const ticket = screenTicket()
    const answer = async () => {
      let found: Loaded
      let reason: string | undefined
      try {
        found = await load()
      } catch (error) {
        if (failureKind(error)) reason = (error as Error).message
        else {
          console.error(error)
          forgetMetadata({ actionmetadataid: this.now().sections[index].record.metadataid })
        }
      }
      // Coming back, the user finds it as it was, and it is asked for again.
      if (!isCurrentTicket(ticket) || this.asked.get(index) !== question) return
      this.asked.delete(index)
      if (found) this.begin(index, found)
      this.setSection(index, {
        pressedTab: undefined,
        ...(found ? { phase: 'shown', load: found } : { phase: otherwise, reason }),
      })
    }
    const question = { ticket, end: Promise.resolve() }
    this.asked.set(index, question)
    this.setSection(index, { phase: 'loading' })
    question.end = answer()
    return question.end
  }

  /** Where a form of its own would give way to the screen below, one on a page begins anew. */
  private begin(index: number, { config }: ScreenLoad) {
    // What is related to a record stands below it on a screen of its own: tasks have tasks, and these have tasks again.
    delete config.rowsRelationPage
    const refreshOthers = () =>
      void this.refreshAfterChange((section, at) => at !== index && (section.reloads || canOutdate(section)))
    const list = sessionOf(config)
    if (list) list.whenChanged = refreshOthers
    if (screenKindFor(config)?.name !== 'form') return
    formOf(config).values.whenLeft = () => {
      this.used = -1
      void this.load(index)
      refreshOthers()
    }
  }

  private load(index: number): Promise<void> {
    const section = this.now().sections[index]
    const { load, pressedTab } = section
    // A workspace stays at the tab that the user has chosen. One that has not come can be locked: it waits for its user.
    const hasTab = pressedTab !== undefined || !load?.config.isFailedTab
    const tabs = hasTab ? (load?.menus as TabSet | undefined) : undefined
    return (
      this.running(index) ??
      this.ask(index, () => (tabs?.menus.length ? loadTab(tabs, pressedTab) : this.content(section)), 'failed')
    )
  }

  retry = (index: number) => {
    const { load } = this.now().sections[index]
    // A locked one asks for its password.
    if (load?.config.isFailedTab) this.openTab(index, load.menus!.active ?? 0)
    else void this.load(index)
  }

  use = (index: number) => {
    this.used = index
  }

  /** Another tab of the workspace that a section shows. When it cannot be loaded, the one before stays. */
  openTab = (index: number, tab: number) => {
    const section = this.now().sections[index]
    const tabs = section.load?.menus as TabSet
    const isFailed = section.phase === 'failed' || section.load?.config.isFailedTab
    if (tab === (section.pressedTab ?? tabs.active ?? 0) && !isFailed) return
    const turn = () => {
      this.setSection(index, { pressedTab: tab })
      void this.ask(index, () => loadTab(tabs, tab), 'shown')
    }
    const hasWork = () => formsIn(section).some((form) => holdsWork(form))
    unlocked(tabs.menus[tab], () => askFirst(hasWork() ? 'leaveUnsaved' : undefined, turn))
  }

  /** The same tabs, with what waits in them by now. */
  recount = (index: number, menus: TabSet) => {
    const { load } = this.now().sections[index]
    if (load) this.setSection(index, { load: { ...load, menus } })
  }

  private refreshSome(isWanted: (section: SectionState, index: number) => boolean, isAfterChange = false) {
    const renew = async (index: number) => {
      // What it is still loading can come from before the change.
      if (this.old.delete(index)) this.asked.delete(index)
      const { load, phase, reloads } = this.now().sections[index]
      const isBeside = isAfterChange && !reloads && index !== this.used
      const refresh = load && phase === 'shown' && screenKindFor(load.config)?.refresh
      await (refresh ? refresh(load.config, isBeside) : this.load(index))
    }
    const all = this.now().sections.map((section, index) => isWanted(section, index) && renew(index))
    return Promise.all(all).catch(() => {})
  }

  private refreshAfterChange(isWanted: (section: SectionState, index: number) => boolean) {
    for (const [index, section] of this.now().sections.entries())
      if (section.tab !== undefined || isWanted(section, index)) this.old.add(index)
    return this.refreshSome(isWanted, true)
  }

  /** The user turns to the tab of a section. */
  turnTo = (index: number) => {
    if (this.old.has(index)) void this.refreshSome((_, at) => at === index)
  }

  /**
   * Brings the data anew, each section in its place; after a change elsewhere only where the user came from, where the page
   * asks for it, and in forms with a record.
   */
  refresh = async (afterChange = false) => {
    if (this.now().phase !== 'shown') return this.open()
    this.set({ isRefreshing: !afterChange })
    const isOld = (section: SectionState, index: number) =>
      section.reloads || index === this.used || canOutdate(section)
    if (afterChange) await this.refreshAfterChange(isOld)
    else await this.refreshSome(() => true)
    this.set({ isRefreshing: false })
  }
}
