/*
 * What counts as a picture, a number or a choice. Where a place means more or fewer, it says so: `[...fileTypes, 'signature']`.
 */

/* By `datatype`. */

export const dateTypes = ['date', 'datetime', 'time']
export const wholeTypes = ['integer', 'long', 'number']
export const numberTypes = [...wholeTypes, 'decimal', 'bigdecimal', 'big_decimal']
/** One file each: lists take it for a picture. */
export const fileTypes = ['file', 'base64']
export const pictureTypes = [...fileTypes, 'image', 'multifile']
/** What the user ticks or switches on. */
export const flagTypes = ['boolean', 'switch', 'toggle', 'checkbox', 'check']

/* By `lookuptype`. */

/** They open a list to choose from. */
export const pickerLookups = ['combo', 'popup', 'combo_with_popup']
/** They show all their choices side by side. */
export const openLookups = ['label', 'button', 'icon']

/* By `showtype`, as indicators and KPI templates have it. */

export const choiceTypes = ['combo', 'popup', 'radio']
