import { getDefaultValue } from '@/core/display'
import { choiceTypes } from '@/core/fieldTypes'
import type { Dict, FieldMeta } from '@/core/types'
import { isBlank, isEmpty, isOn, lower, ownMember } from '@/core/values'

/** For whom fields are completed: the record of an indicator is filled in and shown by forms, its rows by lists. */
export interface FieldUse {
  isForm: boolean
  /** The form only shows the record. */
  isRead: boolean
  /** The form's template says itself what its texts look like. */
  hasFormTemplate: boolean
}

const described = ({ columnname }: FieldMeta) => `${lower(columnname)}_desc`

/** An indicator names its fields by columns. */
const withPaths = (field: FieldMeta): FieldMeta => {
  const { columnnamepath, columnname, trgaliasname, isrender, showtype } = field
  const paramrealpath = lower(columnnamepath || columnname || trgaliasname)
  return {
    ...field,
    paramrealpath,
    parampath: lower(columnnamepath || trgaliasname),
    fieldpath: paramrealpath,
    paramname: paramrealpath,
    isshow: isrender,
    datatype: showtype,
    actionmetadataid: 'dataStandart',
  }
}

/** Its rows come from a list or from another indicator, which name their columns in members of their own. */
const lookup = (field: FieldMeta, { isRead }: FieldUse): FieldMeta => {
  const { lookupmetadataid, lookupindicatorid, mdnamefield, mdidfield, mvnamefield, mvidfield } = field
  const columns = (name: unknown, id: unknown) => ({
    lookuptype: 'combo',
    displayfield: lower(name) || 'name',
    valuefield: lower(id) || 'id',
  })
  if (!isEmpty(lookupmetadataid)) return columns(mdnamefield, mdidfield)
  if (isEmpty(lookupindicatorid)) return { lookuptype: 'combo' }
  const own = columns(mvnamefield, mvidfield)
  // A form that is only read shows the name that came with the record.
  const path = described(field)
  return isRead ? { ...own, lookuptype: '', datatype: 'text', paramrealpath: path, parampath: path } : own
}

const group = (recordtype: string) => (field: FieldMeta) => ({
  datatype: 'group',
  recordtype,
  dtlthemecode: field.widgetcode,
})

/** What the kinds of fields become, by their `showtype`. */
const kinds: Dict<(field: FieldMeta, use: FieldUse) => FieldMeta> = {
  combo: lookup,
  popup: lookup,
  radio: lookup,
  multi_file: () => ({ rendertype: 'multiFile' }),
  number: () => ({ datatype: 'long' }),
  text: (_, { isForm, hasFormTemplate }) => (isForm && !hasFormTemplate ? { datatype: 'input' } : {}),
  row: group('row'),
  rows: (field) => ({ ...group('rows')(field), isshowadd: '1', isshowmultiple: '0', tabname: field.labelname }),
}

/** Where the template draws it: forms and lists have a template each. */
const withPosition = (field: FieldMeta, { isForm }: FieldUse): FieldMeta =>
  isForm
    ? { ...field, themepositionno: field.methodwidgetposition }
    : { ...field, themepositionno: field.widgetposition, iconname: '' }

/** A field as its definition gives it, under the names that lists, forms and controls know. */
export const completeField = (given: FieldMeta, use: FieldUse): FieldMeta => {
  const field = withPaths(given)
  const complete = ownMember(kinds, field.showtype)
  const ofKind = { id: field.paramrealpath, ...field, ...complete?.(field, use) }
  if (!isBlank(given.defaultvalue)) {
    const { defaultvalue } = given
    Object.assign(ofKind, { defaultvalue: getDefaultValue(defaultvalue), givenDefault: defaultvalue })
  }
  return isOn(given.isrender) ? withPosition(ofKind, use) : ofKind
}

export const hasChoices = ({ showtype }: FieldMeta) => choiceTypes.includes(String(showtype))

/** A lookup's name travels beside its value. */
export const descriptionOf = (field: FieldMeta): FieldMeta => {
  const { widgetposition: _, methodwidgetposition: __, ...rest } = field
  const path = `${field.columnname ?? ''}_desc`
  return { ...rest, paramrealpath: path, parampath: path, isrender: '0', isshow: '0', isrequired: '0' }
}
