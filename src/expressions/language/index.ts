export { convert, TextError, type Vocabulary } from './convert'
export { declaredNames } from './functions'
export { styleText } from './styleText'

/** The text without the block comments that begin and end on one line. */
export const removeCommentsExpression = (text: string) => text.replace(/\/\*.*?\*\//g, '')
