import { ACTION_TYPE_ID } from '../actionTypes'
import type { CriteriaMap, Criterion, Dict, MenuItem } from '../types'
import { isEmpty } from './empty'
import { isUnsafeKey } from './paths'

/** The criterion that a member has this value. */
export const equals = (operand: unknown): Dict<Criterion> => ({ 0: { operator: '=', operand } })

const asksNothing = (conditions: Criterion[] | Dict<Criterion> | undefined) => {
  const first = (conditions as Dict<Criterion> | undefined)?.[0]
  return isEmpty(first) || first!.operand === '%%' || (isEmpty(first!.operand) && first!.operator !== 'IS NULL')
}

/** Takes the criteria out that ask for nothing, in place; the server would find no rows for them. */
export const checkDVCriteria = <Criteria extends CriteriaMap | Dict | null | undefined>(
  criteria: Criteria,
): Criteria => {
  for (const key of Object.keys(criteria ?? {})) if (asksNothing(criteria![key])) delete criteria![key]
  return criteria
}

const decoded = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Criteria from a link's query text. Of a key that occurs again, the last value is the condition, the others follow it. */
export const getQueryStrings = (text: string | null | undefined): Dict => {
  const criteria: Dict = {}
  if (isEmpty(text)) return criteria
  for (const pair of text!.split('&').reverse()) {
    const [key, value = ''] = pair.split('=')
    if (key === '' || isUnsafeKey(key)) continue
    const met = criteria[key]
    if (Array.isArray(met)) met.push(decoded(value))
    else if (met) criteria[key] = [met[0], decoded(value)]
    else criteria[key] = equals(decoded(value))
  }
  return criteria
}

const indicatorKinds: Dict<() => MenuItem> = {
  indicatorlist: () => ({ actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY }),
  indicatordashboard: () => ({ actionmetatypeid: ACTION_TYPE_ID.DASHBOARD }),
  indicatorproduct: () => ({ actionmetatypeid: ACTION_TYPE_ID.DATASTANDART_PRODUCT }),
  indicatorprocess: () => ({
    actionmetatypeid: ACTION_TYPE_ID.DATASTANDART_PROCESS,
    config: { indicatorid: 'crud' },
    methodname: 'process',
  }),
}

/** What a menu item's link such as "mdform/indicatorlist/123" opens; an empty record for every other link. */
export const checkIndicatorWebUrl = (link: unknown): MenuItem => {
  const [, kind, id] = /^mdform\/(indicator[a-z]+)\/([^/]+)$/.exec(String(link ?? '')) ?? []
  const action = indicatorKinds[kind]?.()
  return action ? { ...action, actionmetadataid: id, indicatorid: id } : {}
}
