/** Dictionary keys. */
export const monthNames = 'january february march april may june july august september october november december'.split(
  ' ',
)
/** In the order in which dates count them. */
export const dayNames = 'suunday moday tuesday wednesday thursday friday saturday'.split(' ')
/** In the order of a calendar's columns. */
export const weekdayNames = 'mo tu we th fr sa su'.split(' ')
