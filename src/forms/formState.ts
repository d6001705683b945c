import { globValue } from '@/core/globValue'
import type { Dict, ScreenConfig } from '@/core/types'
import type { Opening, ProcessConfig } from './types'

/** A form is its configuration: what belongs to one that the user has left is not shown any more. */
export const isOpenForm = (config: ScreenConfig) => globValue.mainConfig === config && !globValue.runNextScreen

const openings = new WeakMap<ScreenConfig, Opening>()
/** How the form was opened, to open it again. */
export const openingOf = (config: ScreenConfig) => openings.get(config)
export const setOpening = (config: ProcessConfig, opening: Opening) => {
  openings.set(config, opening)
}

const asText = (value: unknown) => JSON.stringify(value ?? '')
const loaded = new WeakMap<ScreenConfig, Dict<string>>()

/** Remembers the record as it was loaded, member by member, to tell later what the user has changed. */
export const noteLoaded = (config: ScreenConfig, data: Dict) => {
  loaded.set(config, Object.fromEntries(Object.entries(data).map(([name, value]) => [name, asText(value)])))
}
export const isChanged = (config: ScreenConfig, name: string, value: unknown) =>
  (loaded.get(config)?.[name] ?? '""') !== asText(value)

const touched = new WeakMap<ScreenConfig, Set<string>>()
/** From now on, what the user changes is told from what scripts do; gives the members that he has changed by then. */
export const watchUser = (config: ScreenConfig): Set<string> => {
  const names = new Set<string>()
  touched.set(config, names)
  return names
}
export const noteTouched = (path: string) => {
  touched.get(globValue.mainConfig ?? {})?.add(path.split('.')[0])
}

/**
 * Forms whose record the server did not give: they show only what they were opened with. Saved like this, they would empty
 * everything else.
 */
export const unread = new WeakSet<ScreenConfig>()

/** Forms some of whose lookup fields show an id, because its row could not be read. */
export const nameless = new WeakSet<ScreenConfig>()

/** The form is for filling in, and somebody has begun to. */
export const hasUnsaved = (config: ScreenConfig, data: Dict | undefined) =>
  config.actiontype !== 'view' && Object.entries(data ?? {}).some(([name, value]) => isChanged(config, name, value))

/** What forms keep among the shared values, as a new form finds it. */
export const freshForm = (): Dict => ({
  KpiConfig: {},
  deleteRowsArray: [],
  commentData: '',
  processSelectedTab: -1,
  // Files that were attached to another form must not be saved with this one.
  uploadedfiles: [],
  modalData: undefined,
  addRowsModal: undefined,
  rowsconfigData: undefined,
  addRowsFieldConfig: undefined,
  isUseBasket: undefined,
})
