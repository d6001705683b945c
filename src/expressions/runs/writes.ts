import { formHost } from '@/core/hosts'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isRowKey } from '@/core/values'
import type { Key } from '../interpreter'
import type { ScriptRun } from './scriptRun'

/** A value that a statement has written into its form's record. */
export interface Write {
  /** The row or form that has the value. */
  owner: object
  record: Dict
  name: string
  keys: readonly Key[]
  before: unknown
  /** The record had no such member. */
  isNew: boolean
}

const few = 20

/** What a statement has written, each value once. Most write one; a list's method can write thousands. */
export class Writes {
  readonly all: Write[] = []
  private names?: Map<object, Set<string>>
  private sorted = 0

  has(record: object, name: string): boolean {
    const { all } = this
    if (all.length < few) return all.some((write) => write.record === record && write.name === name)
    this.names ??= new Map()
    const { names } = this
    for (; this.sorted < all.length; this.sorted++) {
      const write = all[this.sorted]
      names.set(write.record, (names.get(write.record) ?? new Set()).add(write.name))
    }
    return !!names.get(record)?.has(name)
  }
}

/**
 * Finds the chosen row of a lookup field, which lies beside its value. Records are replaced while the server is asked, so
 * the answer goes into the one that is there then, unless it holds another value by now.
 */
export const findChosenRow = async (
  { form, ref }: Pick<ScriptRun, 'form' | 'ref'>,
  field: FieldMeta,
  name: string,
  recordNow: () => Dict | undefined,
  rowNumber = 0,
) => {
  const holder = recordNow()
  const found: Dict = { ...holder }
  const asked = found[name]
  await formHost.resolveLookup(field, rowNumber, found, { config: form.config, holder, row: ref })
  const record = recordNow()
  if (!record || record[name] !== asked) return
  record[name] = found[name]
  record[`${name}combo`] = found[`${name}combo`]
}

const paths = new WeakMap<readonly Key[], string>()
/** The path of the field that a script has named, such as `data.rows.2.qty`. Most steps are the same list each time. */
export const pathOfSteps = (steps: readonly Key[]): string => {
  let path = paths.get(steps)
  if (path === undefined) {
    const [, ...keys] = steps.map(String)
    path = keys.filter((key) => !isRowKey(key)).join('.')
    paths.set(steps, path)
  }
  return path
}

/** A script assigns only the id of a lookup field: the row behind it is fetched. */
export const lookUp = async (
  run: Pick<ScriptRun, 'form' | 'ref'>,
  field: FieldMeta,
  { name, before }: Write,
  recordNow: () => Dict | undefined,
) => {
  const record = recordNow()
  // The row of another value must not stay beside this one, whatever the server answers.
  if (record && String(record[name]) !== String(before)) record[`${name}combo`] = ''
  // A script that empties a field does not ask for its default.
  await findChosenRow(run, { ...field, defaultvalue: undefined }, name, recordNow)
  const now = recordNow()
  // Records of indicators keep the name in a member of its own.
  if (now?.[`${name}_desc`] !== undefined && String(now[name]) !== String(before))
    now[`${name}_desc`] = asList<Dict>([now[`${name}combo`]].flat())
      .map((choice) => choice?.name ?? now[name])
      .join(', ')
}

export const revertWrite = ({ record, name, before, isNew }: Write) => {
  if (isNew) delete record[name]
  else record[name] = before
}
