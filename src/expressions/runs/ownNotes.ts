import type { Dict } from '@/core/types'

/**
 * What the script of one row has written down under names that the scripts of all rows use. These wait for the server side
 * by side, and each goes on with what it has written itself. What it has read before it wrote, such as a sum, is everybody's.
 */
export class OwnNotes {
  readonly values: Dict = Object.create(null)
  private readonly own = new Map<string, boolean>()

  /** Asked by who reads the name, for which there is nothing yet. */
  has(name: string): boolean {
    if (name in this.values) return true
    if (!this.own.has(name)) this.own.set(name, false)
    return false
  }

  /** Something is written under the name: until it is kept, it is found where all others find it. */
  begin(name: string) {
    if (!this.own.has(name)) this.own.set(name, true)
    delete this.values[name]
  }

  keep(name: string, value: unknown) {
    if (this.own.get(name)) this.values[name] = value
  }
}
