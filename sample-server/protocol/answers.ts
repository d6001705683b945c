/** A refusal that the user reads: an answer with `status` "error". */
export class Refusal extends Error {
  readonly code: string | undefined
  constructor(text: string, code?: string) {
    super(text)
    this.code = code
  }
}

/** Lists travel as records keyed "0", "1", … */
export const numbered = <Item>(items: Item[]): Record<string, Item> => Object.fromEntries(items.entries())
