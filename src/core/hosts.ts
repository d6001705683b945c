import type { GlobValue } from './globValue'
import type { CriteriaMap, Dict, FieldMeta, MenuItem, ScreenConfig } from './types'

/** Opening and leaving screens, for rooms that lie below the shell. */
export interface Navigator {
  open(item: MenuItem, json?: Dict, from?: string, criteriaDefault?: CriteriaMap | Dict): void
  /** A press on a menu record in a list or card: asks for the password of a locked one, splits a menu with children. */
  openMenu(menu: MenuItem): void
  /** Leaves the screen; with `refresh` the one below loads its data again. */
  back(options?: { refresh?: boolean; byUser?: boolean } | 'basketSave'): void
  /** The history entry of the screen so many steps below; what it holds are the values of that screen. */
  screenBelow(steps?: number): GlobValue | undefined
}

/** A field's record in a form, and the row for which a script works. */
export interface LookupPlace {
  config: ScreenConfig
  holder?: Dict
  row?: object
}

/** What expressions and lists ask of a form: the one with the given configuration, else the one that is the screen. */
export interface FormHost {
  /** A script or control changed this field (in a row group: of this row); runs its handler and publishes. */
  changeField(field: FieldMeta, row?: Dict, config?: ScreenConfig): Promise<void>
  save(options?: { print?: boolean; config?: ScreenConfig }): Promise<void>
  /** Removes a row of a row group, handler included. */
  removeRow(row: Dict, group: FieldMeta, config?: ScreenConfig): Promise<void>
  /** Opens the file at an address in the viewer for its kind. */
  showFile(extension: string, address: string): void
  openKpi(field: Dict, record?: Dict, config?: ScreenConfig): void
  /**
   * Looks up the row that a lookup field's value stands for and writes value and chosen row into the record, under the
   * field's own name. Of several rows it takes the one with this number, counted from 1. `within` says where the field
   * stands: that narrows its list.
   */
  resolveLookup(field: FieldMeta, rowNumber: number, record: Dict, within?: LookupPlace): Promise<void>
  /** Scripts fill row groups as they like: numbers the rows without gaps, and finds what the ids in them stand for. */
  completeRows(config: ScreenConfig): void
  /** A script has given the field another value: the lists of some lookups may follow it. */
  scriptChanged(field: FieldMeta, record: Dict, config: ScreenConfig): void
  /** The place of the group's row that is in the row editor; nothing when it has gone, or is new and still empty. */
  editedRow(config: ScreenConfig, group: string): unknown
  /** Whether the user would lose something by leaving the open form, once its comment is sent. */
  isHalfFilled(): boolean
  /** Sends what the user has written about the open form's record; false where that does not get there. */
  sendComment(): Promise<boolean>
  /** What narrows the rows that a lookup field offers. */
  lookupCriteria(field: FieldMeta, config?: ScreenConfig): CriteriaMap
  /** Closes the form that the server has opened over the screen. */
  closePopup(): void
}

const notInstalled = (what: string) =>
  new Proxy({}, { get: (_, name) => () => Promise.reject(new Error(`No ${what} for ${String(name)}`)) }) as never

export let navigator: Navigator = notInstalled('navigator')
export let formHost: FormHost = notInstalled('form host')

/** Called once at start-up by the rooms that own these. */
export const installHosts = (hosts: { navigator?: Navigator; formHost?: FormHost }) => {
  navigator = hosts.navigator ?? navigator
  formHost = hosts.formHost ?? formHost
}
