import type { KpiTemplate } from '../definitions.ts'
import { choiceList, type Model } from '../model.ts'
import { kpiId, metaId } from './ids.ts'

/** The answer of "mobKpiTemplateGetDV_004": pages of measures, each with its cells. */
export const kpiMetadata = (model: Model, name: string, { title, pages }: KpiTemplate) => ({
  id: kpiId(name),
  name: title,
  kpitemplate: pages.map((page, at) => ({
    name: page.name,
    typecode: null,
    kpitemplatefact: [],
    varfncexpressionstring: null,
    eventexpressionstring: null,
    kpitemplateindicator: Object.entries(page.indicators).map(([code, indicatorname], place) => ({
      indicatorname,
      indicatorcode: code,
      indicatorid: metaId(`kpi ${name} ${code}`),
      dimensionid: metaId(`kpi page ${name} ${at}`),
      ordernum: String(place + 1),
      columnname: null,
      kpitemplatedtlfact: Object.entries(page.cells).map(([parampath, { label, show, required, choices, value }]) => ({
        id: metaId(`kpi ${name} ${code} ${parampath}`),
        templatedtlid: metaId(`kpi line ${name} ${code}`),
        showtype: show,
        parampath,
        labelname: label ?? null,
        defaultvalue: value ?? null,
        isrequired: required ? '1' : '0',
        lookuptype: choices ? 'combo' : '',
        lookupmetadataid: choices ? model.list(choiceList(choices)).id : null,
        lookupcriteria: null,
        ...(choices && { valuefield: 'id', displayfield: 'name' }),
      })),
    })),
  })),
})
