import { Dimensions } from 'react-native'
import type { CommentRecord, Dict, ExpressionState, MenuItem, ScreenConfig } from '../types'

export interface Action {
  type: string
  value?: any
  key?: unknown
  /** What a count counts. */
  rows?: Dict[]
}

/**
 * What screens follow. Any member can be missing: signing out empties its slice. `Dimensions`, `activeTab`,
 * `renderCriteria`, `layoutItemLoader` and the slice of comments belong to the agreed shape of the store; no screen of
 * ours needs them.
 */
export interface State {
  mainReducer: {
    /** The answer to the sign-in, while the user chooses a branch. */
    firstMenus?: any
    /** The rows in the basket, and how many they are. */
    basketShow?: Dict[]
    basketCount?: number
    isLoggedIn?: boolean
    statusBarColor?: string
    headerTitle?: string
    Dimensions?: typeof Dimensions
  }
  dataReducer: { data?: any; aggregateData?: Dict; modalData?: Dict | null }
  menuReducer: {
    bottomTabShow?: boolean
    /** True lets a swipe open the side menu. */
    isDrawerSlideDisable?: boolean
    childMenus?: MenuItem[]
    menuChanged?: boolean | null
    floatButtonRef?: number
    activeTab?: number
    renderCriteria?: boolean
  }
  floatButtonReducer: { floatButtonRef?: number }
  headerReducerTitle: { headerTitle?: string }
  workspaceTitleReducer: { workspaceMenus?: any }
  configExpressionReducer: { config?: ScreenConfig; expression?: ExpressionState }
  loaderReducer: { loader?: boolean; layoutLoader?: boolean; layoutItemLoader?: string }
  commentReducer: { commentData?: CommentRecord[]; commentInputShow?: boolean; selectedComment?: CommentRecord }
}
export type Slice = keyof State

/** Nothing freezes or deep-checks the records in it: they are changed and published again. */
const startingState: State = {
  mainReducer: { firstMenus: [], basketShow: [], isLoggedIn: false, Dimensions },
  dataReducer: {},
  menuReducer: {
    activeTab: -1,
    bottomTabShow: false,
    isDrawerSlideDisable: false,
    childMenus: [],
    renderCriteria: false,
    menuChanged: false,
  },
  floatButtonReducer: {},
  headerReducerTitle: {},
  workspaceTitleReducer: {},
  configExpressionReducer: {},
  loaderReducer: { loader: false, layoutLoader: false, layoutItemLoader: '' },
  commentReducer: { commentData: [], commentInputShow: false, selectedComment: {} },
}

/** What each action brings: the new members of its slices. */
const changes: Record<string, (value: any, state: State, action: Action) => Partial<State>> = {
  SET_HEADER_TITLE: (headerTitle) => ({ mainReducer: { headerTitle }, headerReducerTitle: { headerTitle } }),
  SET_FIRST_MENUS: (firstMenus) => ({ mainReducer: { firstMenus } }),
  SET_BASKET_COUNT: (basketCount, _, { rows }) => ({ mainReducer: { basketCount, basketShow: rows } }),
  SET_IS_LOGGED_IN: (isLoggedIn) => ({ mainReducer: { isLoggedIn } }),
  SET_STATUSBAR_COLOR: (statusBarColor) => ({ mainReducer: { statusBarColor } }),
  SET_MAIN_DATA: (data) => ({ dataReducer: { data } }),
  SET_MODAL_DATA: (modalData) => ({ dataReducer: { modalData } }),
  SET_AGGREGATE_DATA: (aggregateData) => ({ dataReducer: { aggregateData } }),
  BACK_ACTION: ({ data, headerTitle, workspaceMenus, mainConfig, expression }) => ({
    dataReducer: { data },
    headerReducerTitle: { headerTitle },
    workspaceTitleReducer: { workspaceMenus },
    configExpressionReducer: { config: mainConfig, expression },
  }),
  SET_DRAWER_SLIDE_DISABLE: (isDrawerSlideDisable) => ({ menuReducer: { isDrawerSlideDisable } }),
  SET_BOTTOMTAB_SHOW: (bottomTabShow) => ({ menuReducer: { bottomTabShow } }),
  UPDATE_FLOAT_BUTTON: (floatButtonRef) => ({
    menuReducer: { floatButtonRef },
    floatButtonReducer: { floatButtonRef },
  }),
  SET_CHILD_MENU_DATA: (childMenus) => ({ menuReducer: { childMenus, menuChanged: true } }),
  SET_RENDER_CRITERIA: (_, { menuReducer }) => ({ menuReducer: { renderCriteria: !menuReducer.renderCriteria } }),
  SET_MENU_CHANGED: (menuChanged) => ({ menuReducer: { menuChanged } }),
  SET_WORKSPACE_MENUS: (workspaceMenus) => ({ workspaceTitleReducer: { workspaceMenus } }),
  CLEAR_WORKSPACE: () => ({ workspaceTitleReducer: { workspaceMenus: [] } }),
  SET_MAIN_CONFIG: (config) => ({ configExpressionReducer: { config } }),
  SET_EXPRESSION: (expression) => ({ configExpressionReducer: { expression } }),
  SET_CONFIG_EXPRESSION: ({ config, expression }) => ({ configExpressionReducer: { config, expression } }),
  LOADER_START: () => ({ loaderReducer: { loader: true } }),
  LOADER_STOP: () => ({ loaderReducer: { loader: false } }),
  LAYOUT_LOADER_ACTION: (layoutLoader) => ({ loaderReducer: { layoutLoader } }),
  SET_COMMENT_DATA: (commentData) => ({ commentReducer: { commentData } }),
  SET_COMMENT_INPUT_SHOW: (commentInputShow) => ({ commentReducer: { commentInputShow } }),
  SELECTED_COMMENT: (selectedComment) => ({ commentReducer: { selectedComment } }),
}

/** The actions that leave nothing in their slices. */
const clears: Record<string, Partial<State>> = {
  CLEAR_STATE: { mainReducer: {}, dataReducer: {}, workspaceTitleReducer: {}, configExpressionReducer: {} },
  CLEAR_CHILD_MENU_DATA: { menuReducer: {} },
}

export const reduce = (state: State = startingState, action: Action): State => {
  const { type, value } = action
  if (clears[type]) return { ...state, ...clears[type] }
  const changed = changes[type]?.(value, state, action)
  if (!changed) return state
  const merged = Object.entries(changed).map(([name, members]) => [name, { ...state[name as Slice], ...members }])
  return { ...state, ...Object.fromEntries(merged) }
}
