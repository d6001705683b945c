import type { TextStyle, ViewStyle } from 'react-native'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { appConfig } from '@/core/config'
import { followed } from '@/core/followed'
import { globValue, setValues } from '@/core/globValue'
import { failureKind } from '@/core/request'
import { screenKindFor } from '@/core/screens'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import type { MenuItem, ScreenLoad } from '@/core/types'
import { asList, isEmpty } from '@/core/values'
import { formOf } from '@/forms'
import { forgetMetadata, getChildMenu, getLayoutPage } from '@/session'
import { loadSection, readPage, type Section, type WorkspacePart } from './sections'
import { loadTab, type TabItem, type TabSet } from './tabs'

/** A section and how far it has come. */
export interface SectionState extends Section {
  phase: 'waiting' | 'loading' | 'shown' | 'failed'
  load?: ScreenLoad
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

/** So long the next section waits for the one before it. A slow one holds nobody up. */
const patience = 250
const late = () => new Promise((resolve) => setTimeout(resolve, patience))

const workspaceOf = ({ actionmetadataidws, wsConfig, selectedItem }: TabItem): WorkspacePart | undefined =>
  actionmetadataidws && { actionmetadataidws, wsConfig, selectedItem }

/** A page with its sections. Each of them loads, fails and is tried again by itself. */
export class OpenPage {
  private readonly followed = followed<PageState>({ phase: 'loading', sections: [] })
  readonly now = this.followed.now
  readonly useState = this.followed.use
  private readonly set = this.followed.change
  private ticket = -1
  /** The section that was pressed last: a change elsewhere was made from there. */
  private used = -1

  /** Gets the menus that the page brings with it. A page in a tab has none of its own, and is not the open screen. */
  private readonly showMenus?: (menu: MenuItem) => void
  readonly menu: TabItem

  constructor(menu: TabItem, showMenus?: (menu: MenuItem) => void) {
    this.menu = menu
    this.showMenus = showMenus
  }

  private setSection(index: number, change: Partial<SectionState>) {
    this.set({
      sections: this.now().sections.map((section, at) => (at === index ? { ...section, ...change } : section)),
    })
  }

  /** Loads what is missing: all of it, or what the user did not wait for when he left. */
  open = async () => {
    this.ticket = screenTicket()
    const { ticket } = this
    if (this.now().phase !== 'shown') {
      this.set({ phase: 'loading' })
      try {
        const id = await this.pageId(ticket)
        const page = readPage(id && (await getLayoutPage(id)))
        if (!isCurrentTicket(ticket)) return
        const sections = page.sections.map((section): SectionState => ({ ...section, phase: 'waiting' }))
        this.set({ phase: 'shown', title: page.title, style: page.style, sections })
        if (this.showMenus) {
          setValues({ pageMetadataid: id, layoutId: id, actionmetatypeid: ACTION_TYPE_ID.PAGE })
          globValue.layoutConfig = { ...globValue.layoutConfig, [id!]: this }
        }
      } catch (error) {
        const kind = failureKind(error)
        if (!kind) console.error(error)
        const reason = kind === 'refused' ? (error as Error).message : undefined
        if (isCurrentTicket(ticket)) this.set({ phase: 'failed', reason })
        return
      }
    }
    for (const [index, { phase }] of this.now().sections.entries()) {
      if (!isCurrentTicket(ticket)) return
      if (phase === 'waiting' || phase === 'loading') await Promise.race([this.load(index), late()])
    }
  }

  /** The page is what the menu names, or the first of its children. */
  private async pageId(ticket: number): Promise<string | undefined> {
    const own = this.menu.actionmetadataid || this.menu.metadataid
    const children = asList<MenuItem>(own ? (await getChildMenu(own, true))?.child : undefined)
    const { pageKey } = appConfig
    const page = isEmpty(pageKey) ? children[0] : children.find(({ code }) => code === pageKey)
    if (!page) return own
    // Its menus come when they come.
    if (this.showMenus) void this.findMenus(page.metadataid!, ticket)
    return page.actionmetadataid
  }

  private async findMenus(id: string, ticket: number) {
    const menu = await getChildMenu(id, true).catch(() => undefined)
    if (menu && asList(menu.child).length && isCurrentTicket(ticket)) this.showMenus?.(menu)
  }

  private load = async (index: number) => {
    const { ticket } = this
    const section = this.now().sections[index]
    // A workspace stays at the tab that the user has chosen.
    const tabs = section.load?.menus as TabSet | undefined
    this.setSection(index, { phase: 'loading' })
    let load: Awaited<ReturnType<typeof loadSection>>
    let reason: string | undefined
    try {
      load = tabs?.menus.length ? await loadTab(tabs) : await loadSection(section, workspaceOf(this.menu))
    } catch (error) {
      if (failureKind(error)) reason = (error as Error).message
      else {
        console.error(error)
        forgetMetadata({ actionmetadataid: section.record.metadataid })
      }
    }
    // Who comes back finds it as it was, and it is asked for again.
    if (!isCurrentTicket(ticket)) return
    // Where a form of its own would give way to the screen below, one on a page begins anew.
    if (load && screenKindFor(load.config)?.name === 'form') {
      formOf(load.config).values.whenLeft = () => {
        this.used = -1
        void this.load(index)
        void this.refresh(true)
      }
    }
    this.setSection(index, load ? { phase: 'shown', load } : { phase: 'failed', reason })
  }

  retry = (index: number) => void this.load(index)

  use = (index: number) => {
    this.used = index
  }

  /** Another tab of a workspace in the place of the one that a section showed. */
  replace = (index: number, load: ScreenLoad) => this.setSection(index, { load })

  /**
   * Brings the data anew, each section in its place; after a change elsewhere only where the user came from, and where the
   * page asks for it.
   */
  refresh = async (afterChange = false) => {
    const { sections, phase } = this.now()
    if (phase !== 'shown') return this.open()
    this.set({ isRefreshing: !afterChange })
    await Promise.all(
      sections.map(async ({ load, reloads, phase: reached }, index) => {
        if (afterChange && !reloads && index !== this.used) return
        const refresh = load && reached === 'shown' && screenKindFor(load.config)?.refresh
        await (refresh ? refresh(load.config) : this.load(index))
      }),
    ).catch(() => {})
    this.set({ isRefreshing: false })
  }
}

/** The page as it was left, when the user comes back to it. */
export const leftPage = (menu: MenuItem): OpenPage | undefined => {
  const page = globValue.layoutConfig?.[globValue.layoutId]
  return page instanceof OpenPage && String(page.menu.metadataid) === String(menu.metadataid) ? page : undefined
}
