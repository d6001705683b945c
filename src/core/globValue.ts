import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from './types'

/**
 * The values of the open screen and of the session, under the names that the server's scripts use. Everything may
 * read and write it; a member is declared here, under the room that looks after it. Never hold the record across an
 * await: back and sign-out put another in its place.
 */
export interface GlobValue {
  // The open screen, from when it is published.
  mainConfig?: ScreenConfig
  data?: any
  expression?: ExpressionState
  headerTitle?: string
  aggregateData?: Dict

  // Opening and leaving screens: the shell.
  /** The types and ids that the open screen was opened with. */
  actionmetadataid?: string
  actionmetatypeid?: string | number
  mainmetadataid?: string
  beforePath?: string
  /** How many screens have been opened. */
  navigated?: number
  /** A screen was opened and has not loaded yet. */
  runNextScreen?: boolean | null
  /** The way back, for scripts that call it by this name. */
  backAction?: (option?: { refresh?: boolean }) => unknown
  /** Scripts can say with what the screen is to be opened again on the way back to it. */
  screenParam?: Dict | null
  /** "1": the next way back loads the screen below anew. */
  refreshwillback?: string
  /** Records have been changed on the open screen itself: the ones below it are old, whatever opens above it meanwhile. */
  hasChanges?: boolean
  /** The checklist that was left for another screen. */
  config?: Dict
  /** The height of what stands above the screen's body. */
  allHeaderHeight?: number
  listScrollPositionHome?: number
  /** The forms on a screen that lies below: the history. */
  forms?: any
  /** The timers that end with the screen. */
  internalFunctions?: ReturnType<typeof setInterval>[]

  // Pages of sections.
  /** 1: the open screen is one. */
  layout?: unknown
  layoutId?: any
  /** The page of sections that is the screen. */
  openPage?: object
  layoutConfig?: Dict
  pageMetadataid?: string
  /** What the page shows is old. */
  isReloadLayout?: boolean

  // Forms. Each that is open has its own: see `formValues`.
  /** The row that the row editor is changing. */
  modalData?: any
  /** What rows are picked from. */
  rowsconfigData?: any
  processSelectedTab?: any
  /** The removed rows, for the save. */
  deleteRowsArray?: Dict[]
  uploadedfiles?: any
  /** The files of the record as the server listed them. */
  filesData?: any
  /** The answered questions of an exam. */
  checkAnswerArray?: Dict[]
  KpiConfig?: any
  /** The template that a script has loaded. */
  kpiConfig?: any
  /** The functions that the open KPI template declares. */
  kpiExpertions?: Dict
  rowsSliderActiveIndex?: number

  // What scripts have asked the open form for.
  headerTitleExpressionSet?: boolean | null
  isUseBasket?: boolean
  /** Where the open form has the basket's rows, and what both said of each, by id, when they last agreed. */
  basketOrder?: { path: string; agreed: Map<string, string> }
  ignoreRelationDtlPaths?: FieldMeta[] | null
  relationDtlParamExpression?: boolean
  disableBackRefreshAfterSave?: boolean
  /** What follows a save runs; it has opened a screen, which stays. */
  afterSaveExpressionWorking?: boolean
  /** False: the script before a save refuses it. */
  expressionReturnVal?: unknown
  afterSaveNavigated?: boolean
  intervalExpression?: (...values: any[]) => unknown

  // Lists.
  /** The list row last pressed. */
  selectDataViewItemValue?: Dict
  /** The row in front, by the carousel's path. */
  carouselActiveIndexValue?: Dict
  basketItems?: any
  /** The rows that were taken out of a basket whose rows are saved. */
  deleteBasketRowsArray?: Dict[]

  // Controls.
  /** The day that was chosen last: pickers of empty fields open there. */
  selectedDate?: unknown
  filterStartDate?: string | null
  filterEndDate?: string | null
  activeTabIndex?: Dict
  scrollPosition?: Dict
  /** What is kept of running timers when the app closes. */
  timerRemaininValue?: Dict
  weatherData?: Dict
  themeStyle?: Dict

  // Menus and workspaces: the shell.
  bigMenus?: any
  firstMenus?: any
  workspaceMenus?: any
  wsConfig?: Dict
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

  // The log of views: the session.
  /** When the open screen was first looked at. */
  viewTimeLogStartTime?: any
  writeLog?: unknown
  writeLogRequestSent?: string | null
  /** "1": what is looked at is a stored document, and which. */
  ecmContent?: string | null
  ecmContentRecordId?: unknown

  // Attendance: the session.
  /** "enter" or "exit" for each area. */
  userLocationType?: Dict<string>

  // The device.
  defaultLanguage?: string
  useLocalStorage?: string
  statusbarHeight?: number

  // Noted for scripts: nothing in the app looks at these.
  /** The menu whose cards are shown. */
  menumetadataid?: string
  menuChanged?: boolean | null
  sideMenu?: any
  sideBottomMenus?: any
  listScrollPosition?: number
  tabPushed?: unknown
  tabNameMenus?: unknown
  tabNameRows?: unknown
  /** Rows are edited or picked over the form, and the group whose rows are picked. */
  addRowsModal?: true | null
  addRowsFieldConfig?: FieldMeta
  commentData?: any
  printerBillData?: { image?: string }
  subHeaderRendered?: boolean | null
  expressionVariableArray?: any[]
  /** The seconds that the last timer has left. */
  timer?: number
  /** What a script has said when it opened the scanner. */
  qrReaderStatus?: string
  /** The notice whose record is being opened. */
  notification?: any
  userLocationTypeId?: unknown
  cloudCustomerInfo?: Dict | null
  loggedOut?: boolean
  firebaseToken?: string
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

/** Several members at once. */
export const setValues = (values: GlobValue) => {
  Object.assign(globValue, values)
}

/** The record as scripts and the history see it: with any name. */
export const openValues = (): Dict => globValue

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

/** Of the session's members, those that the next one can have, too. Scripts read them, and write to a copy. */
export const deviceKeys: (typeof sessionKeys)[number][] = [
  'unitName',
  'customerConfig',
  'cloudCustomer',
  'cloudCustomerInfo',
  'defaultLanguage',
  'firebaseToken',
  'useLocalStorage',
  'navigated',
  'statusbarHeight',
  'appState',
  'themeStyle',
  'backAction',
  'weatherData',
  'notificationLoginAfter',
]

/** The end of a session: only what belongs to the device stays. */
export const resetGlobValue = () => {
  const kept = Object.fromEntries(deviceKeys.map((key) => [key, globValue[key]]))
  globValue = { ...initialGlobValue(), ...kept, unitName: undefined } as GlobValue
}

/** Operations that mounted screens publish for code that cannot reach them; a missing one means: not mounted. */
export const globFunctions: {
  /** Nobody has to call it: who comes back to a screen finds its body where it was. */
  SetListScrollPositionHome?: (offset: number) => void
  setStatusbarShow?: (show: boolean) => void
  DataViewCriteriaAdvanced?: () => void
} = {}
