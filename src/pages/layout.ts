import { getDefaultValue } from '@/core/display'
import type { Loaded, ScreenOpening } from '@/core/screens'
import type { CriteriaMap, Dict } from '@/core/types'
import { palette } from '@/core/ui'
import { asList, equals, firstRecord, isEmpty, isObject, lower, removeAggregate } from '@/core/values'
import { getLayoutConfig, getLookUpData } from '@/session'

/** One entry of a layout. Of cards and lists only the word is shown. */
interface LayoutLinkEntry {
  type: 'card' | 'chart' | 'list'
  config: Dict
}

/** A text, or a chart with its rows; without them where they did not come. */
export type LayoutBlock = string | { config: Dict; rows?: Dict[] }

export const layoutChartTransform = (answer: Dict | undefined): LayoutLinkEntry[] =>
  asList<Dict>(answer?.meta_layout_param_map_mobile_dv)
    .sort((one, other) => Number(one.ordernum) - Number(other.ordernum))
    .flatMap(({ meta_card_mobile_dv, meta_dashboard_link_mobile_dv, bpmetadataid }): LayoutLinkEntry[] => {
      // One without anything in it hides the chart, too.
      const card = firstRecord(meta_card_mobile_dv) ?? asList<Dict>(meta_card_mobile_dv)[0]
      if (card) return isEmpty(card.dataviewid) ? [] : [{ type: 'card', config: card }]
      const chart = firstRecord(meta_dashboard_link_mobile_dv)
      if (chart) return [{ type: 'chart', config: chart }]
      return isEmpty(bpmetadataid) ? [] : [{ type: 'list', config: { metadataid: bpmetadataid } }]
    })

/** What an entry asks for, with "sysdate" and the like worked out. */
export const getDefualtValueLayout = ({ mgc_default_val_dv }: Dict): { criteria: CriteriaMap } => ({
  criteria: Object.fromEntries(
    asList<Dict>(mgc_default_val_dv).map(({ fieldpath, defaultvalue }) => [
      lower(fieldpath),
      equals(getDefaultValue(defaultvalue)),
    ]),
  ),
})

const words = { card: 'Card', list: 'List' }

/** Nobody scrolls on in a chart, and a year has more days than a page of rows. More points than these nobody could tell apart. */
const mostPoints = 1000

/** Null when there are no rows, nothing when the server refuses them. */
export const chartRows = async (config: Dict): Promise<Dict[] | null | undefined> => {
  const { criteria } = getDefualtValueLayout(config)
  const answer = await getLookUpData(config.processmetadataid, criteria, { size: mostPoints, screenRead: true })
  if (!answer) return answer
  const rows = asList<Dict>(removeAggregate(answer))
  return rows.length ? rows : [{ [config.xaxis]: 0, [config.yaxis]: 0 }]
}

const blockOf = async ({ type, config }: LayoutLinkEntry): Promise<LayoutBlock | null | undefined> => {
  if (type !== 'chart') return words[type]
  try {
    const rows = await chartRows(config)
    return rows && { config, rows }
  } catch {
    return { config }
  }
}

const isMissing = (block: LayoutBlock | null | undefined) =>
  block === undefined || (isObject(block) && !(block as Dict).rows)

/** Charts over lists, one below the other. */
export const runLayout = async ({ item, from }: ScreenOpening): Promise<Loaded> => {
  const answer = await getLayoutConfig(String(item.actionmetadataid), from === 'layoutPage')
  if (!answer) return undefined
  const blocks = await Promise.all(layoutChartTransform(answer).map(blockOf))
  // Where nothing could be read, there is something to try again.
  if (blocks.length && blocks.every(isMissing)) return undefined
  const jsonConfig = { bodyStyle: { backgroundColor: palette.ground } }
  return {
    config: { islayoutChart: 1, title: item.translatedname || item.name, charts: blocks.filter(Boolean), jsonConfig },
    data: {},
  }
}
