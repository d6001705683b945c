export { convert, TextError } from './convert'
export { declaredNames } from './functions'
export { leadingFields, refilledFields } from './refilled'
export { styleText } from './styleText'

const entities = { '&quot;': '"', '&amp;': '&', '&lt;': '<', '&gt;': '>' }
/** Servers send scripts with some signs as HTML entities. */
export const withoutEntities = (source: string) =>
  Object.entries(entities).reduce((text, [entity, sign]) => text.split(entity).join(sign), source)
