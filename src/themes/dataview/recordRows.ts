/** Lists whose rows are texts: records, dates, timelines and tables. */
export const recordRows = () => ({})
