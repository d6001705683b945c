/*
 * Describes pages, workspaces, layouts and calendars to signed-in users. `about` builds the
 * command they share: find the definition by the id in a given parameter, demand the right to see
 * its area, describe it, and translate the result. The tabs of a workspace and the forms within
 * one have commands of their own.
 */
import { inLanguage } from '../company/english.ts'
import type { Area } from '../definitions.ts'
import {
  calendarMetadata,
  layoutMetadata,
  pageMetadata,
  tabRecords,
  tabsId,
  workspaceMetadata,
} from '../metadata/pages.ts'
import type { Opened } from '../opens.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { type Call, type Command, type Commands, demand, mayOpen } from './call.ts'
import { seesMenu } from './menus.ts'
import { metadataCommands } from './metadata.ts'

type Kind = 'pages' | 'workspaces' | 'layouts' | 'calendars'
type Definition<K extends Kind> = NonNullable<Area[K]>[string]

/** Answers with the metadata of what the parameter names. */
const about = <K extends Kind>(
  kind: K,
  parameter: string,
  describe: (call: Call, opened: Opened, definition: Definition<K>, isOpen: (one: Opened) => boolean) => unknown,
): Command => ({
  for: 'user',
  run: (call) => {
    const found = call.model.defined(kind, call.parameters[parameter])
    if (!found) throw new Refusal('Тохиргоо олдсонгүй')
    const { definition, ...opened } = found
    demand(call, opened.area, 'sees', opened.title)
    const result = describe(call, opened, definition, (one) => mayOpen(call, one))
    return { result: inLanguage(result, call.language) }
  },
})

export const pageCommands: Commands = {
  // What the user may not open is no part of the page.
  layoutHdr_004: about('pages', 'filtermetadataid', (call, opened, page, isOpen) => {
    // A section is judged by its `module`, or by what it opens if it names none. With neither, it
    // stays only if the user sees something behind its menu path.
    const sections = page.sections.filter(({ open, module = open, menu = '' }) =>
      module ? isOpen(call.model.open(module)) : seesMenu(call, menu),
    )
    return pageMetadata(call.model, opened, { ...page, sections })
  }),
  META_WORKSPACE_LINK_MOBILE_004: about('workspaces', 'id', ({ model }, opened, workspace) =>
    workspaceMetadata(model, opened, workspace),
  ),
  workspace_child_menus: {
    for: 'user',
    run: (call) => {
      const { model, parameters, language } = call
      // The tabs go by an id of their own, made from the workspace's name, so the workspace is
      // searched for by making that id again. An unknown id ends in a null result, not in a
      // refusal.
      const found = [...model.opened.values()].find(
        ({ name, kind }) => kind === 'workspace' && tabsId(name) === String(parameters.id),
      )
      const workspace = model.defined('workspaces', found?.id)
      if (!workspace) return { result: null }
      const tabs = tabRecords(model, workspace, workspace.definition, (one) => mayOpen(call, one))
      return { result: inLanguage(numbered(tabs), language) }
    },
  },
  META_LAYOUT_LINK_MOBILE_DV_004: about('layouts', 'mdid', ({ model }, opened, layout) =>
    layoutMetadata(model, opened, layout),
  ),
  META_CALENDAR_LINK_GET_004: about('calendars', 'mdId', ({ model }, opened, calendar, isOpen) =>
    calendarMetadata(model, opened, calendar, isOpen),
  ),
  /** A form that is opened inside a workspace is the same form. */
  META_BUSINESS_PROCESS_LINK_WS_MOBILE_004: {
    for: 'user',
    // The form command reads its id from `id`, so it is handed over under that name. The session
    // goes along unchanged, and the same rights apply.
    run: (call) =>
      metadataCommands.META_BUSINESS_PROCESS_LINK_BP_GET_004.run({
        ...call,
        parameters: { id: call.parameters.metaDataId },
      }),
  },
}
