import { globValue } from './globValue'
import { formHost } from './hosts'
import { currentRouteName, pushRoute } from './navigationRef'
import type { FieldMeta } from './types'
import { isBlank, writePath } from './values'

/** Writes a field's `value` into the open form, as if it had been typed there. */
export const qrReaderResult = async (field?: FieldMeta): Promise<void> => {
  if (isBlank(field?.paramrealpath) || !globValue.data) return
  writePath(globValue.data, field!.paramrealpath!.toLowerCase(), field!.value)
  await formHost.changeField(field!)
}

/**
 * Opens the scanner for a field. A control takes the text itself, by `onRead`: its field may live in a row or in a filter.
 */
export const scanQrCode = (item: FieldMeta, onRead?: (text: string) => unknown): void => {
  if (currentRouteName() !== 'QRScanner') pushRoute('QRScanner', { item, onRead })
}
