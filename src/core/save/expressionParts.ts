/**
 * A form's save script holds two: what runs before the save stands first, what runs after it between the two marks.
 * The names are the server's: the script before the save is the part "endAfterSave".
 */
export const getSaveExprission = (text: unknown, part: 'startAfterSave' | 'endAfterSave' | (string & {})): string => {
  if (typeof text !== 'string') return ''
  const start = text.indexOf('startAfterSave')
  if (part !== 'startAfterSave')
    return (part === 'endAfterSave' && start >= 0 ? text.slice(0, start) : text).replace(part, '')
  const end = text.lastIndexOf('endAfterSave')
  return start >= 0 && end > start ? text.slice(start + part.length, end) : ''
}
