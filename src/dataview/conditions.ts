import { translateWith } from '@/core/language'
import type { Dict } from '@/core/types'
import { isEmpty } from '@/core/values'
import { evaluateCondition, runAdvancedCheck } from '@/expressions'
import type { DataViewButton, DrillDownLink } from './types'

const holds = (condition: string, row: Dict) =>
  // A sign that is still written for a page is no operator.
  !/&[lg]t;/.test(condition) && !!evaluateCondition(condition, row)

/** Behind a "#" stands what the user is told. */
const conditionIn = (criteria: string) => criteria.split('#', 1)[0]

/** A link's condition may hold one ">" and one "<" as they are written in a page. */
export const linkHolds = ({ criteria }: DrillDownLink, row: Dict): boolean =>
  !isEmpty(criteria) && holds(conditionIn(criteria!).replace('&gt;', '>').replace('&lt;', '<'), row)

/** Nothing without a condition, true when it holds, else what the user is told. */
export const checkCriteria = ({ criteria, processname }: DataViewButton, row: Dict): true | string | undefined => {
  if (isEmpty(criteria)) return undefined
  const condition = conditionIn(criteria!)
  if (holds(condition, row)) return true
  return criteria!.slice(condition.length + 1) || translateWith('noRightFor', processname)
}

/** What is to be said against running the button for the row. A condition that holds settles it. */
export const objectionTo = (button: DataViewButton, row: Dict): unknown => {
  const condition = checkCriteria(button, row)
  if (condition) return condition === true ? undefined : condition
  return runAdvancedCheck(button.advancedcriteria, row, button) || undefined
}

/** A row can say itself whether it is to be drawn. One whose condition cannot be read is. */
export const isRowShown = (row: Dict): boolean => {
  const condition = row.mapdetailconfig?.[0]?.criteria
  return isEmpty(condition) || runAdvancedCheck(`return (${condition}) ? '' : 'hidden'`, row, {}) !== 'hidden'
}
