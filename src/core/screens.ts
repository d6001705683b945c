import type { ComponentType } from 'react'
import { ACTION_TYPE_ID, actionTypeOf } from './actionTypes'
import { CustomAlert } from './dialogs'
import type { CriteriaMap, Dict, ExpressionState, MenuItem, ScreenConfig, ScreenLoad } from './types'
import { asList, checkIndicatorWebUrl, isBlank } from './values'

/** What asks for a screen: a press on a menu, a tab of the open screen, a section of a page … */
export type OpenedFrom = 'tab' | 'layoutPage' | 'calendar' | (string & {})

/** What a screen is opened with. */
export interface ScreenOpening {
  item: MenuItem
  /** The row, or the values, that it was opened from. */
  json: Dict
  from?: OpenedFrom
  criteriaDefault?: CriteriaMap | Dict | null
  /** What is open around the place that it is for, by `placeName`. Nothing opens once more within itself: it would never end. */
  within?: readonly string[]
}

/** What a load gives. Nothing: it could not be loaded, and the user has been told. An empty text: there is no such screen. */
export type Loaded = ScreenLoad | '' | undefined

/** What a screen's body gets. It fills the room it is given, and scrolls inside of it. */
export interface BodyProps {
  config: ScreenConfig
  /** The rows of a list, or the record of a form. */
  value: any
  aggregateData?: Dict
  expression?: ExpressionState
  screenKey?: string
  /** "auto" in a page of sections: as high as its content, without a scroller of its own. */
  height?: number | 'auto'
}

/** A kind of screen: which items open it, how it loads and what draws it. */
export interface ScreenKind {
  name: string
  /** Action types whose items it opens. Texts and numbers differ here: the text "44" leads nowhere. */
  opens?: readonly (string | number)[]
  /** Gives the screen and writes nothing of the one that is open; who asked publishes it. */
  load?(opening: ScreenOpening): Promise<Loaded>
  /**
   * Whether a configuration is one of this kind, wherever it was loaded. What no kind claims is what has loaded it, or a
   * form.
   */
  fits?(config: ScreenConfig, value?: unknown): boolean
  /** What draws it. Wrap one that most users never see in React's `lazy`. */
  Body?: ComponentType<BodyProps>
  /**
   * Loads the open screen's data again in place. What the user has typed or reached must survive it. `isBeside`: the change was
   * made elsewhere, and neither in it nor on a screen that was opened from it.
   */
  refresh?(config: ScreenConfig, isBeside?: boolean): Promise<unknown>
}

const kinds = new Map<string, ScreenKind>()
const openers = new Map<unknown, ScreenKind>()

/** Each room adds its kinds when the app starts. */
export const registerScreens = (...more: ScreenKind[]) => {
  for (const kind of more) {
    if (kinds.has(kind.name)) throw new Error(`The screen kind ${kind.name} is registered twice`)
    kinds.set(kind.name, kind)
    for (const type of kind.opens ?? []) {
      if (openers.has(type))
        throw new Error(`${kind.name} and ${openers.get(type)!.name} both open items of type ${type}`)
      openers.set(type, kind)
    }
  }
}

/** What opens items of an action type. */
export const screenKindOf = (type: unknown) => openers.get(type)

/** Which kind has loaded a configuration. */
const loadedBy = new WeakMap<ScreenConfig, ScreenKind>()

/**
 * What an open screen is. Flags of the server can make it another kind than the one that has loaded it: a room that builds on
 * another one registers after it, and is asked before it.
 */
export const screenKindFor = (config: ScreenConfig, value?: unknown): ScreenKind | undefined =>
  [...kinds.values()].findLast(({ fits }) => fits?.(config, value)) ?? loadedBy.get(config) ?? kinds.get('form')

/** An item whose web address names an indicator opens that indicator. */
export const withIndicator = (item: MenuItem): MenuItem => {
  const indicator = checkIndicatorWebUrl(String(item.weburl ?? '').toLowerCase())
  return isBlank(indicator) ? item : { ...item, ...indicator }
}

const { MENU } = ACTION_TYPE_ID
const knownTypes: readonly unknown[] = Object.values(ACTION_TYPE_ID)

/** A menu, or an item that opens nothing of its own, shows its children. */
const typeOf = ({ actionmetadataid, actionmetatypeid, child }: MenuItem) =>
  String(actionmetatypeid) === MENU ||
  ((isBlank(actionmetadataid) || isBlank(actionmetatypeid)) && asList(child).length)
    ? MENU
    : actionmetatypeid

export const placeName = (type: unknown, id: unknown) => `${type} ${id}`

/** Stands in the place of what holds itself. */
const leftOut = (item: MenuItem): ScreenLoad => ({
  config: { isLeftOut: true, title: item.translatedname || item.name },
  data: {},
})

/**
 * Loads what an item opens. Loading is not showing: the open screen stays as it is, so that sections, tabs and windows
 * all load this way.
 */
export const loadScreen = async ({
  item: given,
  json,
  within = [],
  ...opening
}: Partial<ScreenOpening>): Promise<Loaded> => {
  if (isBlank(given)) return ''
  const known = withIndicator(given!)
  const actionType = actionTypeOf(known.actionmetatypeid)
  const item = actionType === known.actionmetatypeid ? known : { ...known, actionmetatypeid: actionType }
  const type = typeOf(item)
  const kind = openers.get(type)
  if (!kind && knownTypes.includes(type)) CustomAlert.show({ message: 'unknownPage', messageTitle: 'warning' })
  const { actionmetadataid, actionmetatypeid } = item
  const name = placeName(type, actionmetadataid)
  if (!isBlank(actionmetadataid) && within.includes(name)) return leftOut(item)
  const load = await kind?.load?.({
    ...opening,
    item,
    json: isBlank(json) ? {} : json!,
    within: [...within, name],
  })
  if (load && kind?.Body && !loadedBy.has(load.config)) loadedBy.set(load.config, kind)
  return load && { ...load, actionmetadataid, actionmetatypeid }
}

const routes = new Map<string, ComponentType<any>>()

/** Screens that are laid over the others, by the name that `navigationRef` opens them with. */
export const registerRoutes = (more: Record<string, ComponentType<any>>) => {
  for (const [name, route] of Object.entries(more)) {
    if (routes.has(name)) throw new Error(`The route ${name} is registered twice`)
    routes.set(name, route)
  }
}
export const allRoutes = () => Object.fromEntries(routes)
