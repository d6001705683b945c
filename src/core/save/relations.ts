import type { Dict, ScreenConfig } from '../types'
import { asList, isEmpty, isObject, isOn } from '../values'

const savesRows = (relation: Dict, config: ScreenConfig) =>
  relation.semantictypename === 'Rows' &&
  String(relation.srcindicatorid) === String(config.crudId) &&
  asList<Dict>(relation.mapdetailconfig).some((entry) => String(entry?.semantictypeid) === '2024')

const savesRecord = (relation: Dict, config: ScreenConfig) =>
  relation.semantictypename !== 'Rows' &&
  !isEmpty(relation.savemetadataid) &&
  !['79', '44'].includes(String(relation.semantictypeid)) &&
  (isEmpty(config.crudId) || String(config.crudId) === String(relation.id))

type Test = (relation: Dict, config: ScreenConfig) => boolean

/** The first relation that passes. Of inherited details the last one stands for all, and saves as its parent says. */
const firstRelation = (config: ScreenConfig, passes: Test): Dict | undefined => {
  if (!isOn(config?.isIndicator)) return undefined
  for (const relation of asList<Dict>(config.relationdtl)) {
    if (!isObject(relation?.inheritdetailconfig)) {
      if (relation && passes(relation, config)) return relation
      continue
    }
    const detail = asList<Dict>(relation.inheritdetailconfig).at(-1)!
    const { isjsondirectlysave, issavejson } = relation
    if (savesRows(detail, config)) return { ...detail, isjsondirectlysave, issavejson }
  }
  return undefined
}

/** The relation through which an indicator form saves. */
export const checkRelationSaveAction = (config: ScreenConfig) =>
  firstRelation(config, (relation) => savesRows(relation, config) || savesRecord(relation, config))

/** The relation that holds the rows of the form's own kind. */
export const checkRowsRelationCrud = (config: ScreenConfig) => firstRelation(config, savesRows)
