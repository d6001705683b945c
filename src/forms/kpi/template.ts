import { translate } from '@/core/language'
import type { CriteriaMap, Dict, FieldMeta, Flag } from '@/core/types'
import { equals, isBlank, isEmpty, lower, recordsIn, removeAggregate } from '@/core/values'
import { getkpiTemplate, getLookUpData } from '@/session'

/** A cell: the field that draws it and the record that holds its value in one. */
export interface KpiFact extends FieldMeta {
  showtype?: string
  /** The value, from wherever it comes and wherever it goes: restored, typed, set by scripts, saved. */
  defaultvalue?: any
  /** The saved row that the value is from. */
  valueid?: string
  templatedtlid?: string
  lookupcriteria?: string
  /** The rows to choose from. */
  data?: Dict
  /** A script has locked it. */
  isLocked?: boolean
}

/** A row of the grid. */
export interface KpiIndicator {
  indicatorname?: string
  indicatorcode?: string
  indicatorid?: string
  columnname?: string
  ordernum?: any
  kpitemplatedtlfact?: KpiFact[] | Dict<KpiFact>
}

export interface KpiPage {
  name?: string
  /** "2": the values are saved as one record. */
  typecode?: string
  kpitemplatefact?: KpiFact[] | Dict<KpiFact>
  kpitemplateindicator?: KpiIndicator[] | Dict<KpiIndicator>
  varfncexpressionstring?: string
}

export interface KpiTemplateConfig {
  id?: string
  name?: string
  /** "1": the server has refused it. */
  error?: Flag
  /** The id with which records name it. */
  askedId?: string
  /** "1": drawn in the form; "2": over it, page by page. */
  type?: '1' | '2'
  kpitemplate?: KpiPage[] | Dict<KpiPage>
  /** The answers with which it was shown first. From then on it holds the user's. */
  loadedAnswers?: string
}

export const pagesOf = (template?: KpiTemplateConfig) => recordsIn(template?.kpitemplate) as KpiPage[]
export const indicatorsOf = (page: KpiPage) => recordsIn(page.kpitemplateindicator) as KpiIndicator[]
export const factsOf = (indicator: KpiIndicator) => recordsIn(indicator.kpitemplatedtlfact) as KpiFact[]
export const allFacts = (pages: KpiPage[]) => pages.flatMap(indicatorsOf).flatMap(factsOf)

export const answersOf = (template: KpiTemplateConfig) =>
  JSON.stringify(allFacts(pagesOf(template)).map(({ defaultvalue }) => defaultvalue))

/** It was only looked at: the answers are those with which it was shown first. */
export const isUntouched = (template: KpiTemplateConfig) => answersOf(template) === template.loadedAnswers

/** How scripts, tests and complaints name a cell. */
export const cellName = ({ indicatorcode }: KpiIndicator, { parampath }: KpiFact) =>
  `${lower(indicatorcode)}.${lower(parampath)}`

/** "statusid=5" */
export const criteriaOf = ({ lookupcriteria }: KpiFact): CriteriaMap => {
  if (isEmpty(lookupcriteria)) return {}
  const [name, operand] = lookupcriteria!.split('=')
  return { [name.toLowerCase()]: equals(operand) }
}

const choosesFromRows = ({ showtype, lookupmetadataid }: KpiFact) =>
  (showtype === 'radio' || showtype === 'combo') && !isEmpty(lookupmetadataid)

/** A template with the rows that its cells offer. Most rows of the grid offer the same: these are asked for once. */
export const getKpiTemplate = async (id: string): Promise<KpiTemplateConfig> => {
  const template: KpiTemplateConfig | undefined = await getkpiTemplate(id)
  if (isBlank(template)) throw new Error(translate('requestError'))
  const asked = new Map<string, Promise<Dict | undefined>>()
  const rowsFor = (fact: KpiFact) => {
    const key = `${fact.lookupmetadataid} ${fact.lookupcriteria ?? ''}`
    if (!asked.has(key)) asked.set(key, getLookUpData(String(fact.lookupmetadataid), criteriaOf(fact)))
    return asked.get(key)!
  }
  const choices = allFacts(pagesOf(template)).filter(choosesFromRows)
  await Promise.all(
    choices.map(async (fact) => {
      fact.data = removeAggregate(await rowsFor(fact))
    }),
  )
  return Object.assign(template!, { askedId: id })
}
