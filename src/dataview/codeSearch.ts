import { fieldLabel, fieldPath, fieldState, isCode, recordPlace } from '@/controls/field'
import { showToast } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translateWith } from '@/core/language'
import { scanQrCode } from '@/core/scanCode'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isOn } from '@/core/values'
import { isSearched } from './criteria'
import { sessionOf } from './listSession'
import { CriteriaChange } from './openDataView'

/** Scripts lock and hide fields while the form is open. Readers scan, too: a script looks up what it is. */
const isOpen = (field: FieldMeta, config: ScreenConfig) => {
  const form = { config: () => config, expression: () => globValue.expression }
  const { shown, locked } = fieldState(recordPlace(globValue.data, form), field)
  return shown && !locked
}

/**
 * What the scanner in a screen's header serves: the field of a form that holds a code, or the filter by which a list
 * finds one. Nothing where there is neither.
 */
export const codeScanner = (config: ScreenConfig): (() => void) | undefined => {
  const isList = isOn(config.isDataView)
  const fields = asList<FieldMeta>(isList ? config.Criteria : config.showFields)
  const field = fields.find(isCode) ?? (isList ? fields.find(isSearched) : undefined)
  if (!field) return undefined
  if (!isList) {
    return () => {
      const open = fields.find((each) => isCode(each) && isOpen(each, config))
      if (open) scanQrCode(open)
      else showToast(translateWith('noRightFor', fieldLabel(field)))
    }
  }
  return () =>
    scanQrCode(field, (text) => {
      const filter = sessionOf(config)?.filter
      return filter ? filter.commit(field, { [fieldPath(field)]: text }) : CriteriaChange(text, field, config)
    })
}
