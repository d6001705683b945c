import type { FormField, Mode } from '../definitions.ts'
import { choiceList, formId, type KnownForm, type Model } from '../model.ts'
import { numbered } from '../protocol/answers.ts'
import { fieldRecord } from './fields.ts'
import { formCommand, metaId } from './ids.ts'

type Dict = Record<string, any>
type Placed = [path: string, field: FormField, table: string]

/** All fields with their full paths: a group is followed by its columns; every record carries its id. */
const placedFields = (form: KnownForm): Placed[] => [
  ['id', {}, form.table],
  ...Object.entries(form.fields).flatMap(([path, field]): Placed[] => {
    if (!field.rows) return [[path, field, form.table]]
    const rows = field.rows
    const columns = Object.entries({ id: {}, ...field.fields })
    return [[path, field, form.table], ...columns.map(([name, column]): Placed => [`${path}.${name}`, column, rows])]
  }),
]

const groupMembers = (field: FormField): Dict => ({
  datatype: 'group',
  recordtype: 'rows',
  dtlthemecode: field.theme ?? null,
  isshowadd: '1',
  isshowdelete: '1',
  isshowmultiple: '0',
  lookuptype: null,
  lookupmetadataid: null,
})

/** Narrowed lookups and copied columns name their fields with the path of the group that they stand in. */
const sibling = (path: string, name: string) => `${path.slice(0, path.lastIndexOf('.') + 1)}${name}`

/** The process record that describes a form in one of its modes. */
export const formMetadata = (model: Model, form: KnownForm, mode: Mode): Dict => {
  const fields = placedFields(form)
  const read = mode === 'update' || mode === 'view' ? formCommand(form.name, 'read') : null
  const narrowed = fields.flatMap(([path, field, table]) =>
    Object.entries(field.narrow ?? {}).map(([parammetadatacode, source]) => ({
      parampath: source.includes('.') ? source : sibling(path, source),
      fieldpath: path,
      parammetadatacode,
      value: null,
      lookupmetadataid: model.list(choiceList(model.choicesOf(table, path.split('.').pop()!, field)!)).id,
    })),
  )
  const copied = fields.flatMap(([path, field]) =>
    Object.entries(field.copy ?? {}).map(([target, lookupfieldpath]) => ({
      paramfieldpath: sibling(path, target),
      lookupfieldpath,
      fieldpath: path,
    })),
  )
  return {
    metadataid: formId(form, mode),
    metadatacode: formCommand(form.name, mode),
    processname: form.titles?.[mode] ?? form.title,
    actiontype: mode,
    actionbtn: form.button ?? null,
    isconfirm: form.confirm ? '1' : '0',
    successmessage: form.message ?? null,
    runmode: null,
    mobiletheme: form.theme ?? null,
    widgetconfig: null,
    jsonconfig: form.options ?? null,
    templatemetadataid: null,
    issaveviewlog: null,
    refmetagroupid: null,
    isaddoncomment: '0',
    isaddonfile: '0',
    isaddonlog: '0',
    isaddonphoto: '0',
    getdataprocesscode: read,
    meta_process_default_get: read ? numbered([{ code: read, fieldpath: 'id', parampath: 'id' }]) : null,
    get_bp_code2: null,
    get_bp_code_multi: null,
    lookupparamconfig: narrowed.length ? numbered(narrowed) : null,
    meta_process_lookup_map: copied.length ? numbered(copied) : null,
    varfncexpressionstring: form.functions ?? null,
    loadexpressionstring: form.load ?? null,
    eventexpressionstring: form.change ?? null,
    saveexpressionstring: mode === 'view' ? null : (form.save ?? null),
    meta_process_param_attr_link_mobile: numbered(
      fields.map(([path, field, table], place) => ({
        id: metaId(`${form.name} ${path}`),
        ...fieldRecord(model, table, path, field, place),
        isrequired: field.required ? '1' : '0',
        tabname: field.tab ?? null,
        sidebarname: null,
        recordtype: null,
        ...(field.rows && groupMembers(field)),
        ...field.more,
      })),
    ),
    ...form.more,
  }
}
