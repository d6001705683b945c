import type { Dict, ExpressionState, ScreenConfig } from './types'

/**
 * The values of the open screen and of the session, under the names that the server's scripts use. Everything may
 * read and write it. Never hold it across an await: back and sign-out put another record in its place.
 */
export interface GlobValue extends Dict {
  mainConfig?: ScreenConfig
  data?: any
  expression?: ExpressionState
  /** The row that the row editor is changing. */
  modalData?: Dict
  /** The list row last pressed. */
  selectDataViewItemValue?: Dict
  customerConfig?: Dict
  defaultLanguage: string
  unitName?: string | number
  useLocalStorage?: string
}

/** Members that belong to the session. They are live: going back to a screen does not bring their former values back. */
const sessionKeys = [
  'customerConfig',
  'cloudCustomer',
  'cloudCustomerInfo',
  'bigMenus',
  'firstMenus',
  'firebaseToken',
  'weatherData',
  'defaultLanguage',
  'unitName',
  'useLocalStorage',
  'themeStyle',
  'appState',
  'notification',
  'notificationLoginAfter',
  'beforeLogin',
  'afterLogin',
  'navigated',
  'runNextScreen',
  'layoutConfig',
  'basketItems',
  'deleteBasketRowsArray',
  'userLocationType',
  'userLocationTypeId',
  'statusbarHeight',
  'allHeaderHeight',
  'timerRemaininValue',
  'backAction',
  'setPageMetadataId',
  'loggedOut',
] as const

/** What the record starts with. */
const initialGlobValue = (): GlobValue => ({
  navigated: 0,
  useLocalStorage: '1',
  layoutConfig: {},
  defaultLanguage: 'mn',
  kpiExpertions: {},
  expressionVariableArray: [],
  unitName: 0,
  disableBackRefreshAfterSave: false,
  timer: 0,
})

export let globValue: GlobValue = initialGlobValue()

/** A copy of what belongs to the screen, for coming back to it. */
export const screenValues = (): Dict => {
  const values: Dict = { ...globValue }
  for (const key of sessionKeys) delete values[key]
  return values
}

/** Puts `next` itself in place of the record; the session's members go over to it. */
export const setGlobValue = (next: Dict) => {
  for (const key of sessionKeys) {
    if (key in globValue) next[key] = globValue[key]
    else delete next[key]
  }
  globValue = next as GlobValue
}

/** Of the session's members, those that belong to the device. */
const deviceKeys = [
  ...['customerConfig', 'cloudCustomer', 'cloudCustomerInfo', 'defaultLanguage', 'firebaseToken', 'useLocalStorage'],
  ...['navigated', 'statusbarHeight', 'appState', 'themeStyle', 'backAction', 'weatherData', 'notificationLoginAfter'],
]

/** The end of a session: only what belongs to the device stays. */
export const resetGlobValue = () => {
  const kept = Object.fromEntries(deviceKeys.map((key) => [key, globValue[key]]))
  globValue = { ...initialGlobValue(), ...kept, unitName: undefined } as GlobValue
}

/** Operations that mounted screens publish for code that cannot reach them; a missing one means: not mounted. */
export const globFunctions: {
  SetListScrollPositionHome?: (offset: number) => void
  setStatusbarShow?: (show: boolean) => void
  DataViewCriteriaAdvanced?: () => void
} = {}
