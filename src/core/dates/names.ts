/** Dictionary keys. */
export const monthNames = 'january february march april may june july august september october november december'.split(
  ' ',
)
export const weekdayNames = 'su mo tu we th fr sa'.split(' ')
