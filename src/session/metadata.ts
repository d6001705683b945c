import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { selectedLanguage, url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { onLanguageChosen } from '@/core/language'
import { RequestFailure, serverData, showServerError, type Target } from '@/core/request'
import { activeUserKeyId } from '@/core/sessionUser'
import { forgetEntries, getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict, MenuItem } from '@/core/types'
import { firstRecord, holdsRecords, isBlank, isEmpty, oneOrMore } from '@/core/values'

/** First parts of the keys under which metadata is cached. */
export const MetadataCacheKeys = {
  process: 'Processconfig',
  dataView: 'Dataviewconfig',
  bigMenu: 'bigMenu',
  childMenu: 'childMenu',
  workspace: 'WorkSpaceConfig',
  workspaceMenus: 'WorkSpaceMenuConfig',
  layoutPage: 'LayoutConfig',
  layout: 'layoutChart',
  calendar: 'CalendarConfig',
  kpiTemplate: 'kpiTemplate',
  dashboard: 'dashboard',
  metadataInfo: 'metainfo',
  indicator: 'dataStandart',
  checkList: 'dataStandartCheckList',
  indicatorMenu: 'dataStandartMenu',
} as const

/** Metadata holds texts in the language it was asked in, and leaves out what the user may not do in their branch. */
export const forgetAllMetadata = (): void => {
  const prefixes = Object.values(MetadataCacheKeys)
  forgetEntries((key) => prefixes.some((prefix) => key.startsWith(prefix)))
}
onLanguageChosen(forgetAllMetadata)

interface Query {
  kind: keyof typeof MetadataCacheKeys
  id: string | number
  command: string
  parameters: Dict
  target?: Target
  /** The user can do without, and hears nothing of a refusal. */
  quiet?: boolean
  /** The caller says in its own place what went wrong: the call fails, and no message interrupts the user. */
  inPlace?: boolean
  /** Without this member a record says nothing, and is asked for again. */
  needs?: string
  /** What to say when the server has nothing to show. */
  ifEmpty?: string
}

const complain = (message: string) => CustomAlert.show({ message, messageTitle: 'error', type: 'alert' })

/**
 * Metadata as the server sends it: from the cache, else asked for and kept. Nobody else holds the record, so its
 * reader may change it. When the server refuses, the user is told why and the call fails.
 */
const fetchMetadata = async (query: Query): Promise<any> => {
  const { id, command, parameters, target, quiet, inPlace, needs, ifEmpty } = query
  const key = MetadataCacheKeys[query.kind]
  const stored = getLocalStorage(key, id)
  if (!isEmpty(stored)) return stored
  const { response } = await serverData(command, parameters, target, {
    screenRead: true,
    errorsPass: quiet,
    quiet: inPlace,
  })
  if (response.status === 'error') {
    if (quiet) return undefined
    if (!inPlace) showServerError(response)
    throw new RequestFailure('refused', response.text)
  }
  const { result } = response
  if (needs && isEmpty(firstRecord(result)?.[needs])) return undefined
  // Anything but a record or a list of them would be in the way until the cache is cleared.
  if (holdsRecords(result)) {
    setLocalStorage(`${key}${id}`, result)
    return result
  }
  if (ifEmpty) complain(ifEmpty)
  else if (!isBlank(result) && !quiet) {
    if (!inPlace) complain('answerUnreadable')
    throw new RequestFailure('unreadable')
  }
}

/** The same for what describes one thing. */
const fetchRecord = async (query: Query): Promise<any> => firstRecord(await fetchMetadata(query))

/** For an item of whose metadata no screen could be made: the server may have something better by now. */
export const forgetMetadata = ({ actionmetadataid, metadataid, actionmetadataidws }: MenuItem = {}): void => {
  const ids = [actionmetadataid, metadataid, actionmetadataidws].filter((id) => !isEmpty(id))
  const starts = ids.flatMap((id) => Object.values(MetadataCacheKeys).map((prefix) => `${prefix}${id}`))
  forgetEntries((key) => starts.some((start) => key.startsWith(start)))
}

const byId =
  (kind: Query['kind'], command: string, parameter: string, quiet = false) =>
  (id: string | number, inPlace = false): Promise<any> =>
    fetchRecord({ kind, id, command, parameters: { [parameter]: id }, quiet, inPlace })

export const getWorkSpaceConfig = byId('workspace', 'META_WORKSPACE_LINK_MOBILE_004', 'id')
export const getWorkSpaceMenuConfig = byId('workspaceMenus', 'workspace_child_menus', 'id', true)
export const getLayoutPage = byId('layoutPage', 'layoutHdr_004', 'filtermetadataid')
export const getLayoutConfig = byId('layout', 'META_LAYOUT_LINK_MOBILE_DV_004', 'mdid')
export const getFunctionCalendarConfig = byId('calendar', 'META_CALENDAR_LINK_GET_004', 'mdId')
export const getkpiTemplate = byId('kpiTemplate', 'mobKpiTemplateGetDV_004', 'id', true)
export const getDashboardConfig = byId('dashboard', 'META_DASHBOARD_LINK_MOBILE_004', 'filtermetaid')
export const getMetadataInfo = byId('metadataInfo', 'getMetadataModifiedInfo_004', 'filtermetadataid')

/** `kind` "login" asks before anybody is signed in. */
export const getProcessConfig = async (id: string, item: MenuItem = {}, kind?: string): Promise<Dict | undefined> => {
  if (isEmpty(id)) return undefined
  const workspace = item.actionmetadataidws
  const signIn = kind === 'login'
  const inPlace = kind === 'layoutPage'
  const config = await fetchRecord(
    workspace
      ? {
          inPlace,
          kind: 'process',
          // One process can differ from workspace to workspace.
          id: `${workspace}-${id}`,
          command: 'META_BUSINESS_PROCESS_LINK_WS_MOBILE_004',
          parameters: { workspacemetaid: workspace, metaDataId: id, type: signIn ? 'dev' : '' },
        }
      : {
          inPlace,
          kind: 'process',
          id,
          command: 'META_BUSINESS_PROCESS_LINK_BP_GET_004',
          parameters: { id },
          target: signIn ? 'dev' : '',
        },
  )
  const { semantictypeid } = item
  return config && String(semantictypeid) === '231' ? { ...config, taskflow: { semantictypeid } } : config
}

export const getDataViewConfig = (item: MenuItem, inPlace = false): Promise<Dict | undefined> => {
  const id = item.actionmetadataid || item.metadataid || ''
  const parameters = { id, langName: selectedLanguage, ignorePermission: item.ignorepermission }
  const ifEmpty = 'noSettings'
  return fetchRecord({ kind: 'dataView', id, command: 'META_DATA_MOBILE_004', parameters, ifEmpty, inPlace })
}

/** An indicator's definition, or that of one of its methods. */
export const getIndicatorDefinition = ({ actionmetadataid = '', actionmetatypeid, config }: MenuItem) => {
  const owner = config?.indicatorid
  const isMethodAlone = owner === 'crud' || actionmetatypeid === ACTION_TYPE_ID.DATASTANDART_METHOD
  const parameters =
    isMethodAlone || isEmpty(owner)
      ? { filtermainid: actionmetadataid }
      : { filtermainid: owner, filtercrudid: actionmetadataid }
  const command = isMethodAlone ? 'mobileMethodInfo_004' : 'getChecklistInfo_004'
  return fetchRecord({ kind: 'indicator', id: actionmetadataid, command, parameters })
}

/** What a module of indicators offers. */
export const getIndicatorMenu = (menuId: string): Promise<Dict | undefined> =>
  fetchMetadata({
    kind: 'indicatorMenu',
    id: menuId,
    command: 'kpiIndicatorChildMenu',
    parameters: { menuId },
    target: url.kpiServerUrl,
  })

/** The definition of a checklist, with its steps as relations. */
export const getCheckListDefinition = (crudId: string, { config }: MenuItem = {}) => {
  const owner = config?.indicatorid
  const parameters = isEmpty(owner) ? { filtermainid: crudId } : { filtermainid: owner, filtercrudid: crudId }
  return fetchRecord({
    kind: 'checkList',
    id: crudId,
    command: 'getChecklistInfo_004',
    parameters,
    needs: 'jsonconfig',
  })
}

/** A menu's only entry can stand in it alone: whoever opens the menu finds a list. */
const listEntries = (menu: MenuItem) => {
  const entries: MenuItem[] = oneOrMore(menu.child)
  if (entries.length && entries[0] === menu.child) menu.child = entries
  entries.forEach(listEntries)
}

/** The top menus, keyed "0", "1" … */
export const getBigMenu = async (): Promise<Dict<MenuItem> | undefined> => {
  const userId = activeUserKeyId() ?? ''
  const parameters = { menuCode: 'ERP_MENU_MOBILE', userId, isDuplicateByTag: 'false' }
  const ifEmpty = 'noMenus'
  const answer = await fetchMetadata({ kind: 'bigMenu', id: userId, command: 'one_level_menu', parameters, ifEmpty })
  const menus: MenuItem[] = oneOrMore(answer)
  for (const menu of menus) menu.selectType = 'menu'
  menus.forEach(listEntries)
  return answer && { ...menus }
}

/** A menu with its children in `child`. `quiet`: it shows something of its own when there are none. */
export const getChildMenu = async (menuId: string, quiet?: boolean): Promise<MenuItem | undefined> => {
  const userId = activeUserKeyId() ?? null
  const id = `${menuId}${userId ?? ''}`
  const parameters = { menuId, userId }
  const asked = { command: 'child_menus', parameters, quiet, ifEmpty: quiet ? undefined : 'noPermission' }
  const menu: MenuItem | undefined = await fetchRecord({ kind: 'childMenu', id, ...asked })
  if (menu) listEntries(menu)
  return menu
}
