/** Columns by which a calendar, or a choice of days, asks for the records that touch these days. */
export const daysFilter = (start: string, end = start) =>
  ({
    filterstartdate: { of: end, filter: 'silent', condition: `t.${end} >= ?` },
    filterenddate: { of: start, filter: 'silent', condition: `t.${start} <= ?` },
  }) as const
