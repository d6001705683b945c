import { formHost } from '@/core/hosts'
import type { Dict } from '@/core/types'
import { identityOf, isRecord, isRowKey, isSameRow } from '@/core/values'
import { type Key, put } from '../interpreter'
import { withDraft } from './drafts'
import { findIndex, findRow, isBeingEdited, type RowRef } from './rowRef'
import { noteOwner } from './rowState'
import type { ScriptForm } from './scriptForm'

/**
 * Member of the state for functions of the form's scripts whose names the library has taken, or a field: under its own
 * name stands what scripts have decided about it.
 */
export const functionsApart = '#functions'

/** A script writes a field's name: a record is what it has decided about that, such as `{ tabfunction }`; all else is its own. */
const byKind = (name: string, apart: Dict, state: Dict): Dict =>
  Object.defineProperty({}, name, {
    get: () => apart[name] ?? state[name],
    set: (value) => {
      if (!isRecord(value) || Array.isArray(value)) apart[name] = value
      else {
        if (typeof apart[name] !== 'function') delete apart[name]
        state[name] = value
      }
    },
  })

const isRowNumber = (key: Key) => typeof key === 'number' || isRowKey(key)

/** Servers send an empty text or list for a record or group without members. */
const isMissing = (found: unknown, next: Key) =>
  found == null || found === '' || (Array.isArray(found) && !found.length && !isRowNumber(next))

/** The record under a key. */
const stepInto = (record: any, key: Key, next: Key, makes: boolean) => {
  // Not what every record inherits.
  const found = Object.hasOwn(record, key) ? record[key] : undefined
  if (!makes || !isMissing(found, next)) return found
  put(record, key, {})
  return record[key]
}

/** Finds the records that a script means by its paths. Where it has a row, a field of that row's group is the row's own. */
export class FormPaths {
  readonly form: ScriptForm
  readonly ref?: RowRef
  /** The rows of its place, the outer one first, with the steps that lead to their groups. */
  private readonly refs: { ref: RowRef; steps: string[] }[] = []

  constructor(form: ScriptForm, ref?: RowRef) {
    this.form = form
    this.ref = ref
    for (let each = ref; each; each = each.around) this.refs.unshift({ ref: each, steps: each.group.split('.') })
  }

  get data(): any {
    return this.form.now.data
  }

  protected walkData(keys: readonly Key[], forWriting: boolean): any {
    const last = keys.length - 1
    const { now } = this.form
    if (forWriting && isMissing(now.data, keys[1])) now.data = {}
    let record: any = now.data
    for (let at = 1; at < last && record != null; at++) {
      const ref = this.placeAt(keys, at, 1)
      const group = stepInto(record, keys[at], keys[at + 1], forWriting && !ref)
      if (ref && !this.isOfGroup(ref, group, keys[at + 1])) record = findRow(this.form.config, this.data, ref, group)
      else {
        // What takes the place of a row goes into the group itself.
        record = forWriting && at === last - 1 ? group : this.shownGroup(keys, at, group, forWriting)
      }
    }
    return record ?? (forWriting ? {} : undefined)
  }

  protected apart(): Dict {
    const { state } = this.form
    state[functionsApart] ??= Object.create(null)
    return state[functionsApart]
  }

  protected walk(root: string, keys: readonly Key[], forWriting: boolean): any {
    const isState = root === 'expression'
    if (!isState && keys[0] === 'data' && keys.length > 1) return this.walkData(keys, forWriting)
    const { form } = this
    if (isState && keys.length === 1 && form.field(String(keys[0]))) {
      const apart = this.apart()
      if (forWriting) return byKind(String(keys[0]), apart, form.state)
      if (keys[0] in apart) return apart
    }
    let record: any = isState ? form.state : form.globValue
    for (let at = 0; at < keys.length - 1 && record != null; at++) {
      const next = keys[at + 1]
      const ref = isState ? this.placeAt(keys, at, 0) : undefined
      record = stepInto(record, keys[at], next, forWriting)
      if (!ref || !record || this.isOfGroup(ref, record, next)) continue
      record = stepInto(record, findIndex(form.config, this.data, ref), next, forWriting)
      if (forWriting) noteOwner(record, ref)
    }
    return record ?? (forWriting ? {} : undefined)
  }

  /** A value or method of the group itself, not of its rows: these can have a field called "length", too. */
  private isOfGroup(ref: RowRef, group: any, key: Key) {
    return (key === 'length' || typeof group?.[key] === 'function') && !this.form.field(`${ref.group}.${String(key)}`)
  }

  protected draftWith(record: object) {
    for (const { ref } of this.refs) if (ref.draft?.record === record) return ref.draft
  }

  /** The run's own row, where the path has come to its group and goes on to a field of it. */
  private placeAt(keys: readonly Key[], at: number, first: number): RowRef | undefined {
    const { refs } = this
    for (let index = 0; index < refs.length; index++) {
      const { ref, steps } = refs[index]
      let step = steps.length
      if (first + step !== at + 1) continue
      while (step && steps[step - 1] === keys[first + step - 1]) step--
      if (!step) return isRowNumber(keys[at + 1]) ? undefined : ref
    }
  }

  /** The row in the row editor that is one of the group to which the path has come in the form's record. */
  protected editedOf(path: string): { record: Dict; isOpen: () => boolean } | undefined {
    const { form, refs } = this
    for (let index = 0; index < refs.length; index++) {
      const { part } = refs[index].ref
      if (part && isBeingEdited(part) && part.group === path)
        return { record: part.draft!.record, isOpen: () => isBeingEdited(part) }
    }
    const record: Dict | undefined = form.now.modalData?.[path]
    return record && { record, isOpen: () => form.now.modalData?.[path] === record }
  }

  /** The group as scripts find it. */
  protected shownGroup(keys: readonly Key[], at: number, group: any, forWriting = false): any {
    if (!this.form.now.modalData) return group
    const path = keys.slice(1, at + 1).join('.')
    const edited = this.editedOf(path)
    // The scripts of other fields write into the stored row: there it outlives the draft, which the user can give up.
    if (!edited || (forWriting && !this.isOwnDraft(edited.record))) return group
    const next = keys[at + 1]
    const row = next !== undefined && isRowNumber(next) ? group?.[next] : undefined
    if (isRecord(row) && !isSameRow(identityOf(row), identityOf(edited.record))) return group
    const isOuter = edited.record === this.form.now.modalData[path]
    if (isOuter && !formHost.editedRow(this.form.config, path)) return group
    return withDraft(group, edited.record, edited.isOpen)
  }

  /** The run is about this row in the row editor, or about one within it. */
  protected isOwnDraft(record: object) {
    return this.refs.some(({ ref }) => ref.draft?.record === record || ref.part?.draft?.record === record)
  }
}
