import type { FormField, ListColumn, Mode } from '../definitions.ts'
import type { KnownForm, KnownIndicator, KnownList, Model } from '../model.ts'
import { methodCodes } from '../opens.ts'
import { numbered } from '../protocol/answers.ts'
import { fieldRecord } from './fields.ts'
import { placedFields } from './form.ts'
import { actionTypes, metaId } from './ids.ts'

type Dict = Record<string, any>

/** Lookups say in their own way how they are chosen. */
const showTypes: Record<string, string> = { label: 'radio', button: 'radio', icon: 'radio', combo_with_popup: 'popup' }
/** Names that differ from those of lists and forms. */
const kinds: Record<string, string> = { string: 'text', long: 'number' }

/** Columns travel in capitals, as databases name them. */
const fieldOf = (
  model: Model,
  table: string,
  path: string,
  field: ListColumn | FormField,
  place: number,
  column?: string,
): Dict => {
  const {
    datatype,
    lookuptype,
    lookupmetadataid,
    labelname,
    displayorder,
    id: _,
    ...record
  } = fieldRecord(model, table, path, field, place, column)
  for (const known of [
    'paramrealpath',
    'parampath',
    'paramname',
    'isshow',
    'themepositionno',
    'valuefield',
    'displayfield',
  ])
    delete record[known]
  return {
    id: metaId(`indicator field ${table} ${path}`),
    ...record,
    columnname: path.slice(path.lastIndexOf('.') + 1).toUpperCase(),
    columnnamepath: path.toUpperCase(),
    trgaliasname: path.toUpperCase(),
    labelname,
    showtype: lookuptype ? (showTypes[lookuptype] ?? lookuptype) : (kinds[datatype] ?? datatype),
    lookuptype: '',
    lookupmetadataid,
    mdidfield: lookupmetadataid ? 'ID' : null,
    mdnamefield: lookupmetadataid ? 'NAME' : null,
    isrender: labelname === null ? '0' : '1',
    isrequired: '0',
    ordernumber: displayorder,
    inputname: null,
    ...field.more,
  }
}

const recordId = {
  columnname: 'ID',
  columnnamepath: 'ID',
  trgaliasname: 'ID',
  showtype: 'text',
  lookuptype: '',
  isrender: '0',
  isrequired: '0',
  inputname: 'META_VALUE_ID',
  ordernumber: '0',
}

const stepRelations = (model: Model, { id, name, definition }: KnownIndicator): Dict[] =>
  (definition.steps ?? []).map((step, place) => {
    const target = model.open(step.open)
    return {
      id: metaId(`step ${name} ${step.name}`),
      parentid: id,
      srcindicatorid: id,
      semantictypename: 'relation',
      isnormalrelation: '1',
      ishidelist: '1',
      name: step.name,
      metadataname: step.name,
      tabname: step.tab,
      groupname: step.group ?? step.tab,
      criteria: step.when ?? null,
      ordernum: String(place + 1),
      lookupmetadataid: target.id,
      metatypeid: target.type,
      kpitypeid: null,
      typecode: null,
    }
  })

const methodLooks: Record<Mode, Dict> = {
  insert: { processname: 'Нэмэх', iconname: 'plus', buttonstyle: 'btn-success' },
  update: { processname: 'Засах', iconname: 'pencil', buttonstyle: 'blue-steel' },
  view: { processname: 'Дэлгэрэнгүй', iconname: 'eye', buttonstyle: 'btn-info' },
  delete: { processname: 'Устгах', iconname: 'trash', buttonstyle: 'btn-danger' },
}

/** What can be done with the records; a press on a row opens the main method. */
const methodRelations = (model: Model, { id, name, form }: KnownIndicator, isOpen: (name: string) => boolean): Dict[] =>
  (form?.modes ?? [])
    .filter((mode) => isOpen(`${name}.${mode}`))
    .map((mode, place) => ({
      id: model.open(`${name}.${mode}`).id,
      parentid: id,
      srcindicatorid: id,
      semantictypename: 'method',
      typecode: methodCodes[mode],
      ishidelist: '0',
      isnormalrelation: '0',
      ordernum: String(place + 1),
      name: methodLooks[mode].processname,
      ...methodLooks[mode],
      ...(mode === 'update' && { jsonconfig: "{isMain: '1'}" }),
    }))

