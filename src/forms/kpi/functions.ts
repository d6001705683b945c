import { pushRoute } from '@/core/navigationRef'
import type { Dict, ScreenConfig } from '@/core/types'
import { isEmpty, isUnsafeKey } from '@/core/values'
import { addScriptNames, waits } from '@/expressions'
import { publishData } from '../publish'
import { type FormSession, formOf } from '../session'
import { containerOf, createkpiConfig, nameFact } from './prepare'
import {
  cellName,
  factsOf,
  getKpiTemplate,
  indicatorsOf,
  type KpiFact,
  type KpiPage,
  type KpiTemplateConfig,
  pagesOf,
} from './template'

const isRefused = ({ error }: KpiTemplateConfig) => String(error) === '1'

/** The one that is there has what the user has filled in. By now a script can have chosen another. */
const templateFor = async (id: any, held?: KpiTemplateConfig): Promise<KpiTemplateConfig> => {
  const isOther = !isEmpty(id) && !isEmpty(held?.askedId) && String(held!.askedId) !== String(id)
  return held && !isOther ? held : getKpiTemplate(id)
}

/** The form's own grid, which stands among its fields. */
const showInForm = async (form: FormSession) => {
  const id = form.data.kpitemplateid
  if (isEmpty(id)) return
  const template = await templateFor(id, containerOf(form.data).kpiConfig)
  if (isRefused(template)) return
  // There its own scripts look for it.
  form.now.kpiConfig = template
  await createkpiConfig(form, template, containerOf(form.data))
  // The record may be another one by now.
  containerOf(form.data).kpiConfig = template
  form.now.KpiConfig = { ...template, type: '1' }
}

/** The grid of a row, over the form. */
const showForRow = async (form: FormSession, row: Dict | undefined) => {
  if (!row) return
  const container = containerOf(row)
  const id = isEmpty(row.kpitemplateid) ? form.data.kpitemplateid : row.kpitemplateid
  if (!container.kpiConfig && isEmpty(id)) return
  const template = await templateFor(id, container.kpiConfig)
  if (isRefused(template)) return
  container.kpiConfig = template
  await createkpiConfig(form, template, container)
  if (form.isOpen) pushRoute('KpiWindow', { form, template: { ...template, type: '2' } })
}

/** Shows a KPI template: "1" the form's own, "2" that of the given row, or of the one that was pressed last. */
export const showKpi = async (form: FormSession, kind: unknown, row?: Dict) => {
  if (String(kind) === '1') await showInForm(form)
  if (String(kind) === '2') await showForRow(form, row ?? form.values.pressedRow)
  return 'done'
}

/** "sales.amount": a cell by the code of its indicator and its own name. */
const factsAt = (pages: KpiPage[], path: string): KpiFact[] =>
  pages
    .flatMap(indicatorsOf)
    .flatMap((indicator) => factsOf(indicator).filter((fact) => cellName(indicator, fact) === path))

interface Caller {
  form: { config: ScreenConfig; state: Dict }
}

const questions = {
  showKpi: waits(({ form }: Caller, kind: unknown) => showKpi(formOf(form.config), kind)),
  getKpiTemplate: (_: unknown, id: string) => getKpiTemplate(id),
}
addScriptNames(questions, true)
addScriptNames({
  setkpival: ({ form: { config } }: Caller, path: string, value: unknown) => {
    const form = formOf(config)
    const [fact] = factsAt(pagesOf(form.now.kpiConfig), path)
    if (!fact) return
    fact.defaultvalue = value
    delete fact.defaultvaluecombo
    void nameFact(fact)?.then(() => publishData(form))
  },
  setkpicellstyle: ({ form: { config } }: Caller, path: string, style: Dict) => {
    const [fact] = factsAt(pagesOf(formOf(config).now.kpiConfig), path)
    if (fact) fact.style = style
  },
  kpidisable: ({ form: { config, state } }: Caller, path: string) => {
    const { kpiConfig } = formOf(config).now
    const name = String(path ?? '')
      .split('.')
      .at(-1)!
    for (const fact of factsAt(pagesOf(kpiConfig).slice(0, 1), path)) {
      fact.isLocked = true
      if (!isUnsafeKey(name)) state.kpidmdtl = { ...state.kpidmdtl, [`${name}disable`]: 'disable' }
    }
  },
})
