import { useContext } from 'react'
import { followers } from '@/core/followed'
import type { AttachmentRecord, Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { windowContext } from '@/core/ui'
import { isBlank, isRecord, lastName, type RowIdentity, readPath, writePath } from '@/core/values'

/** The device can still be writing it; nothing comes where that fails. */
export type ComingFile = AttachmentRecord | Promise<AttachmentRecord | undefined>

/**
 * Where the fields below it live. Controls know records only through their place: the open form, the row being
 * edited, a row of a list and a list's filter each provide one.
 */
export interface FieldPlace {
  kind: 'form' | 'rowEditor' | 'groupRow' | 'listRow' | 'criteria' | 'footer' | 'kpi'
  /** The live record. It is asked each time: publishing puts a copy in its place. */
  record(): Dict
  /** Path of the field's value in that record. */
  pathOf(field: FieldMeta): string
  config(): ScreenConfig
  expression(): ExpressionState | undefined
  /** In a form: its values as scripts see them, those of the whole record and its files among them. */
  values?(): Dict
  /** In a form: the value at a path of it, as it is for the row that the fields belong to. */
  valueAt?(path: string): unknown
  /** Calls back whenever the record or the expression state may have changed. The function itself must stay the same. */
  subscribe(changed: () => void): () => void
  /**
   * Writes values by path into the live record, at once; then runs what this change calls for, and ends when that has
   * ended. A lookup field's chosen row comes with its value, under the field's path followed by "combo".
   */
  commit(field: FieldMeta, values: Dict): Promise<void>
  /** In a form: the user has written the field without a commit. Scripts that began before that leave it as it is. */
  noteTyped?(field: FieldMeta): void
  /** False for fields of which nobody keeps what is changed: they are there to be read. */
  keeps?(field: FieldMeta): boolean
  /** Whether a press on the row shows more of it. Only lists say that. */
  opens?(): boolean
  /** What the row is called. Others beside it have the same buttons. */
  rowName?(): string
  /** A press on the row, or on what stands for it there. Only rows of lists have this. */
  openRow?(field?: FieldMeta): unknown
  /**
   * A press on a button field, where it means more than the button does of itself; the argument says which part of it
   * ("plus", "minus", "takePhoto" …).
   */
  press?(field: FieldMeta, argument?: unknown): unknown
  /** What was typed is reported also when the record has it already: an answer, a second piece, another try. */
  countsTyping?(field: FieldMeta): boolean
  /** In a form: the row is chosen already. To choose it once more would undo what was typed since. */
  hasChosen?(field: FieldMeta, row: Dict): boolean
  /** The keyboard's "next", or Enter, in a text box: the user is done with this field. False where another text for it follows. */
  next?(field: FieldMeta): boolean
  /** Gives the focus to the text box behind the field; false when there is none. */
  enterNext?(field: FieldMeta): boolean
  /**
   * Lets the user take another file for a field, or none. Without this, files are only there to be opened. Where the field
   * has several, `chosen` is the one that is to go.
   */
  file?(field: FieldMeta, action: FileAction, chosen?: AttachmentRecord): void
  /** Takes a file that a control has made itself, such as a recording, and sends it like one that the user has chosen. */
  take?(field: FieldMeta, file: ComingFile): void
  /** A list's rows from one day to another; both empty: all of them. Only lists that can do it have this. */
  chooseRange?(field: FieldMeta, start: string, end: string): Promise<void>
  /** The days that were chosen so; they count in place of what the field says. */
  chosenRange?(): DayRange | undefined
  /** The rows that the field narrows could not be loaded: who tries again there gets the field's choices, too. */
  hasFailed?(): boolean
  /** The server has given no answer to the scripts of the field's last change, and these have only asked. */
  canAskAgain?(field: FieldMeta): boolean
  /** The row group and row that the record is, or belongs to, where it is one. */
  row?: {
    group: string
    index: number
    identity?: RowIdentity
    /** Where it is a part of that row. */
    within?: string
  }
  /** Names the only field of the place for tests, where its path says nothing. */
  testID?: string
}

export type FileAction = 'pick' | 'takePhoto' | 'choosePhoto' | 'remove'

export interface DayRange {
  start: string
  end: string
}

export const PlaceContext = windowContext<FieldPlace | null>(null)

export const usePlace = (): FieldPlace => {
  const place = useContext(PlaceContext)
  if (!place) throw new Error('A field control needs a field place around it')
  return place
}

export const fieldPath = (field: FieldMeta) => String(field.paramrealpath ?? '').toLowerCase()

/** The field as a member of the record that it stands in, whatever group that belongs to. */
export const fieldName = (field: FieldMeta) => lastName(field.paramrealpath)

/** Names a field for tests and for scrolling to it: its path, with the row's number inside a row group. */
export const fieldTestID = (place: FieldPlace, field: FieldMeta) =>
  place.testID ??
  [place.row?.group, place.row?.index, place.row?.within, place.pathOf(field)]
    .filter((part) => part !== undefined)
    .join('.')

/** The field's value now, or what stands beside it: "combo" for the chosen row, "filename" … */
export const readField = (place: FieldPlace, field: FieldMeta, companion = ''): any => {
  const value = readPath(place.record(), place.pathOf(field) + companion)
  // Some servers send an empty record for nothing.
  return isRecord(value) && isBlank(value) ? '' : value
}

/** Writes the field's value and runs what its change calls for. Controls write through the place and no other way. */
export const commitField = (place: FieldPlace, field: FieldMeta, value: unknown): Promise<void> =>
  place.commit(field, { [place.pathOf(field)]: value })

export const writeValues = (record: Dict, values: Dict) => {
  for (const [path, value] of Object.entries(values)) writePath(record, path, value)
}

export interface RecordPlace extends FieldPlace {
  /** Tells the fields that the record was changed from elsewhere. */
  publish(): void
}

/**
 * A place for a record that no screen publishes: a KPI fact, a dialog. `changed` runs after each
 * change; every member can be replaced.
 */
export const recordPlace = (
  record: Dict,
  { changed, ...members }: Partial<FieldPlace> & { changed?: (field: FieldMeta, values: Dict) => unknown } = {},
): RecordPlace => {
  const { subscribe, tell: publish } = followers()
  const place: RecordPlace = {
    kind: 'form',
    record: () => record,
    pathOf: fieldPath,
    config: () => ({}),
    expression: () => undefined,
    subscribe,
    commit: async (field, values) => {
      writeValues(place.record(), values)
      publish()
      await changed?.(field, values)
      publish()
    },
    publish,
    ...members,
  }
  return place
}
