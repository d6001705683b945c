import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { appConfig } from '@/core/config'
import { globValue, setValues } from '@/core/globValue'
import { failureKind } from '@/core/request'
import { placeName } from '@/core/screens'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import type { MenuItem } from '@/core/types'
import { asList, isEmpty } from '@/core/values'
import { getChildMenu, getLayoutPage } from '@/session'
import { OpenSections, type SectionState } from './openSections'
import { loadSection, readPage, type WorkspacePart } from './sections'
import type { TabItem } from './tabs'

/** What the tab hands on in which the page stands. */
export const workspaceOf = ({ actionmetadataidws, wsConfig, selectedItem }: TabItem): WorkspacePart | undefined =>
  actionmetadataidws && { actionmetadataidws, wsConfig, selectedItem }

/** A page that the server describes, with its sections. */
export class OpenPage extends OpenSections {
  /** Gets the menus that the page brings with it. A page in a tab has none of its own, and is not the open screen. */
  private readonly showMenus?: (menu: MenuItem) => void
  readonly menu: TabItem
  /** What its sections stand in. */
  private readonly around: string[]

  constructor(menu: TabItem, showMenus?: (menu: MenuItem) => void, within: readonly string[] = []) {
    const around = [...within]
    super({ phase: 'loading', sections: [] }, (section) => loadSection(section, around, workspaceOf(menu)))
    this.menu = menu
    this.showMenus = showMenus
    this.around = around
  }

  protected async complete() {
    if (this.now().phase !== 'shown') await this.loadPage()
    await super.complete()
  }

  private async loadPage() {
    const ticket = screenTicket()
    this.set({ phase: 'loading' })
    try {
      const id = await this.pageId(ticket)
      const page = readPage(id && (await getLayoutPage(id)))
      if (!isCurrentTicket(ticket)) return
      // Also where a menu has led to it, which has an id of its own.
      this.around.push(placeName(ACTION_TYPE_ID.PAGE, id))
      const sections = page.sections.map((section): SectionState => ({ ...section, phase: 'waiting' }))
      this.set({ phase: 'shown', title: page.title, style: page.style, sections })
      if (this.showMenus) {
        setValues({ pageMetadataid: id, layoutId: id, actionmetatypeid: ACTION_TYPE_ID.PAGE, openPage: this })
        globValue.layoutConfig = { ...globValue.layoutConfig, [id!]: this }
      }
    } catch (error) {
      const kind = failureKind(error)
      if (!kind) console.error(error)
      const reason = kind === 'refused' ? (error as Error).message : undefined
      if (isCurrentTicket(ticket)) this.set({ phase: 'failed', reason })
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
}

/** The page as it was left, when the user comes back to it. */
export const leftPage = ({ metadataid, actionmetadataid }: MenuItem): OpenPage | undefined => {
  const page = globValue.openPage
  const isIt =
    page instanceof OpenPage &&
    String(page.menu.metadataid) === String(metadataid) &&
    String(page.menu.actionmetadataid) === String(actionmetadataid)
  return isIt ? page : undefined
}
