import type { FormField, Mode } from '../definitions.ts'
import { choiceList, type KnownForm, type Model, partColumn } from '../model.ts'
import { formId } from '../opens.ts'
import { numbered } from '../protocol/answers.ts'
import { fieldRecord } from './fields.ts'
import { formCommand, metaId, structureOf } from './ids.ts'

type Dict = Record<string, any>
export interface Placed {
  path: string
  field: FormField
  table: string
  column: string
}

/** All fields with their full paths, those of a group behind it. Stored records and rows carry their ids. */
export const placedFields = (form: KnownForm, mode: Mode): Placed[] => {
  const id: Record<string, FormField> = mode === 'insert' ? {} : { id: {} }
  // Clients put a default wherever a record has nothing: what somebody has emptied would be filled in again. New rows have
  // theirs, and so have texts that no record holds.
  const isChange = mode === 'update' && form.modes.includes('insert')
  const withoutDefault = (field: FormField) => (field.sql ? field : { ...field, default: undefined })
  const place = (fields: Record<string, FormField>, table: string, around = '', part = ''): Placed[] =>
    Object.entries(fields).flatMap(([name, field]): Placed[] => {
      if (field.in && !field.in.includes(mode)) return []
      const path = around + name
      const shown = isChange && !around ? withoutDefault(field) : field
      const own = { path, field: shown, table, column: part ? partColumn(part, name) : name }
      if (field.rows) return [own, ...place({ ...id, ...field.fields }, field.rows, `${path}.`)]
      return field.part ? [own, ...place(field.fields ?? {}, table, `${path}.`, name)] : [own]
    })
  return place({ ...(form.many ? {} : id), ...form.fields }, form.table)
}

const flag = (value: unknown) => (value ? '1' : '0')

const groupMembers = (field: FormField, mode: Mode, form: KnownForm): Dict => ({
  datatype: 'group',
  recordtype: field.rows ? 'rows' : 'row',
  dtlthemecode: field.theme ?? (field.part && mode === 'view' ? form.viewtheme : null) ?? null,
  isshowadd: flag(field.link && mode !== 'view'),
  isshowdelete: flag(field.link && mode !== 'view'),
  isshowmultiple: flag(field.link && mode !== 'view'),
})

/** Kinds whose values a shown record has as ready texts. */
const readable = [
  'string',
  'decimal',
  'bigdecimal',
  'long',
  'number',
  'date',
  'datetime',
  'time',
  'boolean',
  'description',
  'barcode',
]
const shownMembers = (record: Dict, { viewtheme }: KnownForm): Dict => {
  if (!readable.includes(record.datatype)) return {}
  // A theme names its texts itself. What a field says of itself is how it is filled in.
  const rendertype = viewtheme ? null : 'labelValue'
  // Beside its name a text needs the whole line.
  return { datatype: 'text', rendertype, lookuptype: '', lookupmetadataid: null, columnwidth: null }
}

/** What hangs on a record stands below its fields: files and comments, or, for a new one, the files that it will have. */
const last = '9999'
const remarkFields = (form: KnownForm, mode: Mode): Dict[] => {
  if (!form.remarks || mode === 'delete') return []
  const shown = { placeholdername: null, rendertype: null, lookuptype: '', isshow: '1', isrequired: '0', tabname: null }
  const group = { ...shown, datatype: 'group', recordtype: 'rows', isshowadd: '0', isshowdelete: '0' }
  const named = (path: string, labelname: string, record: Dict): Dict => ({
    ...record,
    id: metaId(`${form.name} ${path}`),
    paramrealpath: path,
    parampath: path,
    paramname: path,
    labelname,
    ordernumber: last,
  })
  if (mode === 'insert') return [named('multifile', 'Хавсралт', { ...shown, datatype: 'multifile' })]
  return [named('pfprocessfilewidget', 'Хавсралт', group), named('pfprocesscommentwidget', 'Сэтгэгдэл', group)]
}

