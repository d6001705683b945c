import type { FormField, Mode } from '../definitions.ts'
import { choiceList, formId, type KnownForm, type Model } from '../model.ts'
import { numbered } from '../protocol/answers.ts'
import { fieldRecord } from './fields.ts'
import { formCommand, metaId } from './ids.ts'

type Dict = Record<string, any>
type Placed = [path: string, field: FormField, table: string]

/** All fields with their full paths, columns of a group behind it. Stored records and rows carry their ids. */
const placedFields = (form: KnownForm, mode: Mode): Placed[] => {
  const id: Record<string, FormField> = mode === 'insert' ? {} : { id: {} }
  return Object.entries({ ...id, ...form.fields }).flatMap(([path, field]): Placed[] => {
    if (field.in && !field.in.includes(mode)) return []
    const rows = field.rows
    if (!rows) return [[path, field, form.table]]
    const columns = Object.entries({ ...id, ...field.fields })
    return [[path, field, form.table], ...columns.map(([name, column]): Placed => [`${path}.${name}`, column, rows])]
  })
}

const groupMembers = (field: FormField, mode: Mode): Dict => ({
  datatype: 'group',
  recordtype: 'rows',
  dtlthemecode: field.theme ?? null,
  isshowadd: mode === 'view' ? '0' : '1',
  isshowdelete: mode === 'view' ? '0' : '1',
  isshowmultiple: '1',
})

/** Kinds whose values a shown record has as ready texts. */
const readable = ['string', 'bigdecimal', 'date', 'datetime', 'time', 'boolean', 'description']
const shownMembers = (record: Dict): Dict =>
  readable.includes(record.datatype) ? { datatype: 'text', lookuptype: '', lookupmetadataid: null } : {}

/** A lookup is narrowed by fields beside it: those of its row, when it stands in one. */
const beside = (path: string, name: string) => `${path.slice(0, path.lastIndexOf('.') + 1)}${name}`

/** The process record that describes a form in one of its modes. */
export const formMetadata = (model: Model, form: KnownForm, mode: Mode): Dict => {
  const fields = placedFields(form, mode)
  const read =
    mode === 'update' ? formCommand(form.name, 'read') : mode === 'view' ? formCommand(form.name, 'view') : null
  const narrowed = fields.flatMap(([path, field, table]) =>
    Object.entries(field.narrow ?? {}).map(([parammetadatacode, source]) => ({
      parampath: beside(path, source),
      fieldpath: path,
      parammetadatacode,
      value: null,
      lookupmetadataid: model.list(choiceList(model.choicesOf(table, path.split('.').pop()!, field)!)).id,
    })),
  )
  const copied = fields.flatMap(([, field]) =>
    Object.entries(field.copy ?? {}).map(([paramfieldpath, lookupfieldpath]) => ({ paramfieldpath, lookupfieldpath })),
  )
  const remarks = form.remarks ? '1' : '0'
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
    refmetagroupid: form.remarks ? metaId(`records of ${form.table}`) : null,
    isaddoncomment: remarks,
    isaddonfile: remarks,
    isaddonlog: '0',
    isaddonphoto: remarks,
    getdataprocesscode: read,
    meta_process_default_get: read ? numbered([{ code: read, fieldpath: 'id', parampath: 'id' }]) : null,
    get_bp_code2: null,
    get_bp_code_multi: null,
    lookupparamconfig: narrowed.length ? numbered(narrowed) : null,
    meta_process_lookup_map: copied.length ? numbered(copied) : null,
    varfncexpressionstring: form.functions ?? null,
    loadexpressionstring: mode === 'view' ? null : (form.load ?? null),
    eventexpressionstring: mode === 'view' ? null : (form.change ?? null),
    saveexpressionstring: mode === 'view' ? null : (form.save ?? null),
    meta_process_param_attr_link_mobile: numbered(
      fields.map(([path, field, table], place) => {
        const record = fieldRecord(model, table, path, field, place)
        return {
          id: metaId(`${form.name} ${path}`),
          ...record,
          isrequired: field.required && mode !== 'view' ? '1' : '0',
          tabname: field.tab ?? null,
          sidebarname: null,
          recordtype: null,
          ...(mode === 'view' && shownMembers(record)),
          ...(field.rows && groupMembers(field, mode)),
          ...field.more,
        }
      }),
    ),
    ...form.more,
  }
}
