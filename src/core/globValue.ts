import type { Dict, ExpressionState, ScreenConfig } from './types'

/**
 * The values of the open screen and of the session, under the names that the server's scripts use. Everything may
 * read and write it. Never hold it across an await: back and sign-out put another record in its place.
 */
export interface GlobValue extends Dict {
  // The open screen: whoever publishes it.
  mainConfig?: ScreenConfig
  data?: any
  expression?: ExpressionState
  /** The types and ids that the open screen was opened with. */
  actionmetadataid?: string
  actionmetatypeid?: string | number
  mainmetadataid?: string
  beforePath?: string
  /** 1: the open screen is a page of sections. */
  layout?: unknown
  layoutId?: any
  layoutConfig?: Dict
  pageMetadataid?: string
  /** The height of what stands above the screen's body. */
  allHeaderHeight?: number

  // Forms.
  /** The row that the row editor is changing. */
  modalData?: Dict
  addRowsModal?: unknown
  processSelectedTab?: any
  /** The day that was chosen last: pickers of empty fields open there. */
  selectedDate?: unknown
  /** 1: the next way back loads the screen below anew. */
  refreshwillback?: string
  qrReaderStatus?: string

  // Lists.
  /** The list row last pressed. */
  selectDataViewItemValue?: Dict
  basketItems?: any
  filterStartDate?: string
  filterEndDate?: string
  listScrollPositionHome?: number
  activeTabIndex?: Dict
  scrollPosition?: Dict

  // Menus: the shell.
  bigMenus?: any
  firstMenus?: any
  sideMenu?: any
  workspaceMenus?: any
  sideMenuActiveIndex?: unknown
  bottomTabActiveIndex?: unknown
  wsActiveTab?: number

  // Sign-in and company: the session.
  customerConfig?: Dict
  cloudCustomer?: Dict | null
  unitName?: string | number
  beforeLogin?: unknown
  afterLogin?: unknown
  notificationLoginAfter?: any
  notificationOpened?: unknown
  /** When the open screen was first looked at, for the log of views. */
  viewTimeLogStartTime?: any
  writeLog?: unknown

  // The device.
  defaultLanguage: string
  useLocalStorage?: string
  statusbarHeight?: number
  appState?: string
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
