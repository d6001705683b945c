import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import type { ScreenConfig } from '@/core/types'
import type { ScriptRun } from '../runs/scriptRun'

const told = new WeakSet<ScreenConfig>()

/** What scripts get from functions that the app does not have yet: as from one that found nothing. */
const results = {
  ...{ showKpi: 'done', getKpiTemplate: {}, setkpival: undefined, setkpicellstyle: undefined, kpidisable: undefined },
}

/** Forms that call them open all the same, and say once that a part of them is missing. */
export const coming = Object.fromEntries(
  Object.entries(results).map(([name, result]) => [
    name,
    ({ form: { config } }: ScriptRun) => {
      if (!told.has(config)) showToast(`${translate('featureComing')} (${name})`)
      told.add(config)
      return result
    },
  ]),
)
