import type { Token } from './tokens'

interface Edit {
  start: number
  end: number
  text: string
}

/** Replacements in a text. What lies within a replaced stretch goes with it. */
export class Edits {
  private readonly text: string
  private readonly tokens: Token[]
  private readonly edits: Edit[] = []
  private isSorted = true

  constructor(text: string, tokens: Token[]) {
    this.text = text
    this.tokens = tokens
  }

  /** Replaces everything from one token to another. */
  replace(from: number, to: number, text: string) {
    this.add({ start: this.tokens[from].start, end: this.tokens[to].end, text })
  }

  insert(position: number, text: string) {
    this.add({ start: position, end: position, text })
  }

  private add(edit: Edit) {
    this.edits.push(edit)
    this.isSorted = false
  }

  /** The number of the first edit that begins there or behind. */
  private firstFrom(position: number) {
    let [low, high] = [0, this.edits.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if (this.edits[middle].start < position) low = middle + 1
      else high = middle
    }
    return low
  }

  /** A stretch of the text with its replacements. */
  render(from = 0, to = this.text.length) {
    const { edits } = this
    if (!this.isSorted) edits.sort((one, other) => one.start - other.start)
    this.isSorted = true
    let result = ''
    let at = from
    for (let index = this.firstFrom(from); index < edits.length && edits[index].start <= to; index++) {
      const { start, end, text } = edits[index]
      if (start < at || end > to) continue
      result += this.text.slice(at, start) + text
      at = end
    }
    return result + this.text.slice(at, to)
  }
}
