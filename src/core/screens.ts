import type { ComponentType } from 'react'
import type { CriteriaMap, Dict, ExpressionState, MenuItem, ScreenConfig, ScreenLoad } from './types'

/** Who asks for a screen: a press on a menu, a tab of the open screen, a section of a page … */
export type OpenedFrom = 'tab' | 'layoutPage' | 'calendar' | (string & {})

/** What a screen is opened with. */
export interface ScreenOpening {
  item: MenuItem
  /** The row, or the values, that it was opened from. */
  json: Dict
  from?: OpenedFrom
  criteriaDefault?: CriteriaMap | Dict
}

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
  /**
   * Gives the screen and writes nothing of the one that is open; who asked publishes it. Nothing: it could not be loaded,
   * and the user has been told. An empty text: there is no such screen.
   */
  load?(opening: ScreenOpening): Promise<ScreenLoad | '' | undefined>
  /** Whether a configuration is one of this kind. What no other kind claims is a form. */
  fits?(config: ScreenConfig): boolean
  /** What draws it. Wrap one that most users never see in React's `lazy`. */
  Body?: ComponentType<BodyProps>
  /** Loads the open screen's data again in place. What the user has typed or reached must survive it. */
  refresh?(config: ScreenConfig): Promise<unknown>
}

const kinds = new Map<string, ScreenKind>()
const openers = new Map<string | number, ScreenKind>()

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

export const screenKindOf = (type: unknown) => openers.get(type as string)

/** What an open screen is. */
export const screenKindFor = (config: ScreenConfig): ScreenKind | undefined => {
  for (const kind of kinds.values()) if (kind.fits?.(config)) return kind
  return kinds.get('form')
}

const routes = new Map<string, ComponentType<any>>()

/** Screens that are laid over the others, by the name that `navigationRef` opens them with. */
export const registerRoutes = (more: Record<string, ComponentType<any>>) => {
  for (const [name, route] of Object.entries(more)) {
    if (routes.has(name)) throw new Error(`The route ${name} is registered twice`)
    routes.set(name, route)
  }
}
export const allRoutes = () => [...routes]
