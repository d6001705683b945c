import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { isBlank, isEmpty } from '@/core/values'
import { fallbacks } from './dataview/fallback'
import { menuCards } from './dataview/menuCards'
import { pictureRows } from './dataview/pictureRows'
import { textRows } from './dataview/textRows'
import { plainForms } from './process/plain'
import type { Entry } from './slots'
import { tabPresets } from './tabs'
import type { TabTemplate, WidgetTemplate } from './template'
import { widgetTransform } from './widgetText'

/** One line a family file. */
const families = [fallbacks, menuCards, textRows, pictureRows, plainForms]

/** Codes that are no "DV_theme…" or "BP_theme…" number, and what they stand for. */
const dataViewNames: Record<string, string> = {
  calendar: 'DV_theme5',
  MainMenu: 'DV_theme8',
  menutheme2: 'DV_theme118',
  timeTable: 'DV_theme115',
  fileViewType: 'fileViewType',
}
const processNames: Record<string, string> = { 1: 'BP_theme1', 2: 'BP_theme2', 5: 'BP_theme12', map: 'map' }

const build = () => {
  const byName = new Map<string, WidgetTemplate>()
  const byCode = new Map<string, WidgetTemplate>()
  for (const family of families) {
    for (const [name, { codes, template }] of Object.entries<Entry>(family())) {
      byName.set(name, template)
      for (const code of codes) {
        if (byCode.has(code)) throw new Error(`Two templates for ${code}`)
        byCode.set(code, template)
      }
    }
  }
  return { byName, byCode, tabs: tabPresets(), ofTexts: new Map<unknown, WidgetTemplate | undefined>() }
}

let built: ReturnType<typeof build> | undefined
const tables = () => (built ??= build())
/** Templates hold sizes and colours of the moment: call this when the tenant's colours or the window change. */
export const forgetTemplates = () => {
  built = undefined
}

/** A built-in template by its own name, for screens that always use the same one. */
export const templateNamed = (name: string): WidgetTemplate => {
  const found = tables().byName.get(name)
  if (!found) throw new Error(`No template ${name}`)
  return found
}

/** Every built-in template with its name, for the gallery. */
export const allTemplates = () => [...tables().byName]

/** The record's own template, if the server sent one. A text is read once, and complained of once. */
const ownTemplate = (record: Dict | null | undefined): WidgetTemplate | undefined => {
  const text = record?.widgetconfig
  if (isBlank(text)) return undefined
  const { ofTexts } = tables()
  if (!ofTexts.has(text)) {
    try {
      ofTexts.set(text, widgetTransform(text))
    } catch {
      ofTexts.set(text, undefined)
      showToast(translate('widgetError'))
    }
  }
  return ofTexts.get(text)
}

const named = (names: Record<string, string>, code: string) => (Object.hasOwn(names, code) ? names[code] : undefined)

/**
 * The template of a list. Templates are shared: lay changes over a copy (`{ ...template, type: 'map' }`), never write
 * into them.
 */
export const getWidgetDV = (code?: unknown, record?: Dict | null): Readonly<WidgetTemplate> => {
  const own = ownTemplate(record)
  if (own !== undefined) return own
  const text = typeof code === 'string' ? code : ''
  const number = /^([1-9]\d?|10[0-2])$/.test(text) ? `DV_theme${text}` : text
  const found = named(dataViewNames, number) ?? (number.startsWith('DV_theme') ? number : '')
  return tables().byCode.get(found) ?? templateNamed('DVtheme113')
}

/** The template of a process form; shared like those of lists. */
export const getWidgets = (code?: unknown, record?: Dict | null): Readonly<WidgetTemplate> => {
  const own = ownTemplate(record)
  if (own !== undefined) return own
  const text = typeof code === 'string' ? code : ''
  const found = named(processNames, text) ?? (text.startsWith('BP_theme') ? text : '')
  return tables().byCode.get(found) ?? templateNamed('DefaultW')
}

/** The look of a tab bar: "2" and "theme2" are one; "theme5" to "theme8" have no short form. */
export const getWidgetMenu = (code?: unknown): Readonly<TabTemplate> => {
  const number = typeof code === 'string' ? /^(?:theme([2-8])|([2-4]))$/.exec(code) : null
  const { tabs } = tables()
  return tabs[`TabW${number?.[1] ?? number?.[2] ?? 1}` as keyof typeof tabs]
}

/** The template of a section of a layout page. */
export const getWidgetsLayout = (section: Dict, code?: string): Readonly<WidgetTemplate> | undefined => {
  if (!isEmpty(code)) section.widgetcode = code
  const type = String(section.actionmetatypeid)
  if (type === ACTION_TYPE_ID.PROCESS) return getWidgets(section.widgetcode, section)
  if (type === ACTION_TYPE_ID.DATAVIEW || type === ACTION_TYPE_ID.MENU) return getWidgetDV(section.widgetcode, section)
  return undefined
}
