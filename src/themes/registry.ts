import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import { getWidth } from '@/core/sizes'
import type { Dict } from '@/core/types'
import { asList, isBlank, isEmpty, isGiven, isRecord } from '@/core/values'
import { families, familyOf } from './families'
import type { Entry } from './slots'
import { tabPresets } from './tabs'
import type { TabTemplate, WidgetTemplate } from './template'
import { widgetTransform } from './widgetText'

/** Codes that are no "DV_theme…" or "BP_theme…" number, and what they stand for. */
const dataViewNames: Record<string, string> = {
  calendar: 'DV_theme5',
  MainMenu: 'DV_theme8',
  menutheme2: 'DV_theme118',
  timeTable: 'DV_theme115',
  fileViewType: 'fileViewType',
}
const processNames: Record<string, string> = { 1: 'BP_theme1', 2: 'BP_theme2', 5: 'BP_theme12', map: 'map' }

type Build = (typeof families)[number]['build']

/** Templates hold sizes and colours of the moment. */
const freshTables = () => ({
  width: getWidth(),
  built: new Map<Build, { byName: Map<string, Entry>; byCode: Map<string, WidgetTemplate> }>(),
  tabs: tabPresets(),
  ofTexts: new Map<unknown, WidgetTemplate | undefined>(),
})
let known: ReturnType<typeof freshTables> | undefined
// The height also changes when a keyboard opens: nothing is built anew for that.
const tables = () => (known?.width === getWidth() ? known : (known = freshTables()))
/** Call this when the tenant's colours change. A change of the window is noticed here. */
export const forgetTemplates = () => {
  known = undefined
}

/** How the same template is got again: screens keep theirs for as long as they are open. */
const again = new WeakMap<Readonly<WidgetTemplate>, () => WidgetTemplate | undefined>()
export const currentTemplate = <Template extends WidgetTemplate | undefined>(template: Template): Template =>
  ((template && again.get(template)?.()) as Template) ?? template

/** A form's scripts find its template, which all other forms have, too: it stays as it is. */
const fixed = <Value>(value: Value): Value => {
  if (typeof value === 'object' && value !== null && !Object.isFrozen(value))
    for (const member of Object.values(Object.freeze(value))) fixed(member)
  return value
}

const built = (build: Build) => {
  const { built } = tables()
  let family = built.get(build)
  if (!family) {
    family = { byName: new Map(), byCode: new Map() }
    for (const [name, entry] of Object.entries(build())) {
      const { codes, template } = entry
      family.byName.set(name, entry)
      for (const code of codes) family.byCode.set(code, template)
      again.set(fixed(template), () => templateNamed(name))
    }
    built.set(build, family)
  }
  return family
}

/** A built-in template by its own name, for screens that always use the same one. */
export const templateNamed = (name: string): WidgetTemplate => {
  for (const { build } of families) {
    const found = built(build).byName.get(name)
    if (found) return found.template
  }
  throw new Error(`No template ${name}`)
}
const templateOf = (code: string): WidgetTemplate | undefined => {
  const family = familyOf.get(code)
  return family && built(family.build).byCode.get(code)
}

/** Every built-in template with its name and codes, for the gallery. */
export const allTemplates = () =>
  families.flatMap(({ build }) =>
    [...built(build).byName].map(([name, { template, codes }]) => [name, template, codes] as const),
  )

/** Templates that came as texts. */
export const written = new WeakSet<Readonly<WidgetTemplate>>()

/** The record's own template, if the server sent one. A text is read once, and complained of once. */
const ownTemplate = (record: Dict | null | undefined): WidgetTemplate | undefined => {
  const text = record?.widgetconfig
  if (isBlank(text) || typeof text === 'number') return undefined
  const { ofTexts } = tables()
  if (!ofTexts.has(text)) {
    try {
      const own = widgetTransform(text)
      if (!isRecord(own)) throw new Error('No template')
      // Companies also number the slots.
      if (own.showFields) own.showFields = asList(own.showFields)
      if ('horizontal' in own) own.horizontal = isGiven(own.horizontal)
      ofTexts.set(text, own)
      written.add(own)
      again.set(fixed(own), () => ownTemplate({ widgetconfig: text }))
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
  return templateOf(found) ?? templateNamed('DVtheme113')
}

/** The template of a process form; shared like those of lists. */
export const getWidgets = (code?: unknown, record?: Dict | null): Readonly<WidgetTemplate> => {
  const own = ownTemplate(record)
  if (own !== undefined) return own
  const text = typeof code === 'string' ? code : ''
  const found = named(processNames, text) ?? (text.startsWith('BP_theme') ? text : '')
  return templateOf(found) ?? templateNamed('DefaultW')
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
