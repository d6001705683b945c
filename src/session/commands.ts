import { type RequestOptions, serverData, serverDataChecked, type Target } from '@/core/request'
import type { Dict, ServerResponse } from '@/core/types'
import { isEmpty } from '@/core/values'
import { sendChange } from './change'

/** A command's result, if it has one. The user is told of an error. */
export const getProcessValue = async <Result = any>(
  command: string,
  parameters?: Dict,
  target?: Target,
): Promise<Result | undefined> => {
  const result = await serverDataChecked<Result>(command, parameters, target)
  return isEmpty(result) ? undefined : result
}

// Passwords of locked menus. A right one is answered by success with a result. The caller tells the user what went
// wrong: a message would take the place of the dialog and of what was typed in it.

const ofDialog: RequestOptions = { quiet: true }
const changeOfDialog: RequestOptions = { ...ofDialog, once: true }

export const checkMenuPassword = (metaDataId: string, password: string): Promise<ServerResponse> =>
  serverData('CHECK_MENU_PASSWORD', { metaDataId, password }, '', ofDialog)

export const changeMenuPassword = (
  metaDataId: string,
  oldPassword: string,
  newPassword: string,
  newPasswordRepeat: string,
): Promise<ServerResponse> =>
  serverData('UPDATE_MENU_PASSWORD', { metaDataId, oldPassword, newPassword, newPasswordRepeat }, '', changeOfDialog)

/** The server mails a new password. */
export const resetMenuPassword = (metaDataId: string): Promise<ServerResponse> =>
  serverData('sysMenuPasswordReset', { metaDataId }, '', changeOfDialog)

// Workflow status of list rows: a row's own members may replace these parameters, but not when a status is set.

const ofView = (systemmetagroupid: string) => ({ systemmetagroupid, showquery: '0', ignorepermission: '1' })

/** The statuses that the row can take next. */
export const getWfmstatusConfig = (viewId: string, row: Dict, signal?: AbortSignal) =>
  serverDataChecked('GET_ROW_WFM_STATUS', { ...ofView(viewId), ...row }, '', { screenRead: true, signal })

export const getWfmstatusConfigRows = (viewId: string, rows: Dict) =>
  serverDataChecked('GET_ROWS_WFM_STATUS', { ...ofView(viewId), ...rows })

/** The whole answer: `wfm` in its `response` holds `log` and `next`. */
export const getRowWfmStatusLog = (viewId: string, row: Dict, signal?: AbortSignal): Promise<ServerResponse> =>
  serverData('GET_ROW_WFM_STATUS_LOG', { ...ofView(viewId), ...row }, '', { screenRead: true, signal })

/** `record` holds the new status; it is completed in place. */
export const SetWfmstatusDefualt = (viewId: string, record: Dict) =>
  sendChange('SET_ROW_WFM_STATUS', Object.assign(record, ofView(viewId)))
