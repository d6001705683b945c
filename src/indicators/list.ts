import type { CriteriaMap, Dict, ScreenLoad } from '@/core/types'
import { type DataViewConfig, type ListSource, openListSession, prepareFilters } from '@/dataview'
import { DATA_SIZE, getIndicatorPage } from '@/session'
import type { IndicatorConfig, IndicatorItem } from './types'

/** An indicator as the source of a list. Its first page brings the sums of all rows. */
const sourceOf = ({ metaValueId }: IndicatorConfig, indicatorId: string): ListSource => {
  let first: ReturnType<typeof getIndicatorPage> | undefined
  return {
    keyOf: (row) => row[metaValueId || 'id'],
    page: async (criteria, offset, options) => {
      const answer = getIndicatorPage(indicatorId, criteria, { offset, pageSize: DATA_SIZE }, options)
      if (offset === 1) first = answer
      return (await answer)?.rows
    },
    totals: async (criteria) => {
      // The list asks for sums and rows at once, but for those that a deletion has left.
      await undefined
      const answer =
        first ?? getIndicatorPage(indicatorId, criteria, { offset: 1, pageSize: DATA_SIZE }, { quiet: true })
      first = undefined
      return (await answer)?.sums
    },
  }
}

/** Opens an indicator's rows, which behave like those of any other list. */
export const openList = async (
  config: IndicatorConfig,
  item: IndicatorItem,
  row: Dict,
  criteria?: CriteriaMap | Dict | null,
): Promise<ScreenLoad> => {
  const source = sourceOf(config, String(config.indicatorid ?? item.actionmetadataid))
  const session = openListSession(config as unknown as DataViewConfig, { item, row, criteria }, source)
  await Promise.all([session.load(), prepareFilters(session.config)])
  return { config, data: session.state.rows, aggregateData: session.state.aggregate, expression: {} }
}
