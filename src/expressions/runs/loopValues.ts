import type { Dict } from '@/core/types'
import { isRecord } from '@/core/values'

/**
 * What the script of one row sees over the names that the scripts of all rows use. These wait for the server side by side, and
 * each goes on with what it has written itself. What it has read before it wrote, such as a sum, belongs to all of them.
 */
export class LoopValues {
  private readonly values: Dict = Object.create(null)
  /** By name, what came first: the script has written it, or only read. */
  private readonly isOwn = new Map<string, boolean>()
  private readonly writes = new Map<string, number>()
  /** Those of the row whose script goes through these rows. */
  private readonly around?: LoopValues

  constructor(around?: LoopValues) {
    this.around = around
  }

  /** Where the script that reads the name finds it; nothing when that is where all others find it. */
  holder(name: string): Dict | undefined {
    if (name in this.values) return this.values
    if (!this.isOwn.has(name)) this.isOwn.set(name, false)
    return this.around?.holder(name)
  }

  /** How often the script has written there. */
  writesOf(name: string): number {
    return this.writes.get(name) ?? 0
  }
  private count(name: string) {
    this.writes.set(name, this.writesOf(name) + 1)
    this.around?.count(name)
  }

  write(name: string, value: unknown) {
    this.count(name)
    if (!this.isOwn.has(name)) this.isOwn.set(name, true)
    if (this.isOwn.get(name)) this.values[name] = value
    else this.around?.write(name, value)
  }

  /** The name means what it means for all others. */
  drop(name: string) {
    this.count(name)
    delete this.values[name]
    this.around?.drop(name)
  }

  /** Stands for a record that all write into: what is written there under the name is noted here, too. */
  noting(record: Dict, name: string): Dict {
    return Object.defineProperty({}, name, {
      get: () => (this.holder(name) ?? record)[name],
      set: (value) => {
        record[name] = value
        // Groups are changed in their place.
        if (isRecord(value)) this.drop(name)
        else this.write(name, value)
      },
    })
  }
}
