// Ids made of time stamps or counters have more digits than a number keeps: ‥261 and ‥262 would both become ‥260.

/** From so many digits on, a whole number may be another one when it is read. */
const tooMany = 16

const isDigit = (text: string, at: number) => {
  const code = text.charCodeAt(at)
  return code > 47 && code < 58
}

/** Where the text in quotes ends that begins there. */
const endOfText = (json: string, from: number) => {
  for (let end = json.indexOf('"', from + 1); end >= 0; end = json.indexOf('"', end + 1)) {
    let slashes = 0
    while (json[end - slashes - 1] === '\\') slashes++
    if (slashes % 2 === 0) return end + 1
  }
  return json.length
}

/** JSON in which long whole numbers stand as texts, or those of them that are meant. */
export const longNumbersAsTexts = (json: string, isMeant = (_digits: string) => true): string => {
  let result = ''
  let taken = 0
  // Behind the latest that is known to stand within no text, and the next quotation mark from there.
  let outside = 0
  let quote = -1
  const isWithinText = (from: number) => {
    // A name ends there: before a text's own first mark stands no letter.
    if (/\w": ?$/.test(json.slice(Math.max(0, from - 4), from))) return false
    if (quote < outside) quote = json.indexOf('"', outside)
    while (quote >= 0 && quote < from) {
      outside = endOfText(json, quote)
      quote = json.indexOf('"', outside)
    }
    if (quote < 0) quote = json.length
    return outside > from
  }
  // One look at every sixteenth letter finds each of them: answers have megabytes.
  for (let at = tooMany - 1; at < json.length; at += tooMany) {
    const code = json.charCodeAt(at)
    if (code < 48 || code > 57) continue
    let from = at
    let to = at + 1
    while (isDigit(json, from - 1)) from--
    while (isDigit(json, to)) to++
    if (to - from < tooMany) continue
    at = to
    if (json[from - 1] === '-') from--
    const digits = json.slice(from, to)
    if (!/[\s:,[]/.test(json[from - 1] ?? ' ') || !/[\s,\]}]/.test(json[to] ?? ' ') || /^-?0/.test(digits)) continue
    if (isWithinText(from)) at = outside - 1
    else {
      outside = to
      if (!isMeant(digits)) continue
      result += `${json.slice(taken, from)}"${digits}"`
      taken = to
    }
  }
  return taken ? result + json.slice(taken) : json
}

/** Reads what a server has written. */
export const readAnswer = (json: string): any => JSON.parse(longNumbersAsTexts(json))

const isLost = (digits: string) => String(Number(digits)) !== digits
/** Reads what the app or a script may have written: a number that was one comes back as one. */
export const readJson = (json: string, reviver?: (this: any, key: string, value: any) => any): any =>
  JSON.parse(longNumbersAsTexts(json, isLost), reviver)
