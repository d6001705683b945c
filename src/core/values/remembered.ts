const kept = 1000

/** Makes something of a text once: forms and lists run the same few hundred texts all day. */
export const remembered = <Args extends unknown[], Made>(
  make: (text: string, ...args: Args) => Made,
  keyOf?: (text: string, ...args: Args) => string,
) => {
  const made = new Map<string, Made>()
  return (text: string, ...args: Args): Made => {
    const key = keyOf ? keyOf(text, ...args) : text
    const known = made.get(key)
    if (known) return known
    if (made.size >= kept) made.clear()
    const fresh = make(text, ...args)
    made.set(key, fresh)
    return fresh
  }
}
