import { recordPlace } from '@/controls/field'
import { CustomAlert } from '@/core/dialogs'
import { choiceTypes } from '@/core/fieldTypes'
import type { Dict } from '@/core/types'
import { isBlank, isEmpty, isRecord, isSaid, lower, recordsIn, rowsOf } from '@/core/values'
import { runTextOver } from '@/expressions'
import { nameValue, rowFinder } from '../lookups/names'
import type { FormSession } from '../session'
import {
  allFacts,
  answersOf,
  factsOf,
  indicatorsOf,
  type KpiFact,
  type KpiPage,
  type KpiTemplateConfig,
  pagesOf,
} from './template'

/** A default of the page goes to all its cells of that name, until a cell has another. */
const applyDefaults = (page: KpiPage) => {
  const ofPage = (recordsIn(page.kpitemplatefact) as KpiFact[]).findLast(({ defaultvalue }) => isSaid(defaultvalue))
  let current = ofPage?.defaultvalue
  if (!ofPage) return
  for (const fact of allFacts([page])) {
    if (isSaid(fact.defaultvalue)) current = fact.defaultvalue
    else if (lower(fact.parampath) === lower(ofPage.parampath)) fact.defaultvalue = current
  }
}

/** The answers that were saved. One that was left open stays open. */
const restoreRows = (pages: KpiPage[], rows: Dict[]) => {
  for (const indicator of pages.flatMap(indicatorsOf)) {
    for (const fact of factsOf(indicator)) {
      const row = rows.findLast(
        ({ templatedtlid, indicatorid }) =>
          !isEmpty(templatedtlid) &&
          String(templatedtlid) === String(fact.templatedtlid) &&
          String(indicatorid) === String(indicator.indicatorid),
      )
      if (!row || isEmpty(fact.parampath)) continue
      fact.defaultvalue = row[lower(fact.parampath)] ?? ''
      if (Number(row.id)) fact.valueid = row.id
    }
  }
}

/** The same for templates whose answers are columns of one record. */
const restoreColumns = (pages: KpiPage[], record: Dict | undefined) => {
  for (const indicator of pages.flatMap(indicatorsOf)) {
    if (!record || isEmpty(indicator.columnname)) continue
    const column = lower(indicator.columnname)
    const [fact] = factsOf(indicator)
    const isSaved = isSaid(record[column]) || (column in record && !isEmpty(record.id))
    if (fact && isSaved) fact.defaultvalue = record[column] ?? ''
  }
}

/** The fact as a field: controls find under these names what it is and what it offers. */
const asField = (fact: KpiFact) => {
  const { showtype, parampath } = fact
  const isChoice = choiceTypes.includes(String(showtype))
  Object.assign(fact, {
    // A text is to be written here.
    datatype: showtype === 'text' ? 'string' : showtype,
    defaultvalue: fact.defaultvalue ?? '',
    lookuptype: isChoice ? showtype : '',
    fieldpath: parampath,
    paramrealpath: parampath,
    changeEventType: 'kpi',
    // A choice is kept by the row's own id.
    ...(isChoice && { isKpi: '1', valuefield: 'id', displayfield: 'name' }),
  })
}

/** Puts the chosen row beside a cell's value: people read names. */
export const nameFact = (fact: KpiFact, find = rowFinder()) =>
  fact.isKpi
    ? nameValue(
        {
          field: { ...fact, parampath: 'defaultvalue', paramrealpath: 'defaultvalue', lookupdata: fact.data },
          place: recordPlace(fact),
        },
        find,
      )
    : undefined

const runTexts = async ({ config }: FormSession, pages: KpiPage[]) => {
  try {
    for (const { varfncexpressionstring: text } of pages) {
      if (!isBlank(text)) await runTextOver(config, 'globValue.kpiExpertions.', text!)
    }
  } catch (error) {
    CustomAlert.show({ message: 'KPI Expression', messageTitle: (error as Error).message })
  }
}

/**
 * Makes a template ready to be filled in: with defaults, with what the record or row has saved for it, and with names
 * beside ids. `container` is the record that keeps the answers.
 */
export const createkpiConfig = async (form: FormSession, template: KpiTemplateConfig, container: Dict) => {
  const pages = pagesOf(template)
  if (!template.loadedAnswers) {
    for (const indicator of pages.flatMap(indicatorsOf)) {
      indicator.ordernum = Number.parseInt(indicator.ordernum, 10)
      for (const fact of factsOf(indicator)) asField(fact)
    }
    pages.forEach(applyDefaults)
    restoreColumns(pages, rowsOf(form.data.kpidmmart)[0])
    restoreRows(pages, rowsOf(container))
    const find = rowFinder()
    await Promise.all(allFacts(pages).map((fact) => nameFact(fact, find)))
    template.loadedAnswers = answersOf(template)
  }
  await runTexts(form, pages)
}

/** The record in which a form or a row keeps its answers, made where there is none. */
export const containerOf = (record: Dict): Dict => {
  const { kpidmdtl } = record
  // Servers send a list, which has no room for a template, or an empty text.
  if (Array.isArray(kpidmdtl)) record.kpidmdtl = { ...kpidmdtl }
  else if (!isRecord(kpidmdtl)) record.kpidmdtl = {}
  return record.kpidmdtl
}
