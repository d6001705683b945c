import type { Indicator, Mode } from '../definitions.ts'
import type { KnownList, Model } from '../model.ts'
import { numbered } from '../protocol/answers.ts'
import { fieldRecord } from './fields.ts'
import { metaId } from './ids.ts'

type Dict = Record<string, any>
type Named = Indicator & { name: string; id: string }

/** What indicators call the ways to open a record. */
const methods: [Mode, string, string, string, string][] = [
  ['insert', 'create', 'Нэмэх', 'fa-plus', 'btn-success'],
  ['update', 'update', 'Засах', 'fa-pencil', 'blue-steel'],
  ['delete', 'delete', 'Устгах', 'fa-trash', 'btn-danger'],
]

export const methodId = (indicator: string, mode: Mode) => metaId(`method ${indicator}.${mode}`)

/** The indicator and the method of it that have this id. */
export const methodWith = (model: Model, id: unknown) => {
  for (const [name, indicator] of Object.entries(model.indicators))
    for (const [mode, method] of methods)
      if (indicator.form && methodId(name, mode) === String(id)) return { name, indicator, mode, method }
  return undefined
}

const showTypes: Dict = {
  string: 'text',
  long: 'number',
  bigdecimal: 'decimal',
  html: 'text_editor',
}

/** Fields as indicators describe them: by columns, with the lookups' columns in members of their own. */
const indicatorField = (record: Dict, path: string): Dict => {
  const { labelname, datatype, defaultvalue, jsonconfig, isshow, ordernumber, lookupmetadataid, themepositionno } =
    record
  return {
    id: metaId(`column ${path}`),
    columnname: path.toUpperCase(),
    columnnamepath: path.toUpperCase(),
    labelname,
    showtype: lookupmetadataid
      ? record.lookuptype === 'popup'
        ? 'popup'
        : 'combo'
      : (showTypes[datatype] ?? datatype),
    isrender: isshow,
    isrequired: '0',
    isfilter: '0',
    ordernumber,
    widgetposition: themepositionno,
    methodwidgetposition: null,
    defaultvalue,
    jsonconfig,
    lookupmetadataid,
    lookupindicatorid: null,
    mdidfield: lookupmetadataid ? 'ID' : null,
    mdnamefield: lookupmetadataid ? 'NAME' : null,
    inputname: path === 'id' ? 'META_VALUE_ID' : null,
  }
}

const listFields = (model: Model, list: KnownList) =>
  Object.entries(list.columns).map(([path, column], place) => ({
    ...indicatorField(fieldRecord(model, list.table, path, column, place), path),
    isfilter: column.filter ? '1' : '0',
    ...column.more,
  }))

/** Relations of a list of records: its methods, each with the way to its record. */
const methodRelations = ({ name, id, form }: Named, model: Model, may: boolean): Dict[] =>
  methods
    .filter(([mode]) => may && model.forms[form!].modes.includes(mode))
    .map(([mode, typecode, label, iconname, buttonstyle], place) => ({
      id: methodId(name, mode),
      parentid: id,
      srcindicatorid: id,
      typecode,
      semantictypename: 'method',
      semantictypeid: '44',
      processname: label,
      name: label,
      iconname,
      buttonstyle,
      ishidelist: '0',
      isnormalrelation: '0',
      ordernum: String(place + 1),
      jsonconfig: mode === 'update' ? "{isMain: '1'}" : null,
      mapdetailconfig: null,
      indicatormetainfo: null,
    }))

/** Entries of a product menu lead to lists, or straight to a method. */
const menuRelations = ({ entries = [] }: Named, model: Model): Dict[] =>
  entries.map(({ name, open, mode, group, icon }, place) => {
    const { id } = model.open(open)
    return {
      id: mode ? methodId(open, mode) : id,
      parentid: id,
      srcindicatorid: id,
      typecode: mode ? methods.find(([known]) => known === mode)![1] : null,
      semantictypename: mode ? 'method' : 'relation',
      name,
      labelname: name,
      groupname: group,
      photoname: icon,
      kpitypeid: '123456',
      ordernum: String(place + 1),
      ishide: '0',
      // Not offered over the menu itself.
      ishidelist: '1',
      isnormalrelation: '0',
      mapdetailconfig: null,
    }
  })

/** The answer of "getChecklistInfo_004" for an indicator. */
export const indicatorMetadata = (model: Model, indicator: Named, may: boolean): Dict => {
  const list = indicator.list ? model.list(indicator.list) : undefined
  return {
    id: indicator.id,
    crudid: indicator.form ? methodId(indicator.name, 'update') : null,
    metarefstructureid: null,
    jsonconfig: JSON.stringify({
      id: indicator.id,
      name: indicator.title,
      labelname: indicator.title,
      kpitypeid: indicator.entries ? '6' : '1000',
      widgetcode: list?.theme ?? '',
    }),
    detailmethodinfo: list ? numbered(listFields(model, list)) : null,
    relationdtl: numbered(indicator.entries ? menuRelations(indicator, model) : methodRelations(indicator, model, may)),
  }
}

/** The same for one of its methods: a form for its records. */
export const methodMetadata = (model: Model, indicator: Named, mode: Mode): Dict => {
  const form = model.forms[indicator.form!]
  const title = form.titles?.[mode] ?? form.title
  const fields = Object.entries(form.fields).map(([path, field], place) => ({
    ...indicatorField(fieldRecord(model, form.table, path, field, place), path),
    isrequired: field.required ? '1' : '0',
    ...field.more,
  }))
  return {
    id: methodId(indicator.name, mode),
    crudid: methodId(indicator.name, mode),
    metarefstructureid: null,
    jsonconfig: JSON.stringify({
      id: indicator.id,
      name: title,
      labelname: title,
      kpitypeid: '1000',
      methodname: methods.find(([known]) => known === mode)![1],
    }),
    detailmethodinfo: numbered(fields),
    relationdtl: null,
  }
}