/** The entries of a menu of indicators lead to lists, to one of their methods, or to any other screen. */
const entryRelations = (model: Model, { id, definition }: KnownIndicator, isOpen: (name: string) => boolean): Dict[] =>
  (definition.entries ?? [])
    .filter(({ open }) => isOpen(open))
    .map(({ name, open, group, icon }, place) => {
      const target = model.open(open)
      const [owner, mode] = open.split('.')
      const ofIndicators = ['indicator', 'method', 'product', 'dashboard', 'chart'].includes(target.kind)
      return {
        ...(ofIndicators ? { id: target.id } : { lookupmetadataid: target.id, metatypeid: target.type }),
        parentid: target.kind === 'method' ? model.open(owner).id : id,
        srcindicatorid: target.kind === 'method' ? model.open(owner).id : id,
        typecode: target.kind === 'method' ? methodCodes[mode as Mode] : null,
        semantictypename: target.kind === 'method' ? 'method' : 'relation',
        kpitypeid: target.kind === 'method' ? actionTypes.indicator : target.type,
        name,
        labelname: name,
        groupname: group,
        photoname: icon,
        ordernum: String(place + 1),
        ishide: '0',
        // Not offered over the menu itself.
        ishidelist: '1',
        isnormalrelation: '0',
        mapdetailconfig: null,
      }
    })

/** Where the forms that change a record's status find it. */
const statusRelations = (model: Model, { id, list }: KnownIndicator): Dict[] =>
  Object.values((list?.workflow && model.workflows[list.workflow]) || {})
    .flatMap(({ form }) => (form ? [model.open(form)] : []))
    .filter(({ kind }) => kind === 'method')
    .map((method) => ({
      id: method.id,
      indicatorid: method.id,
      parentid: model.open(method.name.split('.')[0]).id,
      srcindicatorid: id,
      semantictypename: 'relation',
      ishidelist: '1',
      isnormalrelation: '0',
      indicatormetainfo: { getindicatorid: model.open(method.name.split('.')[0]).id },
    }))

/** What a press on a record offers: clients know a task flow by the semantic type of its methods. */
const flowRelations = (model: Model, { id, definition }: KnownIndicator, isOpen: (name: string) => boolean): Dict[] =>
  (definition.flow ?? [])
    .filter(({ open }) => isOpen(open))
    .map(({ name, icon, open }, place) => {
      const target = model.open(open)
      return {
        id: target.id,
        parentid: target.kind === 'method' ? model.open(open.split('.')[0]).id : id,
        srcindicatorid: id,
        semantictypeid: '231',
        semantictypename: 'method',
        typecode: 'create',
        ishidelist: '0',
        isnormalrelation: '0',
        ordernum: String(place + 1),
        name,
        processname: name,
        iconname: icon,
        metatypeid: target.kind === 'method' ? null : target.type,
      }
    })

/** Detail rows on forms of their own: where the record keeps them, and the method that fills one in. */
const detailRelations = (model: Model, { definition }: KnownIndicator, crudid: string): Dict[] => {
  if (!definition.details) return []
  const { path, open } = definition.details
  const [owner, mode] = open.split('.')
  const relation = {
    id: model.open(open).id,
    parentid: model.open(owner).id,
    srcindicatorid: crudid,
    typecode: methodCodes[mode as Mode],
    semantictypename: 'Rows',
    ishidelist: '1',
    isnormalrelation: '0',
    mapdetailconfig: numbered([{ semantictypeid: '2024', trgmetadatapath: path.toUpperCase() }]),
  }
  return [relation]
}

