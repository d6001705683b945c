import * as dates from '@/core/dates'
import { getDefaultValue, setFieldValue } from '@/core/display'
import { _base64ToArrayBuffer, getFileContentAsBase64, getImageUrl, getToMimeType, OpenImagePicker } from '@/core/files'
import { formHost } from '@/core/hosts'
import { backTimeFormat, createProcessInputJson, getSaveExprission } from '@/core/save'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import * as texts from '@/core/values'
import { getRowItems } from '@/themes'
import { styleText } from '../language'

const { objectToArray, objectToArrayWithoutKey, getLookupFieldMetaID, isBlank } = texts
const { functionNameReplace, getFunctioninString, getFunctionsToString, getNameMatch, replaceAll, strIreplace } = texts
const { calcDistance, getCoordinate, getUID, checkHtml, isBase64, isJsonString, listAvatarName } = texts
const { dateDiff, dateRange, formatDate, formatTime, getDateToday, getDayValueMn, getFormatDateAndTime, strtotime } =
  dates

/** Utilities that scripts call by name. */
export const utilities = {
  // Scripts know the stricter test under this name: numbers and truth values are empty for them.
  isEmpty: isBlank,
  ...{ objectToArray, objectToArrayWithoutKey, getLookupFieldMetaID, getRowItems },
  ...{ functionNameReplace, getFunctioninString, getFunctionsToString, cssConvertor: styleText },
  ...{ createProcessInputJson, backTimeFormat, dateDiff, getFormatDateAndTime },
  ...{ OpenImagePicker, getFileContentAsBase64, _base64ToArrayBuffer },
  ...{ setLocalStorage, getLocalStorage },
  setDefaultValueLookUp: (field: FieldMeta, rowNumber: number, record: Dict) =>
    formHost.resolveLookup(field, rowNumber, record),
}

/** The record under which scripts find these and the rest of the everyday functions. */
export const HelperFunctions = Object.freeze({
  ...utilities,
  ...{ getNameMatch, replaceAll, strIreplace, getUID, checkHtml, isBase64, isJsonString, listAvatarName },
  ...{ calcDistance, getCoordinate, getDefaultValue, setFieldValue, getImageUrl, getToMimeType, getSaveExprission },
  ...{ dateRange, formatDate, formatTime, getDateToday, getDayValueMn, strtotime },
})
