import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import type { DataViewButton, DataViewConfig } from './types'

/** What lists leave to indicators where their rows, buttons and forms are an indicator's. */
interface IndicatorEngine {
  /** A press on a row of an indicator list, of a checklist or of a task flow. */
  pressRow(row: Dict, config: DataViewConfig, column?: FieldMeta): unknown
  /** An indicator's own methods, for a row, for the ticked ones, or for none: create, update, read, delete. */
  runMethod(button: DataViewButton, rows: Dict[], config: DataViewConfig): unknown
  deleteRow(row: Dict, config: ScreenConfig): unknown
  /** Saves the open indicator form; false when it was not saved. */
  save(config: ScreenConfig, data: Dict): Promise<boolean>
  openProduct(row: Dict): unknown
  /** A new one of the detail rows that the open form's record has on forms of their own. */
  addDetailRow(config: ScreenConfig): unknown
}

export let indicatorEngine: Partial<IndicatorEngine> = {}
export const installIndicatorEngine = (engine: Partial<IndicatorEngine>) => {
  indicatorEngine = engine
}