/** Lists below a record, narrowed to what belongs to it. */
const relatedLists = (model: Model, { id, name, definition }: KnownIndicator): Dict[] =>
  (definition.related ?? []).map(({ title, open, by }, place) => ({
    id: metaId(`related ${name} ${open}`),
    srcindicatorid: id,
    trgindicatorid: model.open(open).id,
    stname: 'rows',
    semantictypename: 'relation',
    labelname: title,
    ishidelist: '1',
    isnormalrelation: '0',
    ordernumber: String(place + 1),
    mapdetailconfig: numbered([{ srcindicatorpath: 'ID', trgindicatorpath: by.toUpperCase() }]),
  }))

const ownRecord = ({ id, definition, list, form }: KnownIndicator): Dict => ({
  id,
  name: definition.title,
  labelname: definition.title,
  kpitypeid: definition.entries ? '6' : '1000',
  widgetcode: list?.theme ?? '',
  methodwidgetcode: form?.theme ?? null,
  widgetconfig: (list?.style?.widgetconfig as string) ?? null,
  shortdescription: definition.steps ? definition.title : null,
})

const listFields = (model: Model, list: KnownList) =>
  Object.entries(list.columns).map(([path, column], place) => ({
    ...fieldOf(model, list.table, path, column, place),
    widgetposition: column.at ? String(column.at) : null,
    isfilter: column.filter && column.filter !== 'silent' ? '1' : '0',
    isadvanced: column.filter === 'advanced' ? '1' : '0',
    ...(path === 'id' && recordId),
  }))

/** The answer of "getChecklistInfo_004" for an indicator. Its `jsonconfig` travels as text. */
export const indicatorMetadata = (model: Model, indicator: KnownIndicator, isOpen: (name: string) => boolean): Dict => {
  const { id, name, list, form, definition } = indicator
  return {
    id,
    crudid: form?.modes.includes('update') ? model.open(`${name}.update`).id : null,
    metarefstructureid: list?.workflow ? list.id : null,
    jsonconfig: ownRecord(indicator),
    detailmethodinfo: list ? numbered([...(list.columns.id ? [] : [recordId]), ...listFields(model, list)]) : null,
    relationdtl: numbered(
      definition.entries
        ? entryRelations(model, indicator, isOpen)
        : [
            ...flowRelations(model, indicator, isOpen),
            ...methodRelations(model, indicator, isOpen),
            ...stepRelations(model, indicator),
            ...statusRelations(model, indicator),
          ],
    ),
  }
}

/** The same for one of its methods: a form for its records. */
export const methodMetadata = (model: Model, indicator: KnownIndicator, form: KnownForm, mode: Mode): Dict => {
  const { id, name, list, definition } = indicator
  const remarks = form.remarks ? '1' : '0'
  const title = form.titles?.[mode] ?? form.title
  const fields = placedFields(form, mode)
    .filter(({ path }) => path !== 'id')
    .map(({ path, field, table, column }, place) => {
      const record = fieldOf(model, table, path, field, place, column)
      return {
        ...record,
        methodwidgetposition: field.at ? String(field.at) : null,
        isrequired: field.required && mode !== 'view' ? '1' : '0',
        tabname: field.tab ?? null,
        ...(field.rows && { showtype: 'rows', widgetcode: field.theme ?? null }),
        ...(field.part && { showtype: 'row' }),
        // With a template a text is one to read.
        ...(record.showtype === 'text' && form.theme && mode !== 'view' && { showtype: 'input' }),
        ...field.more,
      }
    })
  const crudid = model.open(`${name}.${mode}`).id
  return {
    id,
    crudid,
    metarefstructureid: list?.workflow ? list.id : null,
    jsonconfig: {
      ...ownRecord(indicator),
      name: title,
      labelname: title,
      methodname: methodCodes[mode],
      successmessage: form.message ?? null,
      isaddonfile: remarks,
      isaddonphoto: remarks,
      isaddonlog: '0',
      varfncexpressionstring: mode === 'view' ? null : (form.functions ?? null),
      eventexpressionstring: mode === 'view' ? null : (form.change ?? null),
      aftersaveexpressionstring: definition.after ?? null,
    },
    detailmethodinfo: numbered([recordId, ...fields]),
    relationdtl: numbered([
      ...stepRelations(model, indicator),
      ...detailRelations(model, indicator, crudid),
      ...relatedLists(model, indicator),
    ]),
  }
}
