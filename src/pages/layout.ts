import { getDefaultValue } from '@/core/display'
import type { Loaded, ScreenOpening } from '@/core/screens'
import type { CriteriaMap, Dict } from '@/core/types'
import { palette } from '@/core/ui'
import { asList, equals, isEmpty, lower, removeAggregate } from '@/core/values'
import { getLayoutConfig, getLookUpData } from '@/session'

/** One entry of a layout. Of cards and lists only the word is shown. */
interface LayoutLinkEntry {
  type: 'card' | 'chart' | 'list'
  config: Dict
}

/** A chart with its rows, or a text. */
export type LayoutBlock = string | { config: Dict; rows: Dict[] }

export const layoutChartTransform = (answer: Dict | undefined): LayoutLinkEntry[] =>
  asList<Dict>(answer?.meta_layout_param_map_mobile_dv)
    .sort((one, other) => Number(one.ordernum) - Number(other.ordernum))
    .flatMap(({ meta_card_mobile_dv, meta_dashboard_link_mobile_dv, bpmetadataid }): LayoutLinkEntry[] => {
      const [card] = asList<Dict>(meta_card_mobile_dv)
      if (card) return isEmpty(card.dataviewid) ? [] : [{ type: 'card', config: card }]
      const [chart] = asList<Dict>(meta_dashboard_link_mobile_dv)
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

/** Null when there are no rows, nothing when they could not be read. */
const blockOf = async ({ type, config }: LayoutLinkEntry): Promise<LayoutBlock | null | undefined> => {
  if (type !== 'chart') return words[type]
  const { criteria } = getDefualtValueLayout(config)
  const answer = await getLookUpData(config.processmetadataid, criteria, { screenRead: true })
  if (!answer) return answer
  const rows = asList<Dict>(removeAggregate(answer))
  return { config, rows: rows.length ? rows : [{ [config.xaxis]: 0, [config.yaxis]: 0 }] }
}

/** Charts over lists, one below the other. */
export const runLayout = async ({ item, from }: ScreenOpening): Promise<Loaded> => {
  const answer = await getLayoutConfig(String(item.actionmetadataid), from === 'layoutPage')
  if (!answer) return undefined
  // A chart whose rows cannot be read, of which the user is told, takes none of the others away.
  const blocks = await Promise.all(layoutChartTransform(answer).map((entry) => blockOf(entry).catch(() => undefined)))
  // Where nothing could be read, there is something to try again.
  if (blocks.length && blocks.every((block) => block === undefined)) return undefined
  const jsonConfig = { bodyStyle: { backgroundColor: palette.ground } }
  return {
    config: { islayoutChart: 1, title: item.translatedname || item.name, charts: blocks.filter(Boolean), jsonConfig },
    data: {},
  }
}
