import { Dimensions } from 'react-native'
import { takeScreen } from '../formValues'
import { globValue, openValues } from '../globValue'
import type { Dict } from '../types'

export interface Action extends Dict {
  type: string
  value?: any
}

/** The slices and what they start with. Nothing freezes or deep-checks them: records are changed and published again. */
const startingState = {
  mainReducer: { firstMenus: [], basketShow: [], isLoggedIn: false, Dimensions } as Dict,
  dataReducer: {} as Dict,
  menuReducer: {
    activeTab: -1,
    bottomTabShow: false,
    isDrawerSlideDisable: false,
    childMenus: [],
    renderCriteria: false,
    menuChanged: false,
  } as Dict,
  floatButtonReducer: {} as Dict,
  headerReducerTitle: {} as Dict,
  workspaceTitleReducer: {} as Dict,
  configExpressionReducer: {} as Dict,
  loaderReducer: { loader: false, layoutLoader: false, layoutItemLoader: '' } as Dict,
  commentReducer: { commentData: [], commentInputShow: false, selectedComment: {} } as Dict,
}
export type State = typeof startingState
export type Slice = keyof State

interface Row {
  /** Slice and member that take the action's value. */
  sets?: [Slice, string][]
  /** Member of the shared values that takes it too. */
  copies?: string
  /** What a plain copy cannot say: the new members of each slice. */
  change?: (state: State, action: Action) => Partial<Record<Slice, Dict | 'empty'>>
}

const clearing = (...slices: Slice[]) => Object.fromEntries(slices.map((slice) => [slice, 'empty' as const]))

/** Every action: what it changes. */
const actions: Record<string, Row> = {
  SET_HEADER_TITLE: {
    sets: [
      ['mainReducer', 'headerTitle'],
      ['headerReducerTitle', 'headerTitle'],
    ],
    copies: 'headerTitle',
  },
  SET_FIRST_MENUS: { sets: [['mainReducer', 'firstMenus']] },
  SET_BASKET_COUNT: { sets: [['mainReducer', 'basketCount']] },
  SET_IS_LOGGED_IN: { sets: [['mainReducer', 'isLoggedIn']] },
  SET_STATUSBAR_COLOR: { sets: [['mainReducer', 'statusBarColor']] },
  CLEAR_STATE: {
    change: () => clearing('mainReducer', 'dataReducer', 'workspaceTitleReducer', 'configExpressionReducer'),
  },
  SET_MAIN_DATA: {
    change: (_, { value }) => {
      globValue.data = value
      return { dataReducer: { data: value } }
    },
  },
  SET_MODAL_DATA: { sets: [['dataReducer', 'modalData']], copies: 'modalData' },
  SET_AGGREGATE_DATA: { sets: [['dataReducer', 'aggregateData']], copies: 'aggregateData' },
  BACK_ACTION: {
    change: (_, { value }) => {
      globValue.data = value.data
      return {
        dataReducer: { data: value.data },
        headerReducerTitle: { headerTitle: value.headerTitle },
        workspaceTitleReducer: { workspaceMenus: value.workspaceMenus },
        configExpressionReducer: { config: value.mainConfig, expression: value.expression },
      }
    },
  },
  SET_DRAWER_SLIDE_DISABLE: { sets: [['menuReducer', 'isDrawerSlideDisable']] },
  SET_BOTTOMTAB_SHOW: { sets: [['menuReducer', 'bottomTabShow']] },
  UPDATE_FLOAT_BUTTON: {
    sets: [
      ['menuReducer', 'floatButtonRef'],
      ['floatButtonReducer', 'floatButtonRef'],
    ],
  },
  SET_CHILD_MENU_DATA: {
    change: (state, { value }) => {
      globValue.menuChanged = value === state.menuReducer.childMenus ? null : true
      globValue.sideMenu = value
      return { menuReducer: { childMenus: value, menuChanged: true } }
    },
  },
  CLEAR_CHILD_MENU_DATA: { change: () => clearing('menuReducer') },
  SET_RENDER_CRITERIA: {
    change: (state) => ({ menuReducer: { renderCriteria: !state.menuReducer.renderCriteria } }),
  },
  SET_MENU_CHANGED: { sets: [['menuReducer', 'menuChanged']] },
  SET_WORKSPACE_MENUS: { sets: [['workspaceTitleReducer', 'workspaceMenus']], copies: 'workspaceMenus' },
  CLEAR_WORKSPACE: {
    change: () => {
      globValue.workspaceMenus = []
      return { workspaceTitleReducer: { workspaceMenus: [] } }
    },
  },
  SET_MAIN_CONFIG: {
    sets: [['configExpressionReducer', 'config']],
    change: (_, { value }) => {
      takeScreen(value)
      return {}
    },
  },
  SET_EXPRESSION: { sets: [['configExpressionReducer', 'expression']], copies: 'expression' },
  SET_CONFIG_EXPRESSION: {
    change: (_, { value: { config, expression } }) => {
      takeScreen(config)
      globValue.expression = expression
      return { configExpressionReducer: { config, expression } }
    },
  },
  LOADER_START: { change: () => ({ loaderReducer: { loader: true } }) },
  LOADER_STOP: { change: () => ({ loaderReducer: { loader: false } }) },
  LAYOUT_LOADER_ACTION: { sets: [['loaderReducer', 'layoutLoader']] },
  SET_COMMENT_DATA: { sets: [['commentReducer', 'commentData']] },
  SET_COMMENT_INPUT_SHOW: { sets: [['commentReducer', 'commentInputShow']] },
  SELECTED_COMMENT: { sets: [['commentReducer', 'selectedComment']] },
}

export const reduce = (state: State = startingState, action: Action): State => {
  const row = actions[action.type]
  if (!row) return state
  const next = { ...state }
  for (const [slice, member] of row.sets ?? []) next[slice] = { ...next[slice], [member]: action.value }
  if (row.copies) openValues()[row.copies] = action.value
  for (const [slice, members] of Object.entries(row.change?.(state, action) ?? {}) as [Slice, Dict | 'empty'][]) {
    next[slice] = members === 'empty' ? {} : { ...next[slice], ...members }
  }
  return next
}
