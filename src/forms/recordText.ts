import { answersOf, isUntouched, type KpiTemplateConfig } from './kpi/template'

/** A record as text, to tell later whether it was changed. A template that was only looked at changes nothing. */
export const recordText = (record: unknown): string =>
  JSON.stringify(record ?? '', (name, value) => {
    if (name === 'kpiConfig' && value) return isUntouched(value) ? undefined : answersOf(value)
    const isKept =
      name !== 'kpidmdtl' ||
      Object.entries(value ?? {}).some(([key, own]) => key !== 'kpiConfig' || !isUntouched(own as KpiTemplateConfig))
    return isKept ? value : undefined
  })
