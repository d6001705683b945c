import { formHost } from '@/core/hosts'
import type { Dict, FieldMeta } from '@/core/types'
import { isRowKey } from '@/core/values'
import type { Key } from '../interpreter'
import type { ScriptForm } from './scriptForm'

/** The field as a member of the record that it stands in, whatever group that belongs to. */
const withinRecord = (field: FieldMeta, name: string): FieldMeta => ({ ...field, parampath: name, paramrealpath: name })

/**
 * Finds the chosen row of a lookup field, which lies beside its value. Records are replaced while the server is asked, so
 * the answer goes into the one that is there then, unless it holds another value by now.
 */
export const resolveLookup = async (
  field: FieldMeta,
  name: string,
  recordNow: () => Dict | undefined,
  rowNumber = 0,
) => {
  const found: Dict = { ...recordNow() }
  const asked = found[name]
  await formHost.resolveLookup(withinRecord(field, name), rowNumber, found)
  const record = recordNow()
  if (!record || record[name] !== asked) return
  record[name] = found[name]
  record[`${name}combo`] = found[`${name}combo`]
}

interface Write {
  record: Dict
  name: string
  resolve: () => Promise<void>
}

/** A script assigns only the id of a lookup field; the row behind it is fetched before the next statement. */
export class LookupWrites {
  private writes: Write[] = []

  wrote(form: ScriptForm, keys: readonly Key[], record: Dict, recordNow: () => Dict | undefined) {
    if (!form.hasLookups) return
    const path = keys.map(String).filter((key, at) => at && !isRowKey(key))
    const field = form.lookupField(path.join('.'))
    const name = path[path.length - 1]
    if (!field || this.writes.some((write) => write.record === record && write.name === name)) return
    const before = record[name]
    const resolve = () => {
      const now = recordNow()
      // The row of another value must not stay beside this one, whatever the server answers.
      if (now && String(now[name]) !== String(before)) now[`${name}combo`] = ''
      // A script that empties a field does not ask for its default.
      return resolveLookup({ ...field, defaultvalue: undefined }, name, recordNow)
    }
    this.writes.push({ record, name, resolve })
  }

  settle(): Promise<unknown> | undefined {
    if (!this.writes.length) return undefined
    const writes = this.writes
    this.writes = []
    return writes.reduce<Promise<void>>((before, write) => before.then(write.resolve), Promise.resolve())
  }
}