/** A lookup is narrowed by fields beside it: those of its row, when it stands in one. */
const beside = (path: string, name: string) => `${path.slice(0, path.lastIndexOf('.') + 1)}${name}`

/** The process record that describes a form in one of its modes. */
export const formMetadata = (model: Model, form: KnownForm, mode: Mode): Dict => {
  const fields = placedFields(form, mode)
  const read =
    mode === 'update' ? formCommand(form.name, 'read') : mode === 'view' ? formCommand(form.name, 'view') : null
  const narrowed = fields.flatMap(({ path, field, table, column }) =>
    Object.entries(field.narrow ?? {}).map(([parammetadatacode, source]) => ({
      parampath: beside(path, source),
      fieldpath: path,
      parammetadatacode,
      value: null,
      lookupmetadataid: model.list(choiceList(model.choicesOf(table, column, field)!)).id,
    })),
  )
  const copied = fields.flatMap(({ field }) =>
    Object.entries(field.copy ?? {}).map(([paramfieldpath, lookupfieldpath]) => ({ paramfieldpath, lookupfieldpath })),
  )
  // Several ticked rows are read by the ids that the button hands over, one condition a row.
  const callers = form.many
    ? Object.values(model.lists).filter((list) =>
        list.buttons?.some((button) => button.form === `${form.name}.${mode}`),
      )
    : []
  const remarks = flag(form.remarks)
  return {
    metadataid: formId(form, mode),
    metadatacode: formCommand(form.name, mode),
    processname: form.titles?.[mode] ?? form.title,
    actiontype: mode,
    actionbtn: form.button ?? null,
    isconfirm: form.confirm ? '1' : '0',
    successmessage: form.message ?? null,
    runmode: form.again && mode === 'insert' ? 'saveadd' : null,
    mobiletheme: (mode === 'view' ? form.viewtheme : form.theme) ?? null,
    widgetconfig: null,
    jsonconfig: form.options ?? null,
    templatemetadataid: null,
    issaveviewlog: null,
    refmetagroupid: form.remarks ? structureOf(form.table) : null,
    isaddoncomment: remarks,
    isaddonfile: remarks,
    isaddonlog: '0',
    isaddonphoto: remarks,
    getdataprocesscode: form.many ? null : read,
    meta_process_default_get: read && !form.many ? numbered([{ code: read, fieldpath: 'id', parampath: 'id' }]) : null,
    get_bp_code2: null,
    get_bp_code_multi: callers.length
      ? numbered(
          callers.map(({ id }) => ({
            mainmetadataid: id,
            metadatacode: read,
            inputparampath: 'id',
            viewfieldpath: 'id',
          })),
        )
      : null,
    lookupparamconfig: narrowed.length ? numbered(narrowed) : null,
    meta_process_lookup_map: copied.length ? numbered(copied) : null,
    varfncexpressionstring: form.functions ?? null,
    loadexpressionstring: mode === 'view' ? null : (form.load ?? null),
    eventexpressionstring: mode === 'view' ? null : (form.change ?? null),
    saveexpressionstring: mode === 'view' ? null : (form.save ?? null),
    meta_process_param_attr_link_mobile: numbered([
      ...fields.map(({ path, field, table, column }, place) => {
        const record = fieldRecord(model, table, path, field, place, column)
        return {
          id: metaId(`${form.name} ${path}`),
          ...record,
          isrequired: field.required && mode !== 'view' ? '1' : '0',
          tabname: field.tab ?? null,
          sidebarname: null,
          recordtype: null,
          ...(record.datatype === 'label' && { rendertype: record.rendertype ?? 'labelValue' }),
          ...(mode === 'view' && shownMembers(record, form)),
          ...((field.rows || field.part) && groupMembers(field, mode, form)),
          ...field.more,
        }
      }),
      ...remarkFields(form, mode),
    ]),
    ...form.more,
  }
}
