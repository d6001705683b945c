import * as dates from '@/core/dates'
import * as display from '@/core/display'
import * as files from '@/core/files'
import { formHost } from '@/core/hosts'
import * as save from '@/core/save'
import type { Dict, FieldMeta } from '@/core/types'
import * as values from '@/core/values'
import * as themes from '@/themes'
import { current, patternOf, replaceLiterally } from '../interpreter'
import { styleText } from '../language'
import type { ScriptRun } from '../runs/scriptRun'
import { fileFunctions } from './files'
import { storage } from './storage'

const { objectToArray, objectToArrayWithoutKey, getLookupFieldMetaID, isBlankForScripts } = values
const { functionNameReplace, getFunctioninString, getFunctionsToString } = values

/** The members of these names, each of which the room must have. */
const pick = <Room extends object, Name extends keyof Room>(room: Room, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, room[name]])) as Pick<Room, Name>

/**
 * Scripts know the stricter test under this name: numbers and truth values are empty for them. An amount that somebody has
 * put into a field is not, also where the server writes it as a number.
 */
const isEmpty = (value: unknown, path?: unknown) =>
  isBlankForScripts(value) &&
  !(typeof value === 'number' && value && path && (current as ScriptRun).isGiven(String(path), value))

/** Utilities that scripts call by name. */
export const utilities = {
  isEmpty,
  objectToArray,
  objectToArrayWithoutKey,
  getLookupFieldMetaID,
  getRowItems: themes.getRowItems,
  functionNameReplace,
  getFunctioninString,
  getFunctionsToString,
  cssConvertor: styleText,
  ...pick(save, 'createProcessInputJson', 'backTimeFormat'),
  ...pick(dates, 'dateDiff', 'getFormatDateAndTime'),
  ...pick(files, 'OpenImagePicker', '_base64ToArrayBuffer'),
  getFileContentAsBase64: fileFunctions.getFileContentAsBase64,
  ...storage,
  setDefaultValueLookUp: (field: FieldMeta, rowNumber: number, record: Dict) =>
    (current as ScriptRun).ask(formHost.resolveLookup(field, rowNumber, record)),
}

/** The record under which scripts find these and every other plain function of the app. */
export const HelperFunctions = Object.freeze({
  ...utilities,
  ...pick(
    values,
    'isEmpty',
    'isObject',
    'isString',
    'isJsonString',
    'isBase64',
    'checkHtml',
    'mergeJsonObjs',
    'removeAggregate',
  ),
  ...pick(values, 'searchJsonValue', 'searchJsonValueGet', '_groupBy', 'getRowsNames', 'jsonParser', 'clearOptions'),
  getNameMatch: (text: string, pattern: unknown) => values.getNameMatch(String(text), patternOf(pattern)),
  replaceAll: (text: unknown, search: unknown, by: unknown, ignoreCase?: boolean) =>
    replaceLiterally(String(text), String(search), String(by), ignoreCase),
  strIreplace: (text: unknown, search: unknown, by: unknown) =>
    replaceLiterally(String(text), String(search), String(by), true),
  ...pick(values, 'getFunctionNameToExpression', 'getVariableinString'),
  ...pick(values, 'checkDVCriteria', 'getQueryStrings', 'checkIndicatorWebUrl', 'getIconName', 'stopInterval'),
  ...pick(values, 'getCoordinate', 'generateLatLong', 'calcDistance', 'listAvatarName', 'hexToRgb', 'random_rgba'),
  ...pick(values, 'getUID', 'getrand', 'getstr_shuffle'),
  ...pick(dates, 'formatDate', 'formatTime', 'getDateToday', 'getDateWeek', 'getDateMonth', 'getThisYear', 'dateRange'),
  ...pick(dates, 'strtotime', 'strtotimephp', 'datephp', 'gettimestamp', 'checkDateTimeFormat', 'getDayValueMn'),
  ...pick(dates, 'getDaysInMonth', 'getStartAndEndOfWeek', 'getDateValue', 'DateFormat'),
  ...pick(display, 'getDefaultValue', 'setFieldValue', 'formatMoney', 'setRowsDefualtValue', 'getobjectValues'),
  ...pick(fileFunctions, 'getImageUrl', 'getMenuImageUrl'),
  ...pick(files, 'getToMimeType', 'convertToMimeType', 'isMimetypeFile', 'isUrlPath'),
  ...pick(files, 'isFullUrl', 'htmlDecode', 'stringToBase64', 'OpenCamera'),
  ...pick(save, 'getSaveExprission', 'checkIsRequired', 'checkIsRequiredVL', 'checkRelationSaveAction'),
  ...pick(save, 'checkRowsRelationCrud'),
  ...pick(themes, 'getPositionItem', 'mergeWidget', 'calcMarginLeft', 'setHomeBodyHeight', 'getBackgroundColor'),
  ...pick(themes, 'isNumberValueStyle', 'boxShadow', 'getFieldTypes'),
})
