import { fieldPath, isCode } from '@/controls/field'
import { scanQrCode } from '@/core/scanCode'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isOn } from '@/core/values'
import { isSearched } from './criteria'
import { sessionOf } from './listSession'
import { CriteriaChange } from './openDataView'

/**
 * What the scanner in a screen's header serves: the field of a form that holds a code, or the filter by which a list
 * finds one. Nothing where there is neither.
 */
export const codeScanner = (config: ScreenConfig): (() => void) | undefined => {
  const isList = isOn(config.isDataView)
  const fields = asList<FieldMeta>(isList ? config.Criteria : config.showFields)
  const field = fields.find(isCode) ?? (isList ? fields.find(isSearched) : undefined)
  if (!field) return undefined
  if (!isList) return () => scanQrCode(field)
  return () =>
    scanQrCode(field, (text) => {
      const filter = sessionOf(config)?.filter
      return filter ? filter.commit(field, { [fieldPath(field)]: text }) : CriteriaChange(text, field, config)
    })
}
