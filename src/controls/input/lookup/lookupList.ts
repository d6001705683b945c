import { followed } from '@/core/followed'
import type { Dict } from '@/core/types'
import { isEmpty } from '@/core/values'
import { pageSize, type SearchMode } from './rows'

export interface LookupState {
  rows: Dict[]
  /** An answer is awaited, or will be in a moment. */
  loading: boolean
  /** Why the last question was not answered, as the user should read it. */
  failure?: string
  text: string
  mode: SearchMode
}

interface Search {
  text: string
  mode: SearchMode
}

interface RowSource {
  ask(search?: Search): Promise<Dict[]>
  /** What the list is narrowed to; when it changes, the rows of an earlier opening are no longer the right ones. */
  topic(): string
  /** The member of a row that a mode searches, in lower case. */
  member(mode: SearchMode): string
  /** Rows that came with the field: nobody is asked for others. */
  rows?: Dict[]
}

const pause = 250

/**
 * The rows of a lookup. They are searched here first; the server is asked when nothing is found, or when there are more
 * rows than one answer holds. Only the answer to the last question counts.
 */
export const lookupList = (source: RowSource) => {
  const state = followed<LookupState>({ rows: source.rows ?? [], loading: false, text: '', mode: 'name' })
  const { now, change: set } = state
  let all = now().rows
  let topic = ''
  let complete = !!source.rows
  let question = 0
  let repeat: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  const ask = async (use: (rows: Dict[]) => void, search?: Search) => {
    clearTimeout(timer)
    const mine = ++question
    repeat = () => void ask(use, search)
    set({ loading: true, failure: undefined })
    try {
      const rows = await source.ask(search)
      if (mine !== question) return
      set({ loading: false })
      use(rows)
    } catch (error) {
      if (mine === question) set({ loading: false, failure: (error as Error).message })
    }
  }

  /** A phone's keyboard adds a blank to each word that it completes. */
  const sought = () => now().text.trim()

  const found = () => {
    const member = source.member(now().mode)
    const text = sought().toLowerCase()
    return text ? all.filter((row) => !isEmpty(row[member]) && String(row[member]).toLowerCase().includes(text)) : all
  }

  const look = () => {
    clearTimeout(timer)
    const rows = found()
    const search = { text: sought(), mode: now().mode }
    const isFound = rows.length > 0 && all.length < pageSize
    if (!search.text || source.rows || !complete || isFound) return set({ rows })
    set({ rows, loading: true })
    timer = setTimeout(() => ask((answer) => set({ rows: answer }), search), pause)
  }

  const load = () => {
    complete = false
    void ask((rows) => {
      all = rows
      complete = true
      look()
    })
  }

  return {
    state: now,
    use: state.use,
    /** Shows the rows of the last opening at once, and fetches them anew. */
    open: () => {
      if (topic !== source.topic()) all = source.rows ?? []
      topic = source.topic()
      set({ text: '', rows: all })
      if (!source.rows) load()
    },
    search: (text: string, mode = now().mode) => {
      // While the list itself is on its way, its rows will be searched when they are here.
      if (complete) {
        question++
        set({ loading: false, failure: undefined })
      }
      set({ text, mode })
      look()
    },
    retry: () => repeat?.(),
  }
}

export type LookupList = ReturnType<typeof lookupList>
