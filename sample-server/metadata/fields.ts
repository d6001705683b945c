import type { ColumnType, FormField, ListColumn } from '../definitions.ts'
import { choiceList, type Model } from '../model.ts'

type Dict = Record<string, any>

const dataTypes: Record<string, string> = {
  text: 'string',
  html: 'text_editor',
  number: 'decimal',
  money: 'bigdecimal',
  whole: 'long',
  flag: 'boolean',
  date: 'date',
  datetime: 'datetime',
  time: 'time',
  file: 'file',
}
const dataType = (type: ColumnType | undefined) => (typeof type === 'string' ? dataTypes[type] : 'string')

const flag = (value: unknown) => (value ? '1' : '0')
const orNull = (value: unknown) => (value === undefined || value === '' ? null : String(value))

/** The type at the end of a path such as "customerid.name". */
const typeAt = (model: Model, table: string, path: string): ColumnType | undefined => {
  const [column, ...rest] = path.split('.')
  const type = model.columnType(table, column)
  return rest.length && typeof type === 'object' ? typeAt(model, type.ref, rest.join('.')) : type
}

/** What fields of lists and forms have in common. What is not set is null, as servers send it. */
export const fieldRecord = (
  model: Model,
  table: string,
  path: string,
  field: ListColumn | FormField,
  place: number,
  column = path,
): Dict => {
  const choices = model.choicesOf(table, column, field)
  const type = typeAt(model, table, field.of ?? column)
  // Where records have codes, people search them by these.
  const hasCodes = !!choices && !!model.list(choiceList(choices)).columns.code
  return {
    paramrealpath: path,
    parampath: path,
    paramname: path.slice(path.lastIndexOf('.') + 1),
    labelname: field.label ?? null,
    placeholdername: null,
    datatype: field.type ?? (choices ? 'string' : dataType(type)),
    rendertype: orNull(field.render),
    ...(type === 'money' && { texttype: 'currency' }),
    themepositionno: orNull(field.at),
    columnwidth: field.width ? `${field.width}px` : null,
    defaultvalue: orNull(field.default),
    jsonconfig: orNull(field.options ?? (hasCodes ? "{codeField: 'code'}" : undefined)),
    // The empty text means "no lookup"; an absent member would not.
    lookuptype: choices ? (field.choose ?? 'combo') : '',
    lookupmetadataid: choices ? model.list(choiceList(choices)).id : null,
    valuefield: choices ? 'id' : null,
    displayfield: choices ? 'name' : null,
    choosetype: null,
    isshow: flag(field.label),
    displayorder: String(place + 1),
    ordernumber: String(place + 1),
  }
}
