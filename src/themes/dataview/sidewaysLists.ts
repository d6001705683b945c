/** Lists that scroll sideways. */
export const sidewaysLists = () => ({})
