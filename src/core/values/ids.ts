/** Unix time in whole seconds. */
export const gettimestamp = () => Math.round(Date.now() / 1000)

export const getrand = () => Math.floor(Math.random() * 2 ** 31)

export const getstr_shuffle = (text: string): string => {
  const characters = [...text]
  for (let index = characters.length - 1; index > 0; index--) {
    const other = Math.floor(Math.random() * (index + 1))
    ;[characters[index], characters[other]] = [characters[other], characters[index]]
  }
  return characters.join('')
}

/** An id for records that have none from the server yet. */
export const getUID = (): string => {
  const seconds = gettimestamp()
  return (
    seconds +
    getstr_shuffle(
      BigInt(seconds * getrand())
        .toString()
        .slice(0, 6),
    )
  )
}

/** The ids of several choices, as a record holds them: some servers write "CN, RU". */
export const idsIn = (text: unknown): string[] =>
  String(text ?? '')
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean)

/** Whether the chosen row, or rows, beside a value are its own: scripts write into rows and leave those of the value before. */
export const isChoiceOf = (chosen: unknown, value: unknown): boolean => {
  const ids = [chosen].flat().map((row) => String((row as { id?: unknown } | undefined)?.id))
  const wanted = idsIn(value)
  return ids.includes(String(value)) || (!!wanted.length && wanted.every((id) => ids.includes(id)))
}
