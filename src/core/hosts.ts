import type { CriteriaMap, Dict, FieldMeta, MenuItem, ScreenConfig } from './types'

/** Opening and leaving screens, for rooms that lie below the shell. */
export interface Navigator {
  open(item: MenuItem, json?: Dict, from?: string, criteriaDefault?: CriteriaMap | Dict): void
  /** Leaves the screen; with `refresh` the one below loads its data again. */
  back(options?: { refresh?: boolean }): void
  /** The history entry of the screen below, newest first; what it holds are the values of that screen. */
  screenBelow(): Dict | undefined
}

/** What expressions and lists ask of the open form. */
export interface FormHost {
  /** A script or control changed this field (in a row group: of this row); runs its handler and publishes. */
  changeField(field: FieldMeta, row?: Dict): Promise<void>
  save(options?: { print?: boolean }): Promise<void>
  /** Removes a row of a row group, handler included. */
  removeRow(row: Dict, group: FieldMeta): Promise<void>
  /** Opens the row editor or the pick list of a row group. */
  openRows(group: FieldMeta, row?: Dict): void
  openFile(field: FieldMeta, record: Dict): void
  scanCode(field?: FieldMeta): Promise<string | undefined>
  openKpi(field: Dict, record?: Dict, config?: ScreenConfig): void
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
