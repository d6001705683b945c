import type { Dict, FieldMeta } from '../types'
import { asList, isEmpty, isObject, isOn, readPath } from '../values'
import { asTyped } from './required'

const cellValue = (fact: Dict) =>
  fact.showtype === 'check' && isOn(fact.isrequired) && String(fact.defaultvalue) === '0'
    ? ''
    : asTyped(fact.defaultvalue)

/** Turns the cells of a record's KPI template into value rows, or into one record for a template that asks for that. */
const renderTemplate = (record: Dict, template: Dict) => {
  delete record.kpidmdtl.config
  // The record may have been stored with another template: answers to that are none of its own any more.
  const isOfOther = (row: unknown) =>
    isObject(row) && !isEmpty(row.roottemplateid) && String(row.roottemplateid) !== String(template.id)
  for (const key of Object.keys(record.kpidmdtl)) if (isOfOther(record.kpidmdtl[key])) delete record.kpidmdtl[key]
  const pages = asList<Dict>(template.kpitemplate)
  const rows: Dict[] = []
  const single: Dict = {}
  for (const page of pages) {
    for (const indicator of asList<Dict>(page.kpitemplateindicator)) {
      const facts = asList<Dict>(indicator.kpitemplatedtlfact)
      const { dimensionid, indicatorid } = indicator
      const row: Dict = {
        roottemplateid: template.id,
        dimensionid,
        indicatorid,
        templatedtlid: facts[0]?.templatedtlid,
      }
      for (const fact of facts) {
        if (isEmpty(fact.parampath)) continue
        row[fact.parampath.toLowerCase()] = cellValue(fact)
        if (!isEmpty(fact.valueid)) row.id = fact.valueid
        const column = indicator.columnname?.toLowerCase()
        if (column) single[column] = isEmpty(fact.valueid) ? cellValue(fact) : fact.valueid
      }
      rows.push(row)
    }
  }
  if (pages.length === 1 && String(pages[0].typecode) === '2') {
    const id = record.kpidmmart?.[0]?.id
    record.kpidmmart = { 0: isEmpty(id) ? single : { ...single, id } }
  } else {
    // The template itself stays here: a form may hold one for each row, with all that its cells offer.
    delete record.kpidmdtl.kpiConfig
    Object.assign(record.kpidmdtl, rows)
  }
}

/** Writes the values of the KPI templates that the form's record, or the rows of a group, carry into these records. */
export const renderKpiValues = (fields: FieldMeta[], data: Dict) => {
  for (const field of fields) {
    if (String(field.paramname).toLowerCase() !== 'kpidmdtl') continue
    const group = String(field.paramrealpath).toLowerCase().split('.').slice(0, -1).join('.')
    for (const record of group ? asList<Dict>(readPath(data, group)) : [data]) {
      const template = isObject(record) && record.kpidmdtl?.kpiConfig
      if (isObject(template)) renderTemplate(record, template)
    }
  }
}
