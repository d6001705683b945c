import { takeScreen } from '../formValues'
import { type GlobValue, setValues } from '../globValue'
import type { Action, State } from './slices'

/** Of what screens are told, the values that code outside of them looks up. */
const shared: Record<string, (value: any, before: State) => GlobValue> = {
  SET_HEADER_TITLE: (headerTitle) => ({ headerTitle }),
  SET_MAIN_DATA: (data) => ({ data }),
  SET_MODAL_DATA: (modalData) => ({ modalData }),
  SET_AGGREGATE_DATA: (aggregateData) => ({ aggregateData }),
  BACK_ACTION: ({ data }) => ({ data }),
  SET_CHILD_MENU_DATA: (sideMenu, { menuReducer }) => ({
    sideMenu,
    menuChanged: sideMenu === menuReducer.childMenus ? null : true,
  }),
  SET_WORKSPACE_MENUS: (workspaceMenus) => ({ workspaceMenus }),
  CLEAR_WORKSPACE: () => ({ workspaceMenus: [] }),
  SET_MAIN_CONFIG: (mainConfig) => ({ mainConfig }),
  SET_EXPRESSION: (expression) => ({ expression }),
  SET_CONFIG_EXPRESSION: ({ config, expression }) => ({ mainConfig: config, expression }),
}

/** Puts an action's value into the shared record. Screens are told afterwards: what they look up there is new, too. */
export const publish = ({ type, value }: Action, before: State) => {
  const values = shared[type]?.(value, before)
  if (!values) return
  const { mainConfig, ...rest } = values
  if ('mainConfig' in values) takeScreen(mainConfig!)
  setValues(rest)
}
