type Dict = Record<string, any>

const isRecord = (value: unknown): value is Dict => typeof value === 'object' && value !== null
const isRowKey = (name: string) => /^\d+$/.test(name)
const isEmpty = (value: unknown) =>
  value === '' || value === null || (isRecord(value) && Object.keys(value).length === 0)
const isNumbered = (value: Dict) => '0' in value && Object.keys(value).every(isRowKey)

/** Ways in which servers write the same thing. Each changes one member, or leaves it out by giving nothing. */
const habits: Record<string, (member: any, name: string) => any> = {
  /** Numbers that are numbers. Codes that begin with a zero are none. */
  numbers: (member) =>
    typeof member === 'string' && /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(member) ? Number(member) : member,
  /** Nothing is written where there is nothing. */
  lean: (member, name) => (isEmpty(member) && !isRowKey(name) ? undefined : member),
  /** Lists that are lists. */
  lists: (member) => (isRecord(member) && isNumbered(member) ? Object.values(member) : member),
  /** Members that no app knows, and all of them in another order. */
  more: (member) =>
    isRecord(member) && !Array.isArray(member) && !isNumbered(member)
      ? Object.fromEntries([['unheardof', { id: '1', list: ['x'] }], ...Object.entries(member).reverse()])
      : member,
}

const changed = (value: any, change: (member: any, name: string) => any): any => {
  if (!isRecord(value)) return value
  const members = Object.entries(value).map(([name, member]) => [name, change(changed(member, change), name)])
  if (Array.isArray(value)) return members.map(([, member]) => member)
  return Object.fromEntries(members.filter(([, member]) => member !== undefined))
}

/** An answer as a server with these habits would write it: "numbers lean". */
export const writtenBy = (names: string, answer: Dict): Dict =>
  names.split(' ').reduce((written, name) => (name ? changed(written, habits[name]) : written), answer)

/** What the server has written in its own way comes back with rows: it reads that as it reads texts. */
export const readByAll = (parameters: Dict): Dict =>
  changed(parameters, (member, name) =>
    name === 'unheardof' ? undefined : typeof member === 'number' ? String(member) : member,
  )
