import type { Token } from './tokens'

/** Replacements in a text. What lies within a replaced stretch goes with it. */
export class Edits {
  private readonly text: string
  private readonly tokens: Token[]
  private readonly edits: { start: number; end: number; text: string }[] = []

  constructor(text: string, tokens: Token[]) {
    this.text = text
    this.tokens = tokens
  }

  /** Replaces everything from one token to another. */
  replace(from: number, to: number, text: string) {
    this.edits.push({ start: this.tokens[from].start, end: this.tokens[to].end, text })
  }

  insert(position: number, text: string) {
    this.edits.push({ start: position, end: position, text })
  }

  /** A stretch of the text with its replacements. */
  render(from = 0, to = this.text.length) {
    let result = ''
    let at = from
    for (const { start, end, text } of [...this.edits].sort((one, other) => one.start - other.start)) {
      if (start < at || end > to) continue
      result += this.text.slice(at, start) + text
      at = end
    }
    return result + this.text.slice(at, to)
  }
}
