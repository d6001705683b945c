import type { CommentRecord, Dict, ExpressionState, MenuItem, ScreenConfig } from '../types'

const plain = (type: string) => () => ({ type })
const valued =
  <Value>(type: string) =>
  (value: Value) => ({ type, value })

export const setHeaderTitleAction = valued<string>('SET_HEADER_TITLE')
export const setFirstMenus = valued<any>('SET_FIRST_MENUS')
export const setBasketCount = (value: number, rows?: Dict[]) => ({ type: 'SET_BASKET_COUNT', value, rows })
export const setLoggedIn = valued<boolean>('SET_IS_LOGGED_IN')
export const setStatusBarColor = valued<string>('SET_STATUSBAR_COLOR')
export const clearState = plain('CLEAR_STATE')
/** The key is handed on by callers and used by nobody. */
export const setMainData = (key: unknown, value: any) => ({ type: 'SET_MAIN_DATA', key, value })
export const backActionRedux = valued<Dict>('BACK_ACTION')
export const setModalData = valued<Dict | null>('SET_MODAL_DATA')
export const setAggregateData = valued<Dict | undefined>('SET_AGGREGATE_DATA')
/** True lets a swipe open the side menu. */
export const setDrawerSlideDisable = valued<boolean>('SET_DRAWER_SLIDE_DISABLE')
export const bottomTabShowAction = valued<boolean>('SET_BOTTOMTAB_SHOW')
export const updateFloatButton = valued<number | undefined>('UPDATE_FLOAT_BUTTON')
export const childMenuAction = valued<MenuItem[]>('SET_CHILD_MENU_DATA')
export const clearSideMenuAction = plain('CLEAR_CHILD_MENU_DATA')
export const setRenderCriteria = plain('SET_RENDER_CRITERIA')
export const setMenuChanged = valued<boolean | null>('SET_MENU_CHANGED')
export const setMenuAction = valued<any>('SET_WORKSPACE_MENUS')
export const clearWorskspaceMenus = plain('CLEAR_WORKSPACE')
export const setConfigAction = valued<ScreenConfig>('SET_MAIN_CONFIG')
export const setExpression = valued<ExpressionState>('SET_EXPRESSION')
export const setConfigExpression = valued<{ config: ScreenConfig; expression?: ExpressionState }>(
  'SET_CONFIG_EXPRESSION',
)
export const loaderStartAction = plain('LOADER_START')
export const loaderStopAction = plain('LOADER_STOP')
export const layoutLoaderAction = valued<boolean>('LAYOUT_LOADER_ACTION')
export const setCommentData = valued<CommentRecord[]>('SET_COMMENT_DATA')
export const setCommentInputShow = valued<boolean>('SET_COMMENT_INPUT_SHOW')
export const setSelectedComment = valued<CommentRecord>('SELECTED_COMMENT')
