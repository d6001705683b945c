import type { ControlName } from './fieldKinds'

const tables = new Map<ControlName, Map<string, unknown>>()

/** The looks of one control, by the render type that asks for them. */
export interface Variants<Look> {
  of(name: unknown): Look | undefined
  /** Rooms above, and looks that are loaded later, add theirs. One can be given only once. */
  add(more: Record<string, Look>): void
}

export const variantsOf = <Look>(control: ControlName, own: Record<string, Look>): Variants<Look> => {
  if (tables.has(control)) throw new Error(`The variants of ${control} are registered twice`)
  const table = new Map(Object.entries(own))
  tables.set(control, table)
  return {
    of: (name) => table.get(String(name ?? '')),
    add: (more) => {
      for (const [name, look] of Object.entries(more)) {
        if (table.has(name)) throw new Error(`${control} has two looks named ${name}`)
        table.set(name, look)
      }
    },
  }
}

/** For the checks: what no control draws would look like a plain text. */
export const isDrawn = (variant: string) => [...tables.values()].some((table) => table.has(variant))
