import { endsExpression, pathsAt } from './brackets'
import { Edits } from './edits'
import { declarationsIn } from './functions'
import { styleText } from './styleText'
import { isUnclosed, readTokens } from './tokens'

/** What a conversion has to know besides the text. */
interface Vocabulary {
  /** Where a bracketed path is found, such as "globValue.data.". */
  prefix: string
  /** Functions that other texts of the form declare. */
  declared?: readonly string[]
  /** Functions whose result has to be waited for. */
  waiting?: readonly string[]
  /** Functions that take a column of a row group, not a value: `sum([rows.qty])`. */
  ofColumns?: readonly string[]
  /** Functions that have to know whose value they get: `isEmpty([qty])`. */
  ofFields?: readonly string[]
}

/** The text breaks a rule of the expression language; what is no script at all fails when it is parsed. */
export class TextError extends Error {}

/** Ending and value of the state entry that a statement such as `[path].hide()` writes. */
const states: Record<string, [ending: string, value: string]> = {
  show: ['hideShow', '"show"'],
  hide: ['hideShow', '"hide"'],
  disable: ['disable', '"disable"'],
  enable: ['disable', '"enable"'],
  required: ['isrequired', "'1'"],
  nonrequired: ['isrequired', "'0'"],
}

/** Ending of the state entry that holds the handler `[path].change() { … }`. */
const events: Record<string, string> = {
  click: 'function',
  change: 'function',
  dblclick: 'function',
  keyup: 'function',
  delete: 'function',
  remove: 'removefunction',
}

/** Handlers that belong to no field. */
const ownEvents: Record<string, string> = {
  'saveadd.click': 'saveButtonExpression = ',
  'subkpi.save': 'expression.subkpifunction=',
}

/** Calls that texts put behind a value: `[path].val()` is the value, `expression.path.run()` runs its handler. */
const endings: Record<string, string> = { val: '', run: 'function()' }

const handler = 'async function()'

const byLowerCase = (names: readonly string[] = []) => new Map(names.map((name) => [name.toLowerCase(), name]))

/** Turns an expression text into a script. Texts in quotes, patterns and comments stay as they are. */
export const convert = (
  text: string,
  { prefix, declared, waiting, ofColumns = [], ofFields = [] }: Vocabulary,
): string => {
  const tokens = readTokens(text)
  // The parser tells best what is wrong with it.
  if (tokens.some(isUnclosed)) return text
  const declarations = declarationsIn(tokens)
  const functions = byLowerCase([...(declared ?? []), ...declarations.map(({ name }) => name)])
  const inner = new Set(declarations.filter(({ isInner }) => isInner).map(({ name }) => name))
  const library = byLowerCase(waiting)
  const edits = new Edits(text, tokens)

  const is = (at: number, ...wanted: string[]) => wanted.every((word, index) => tokens[at + index]?.text === word)
  /** The name of a call without arguments that follows: ".show()". */
  const methodAt = (at: number) => (is(at, '.') && is(at + 2, '(', ')') ? tokens[at + 1].text.toLowerCase() : undefined)
  /** Texts often leave out the semicolon behind a handler. */
  const endHandler = (brace: number) => {
    const { partner } = tokens[brace]
    if (partner !== undefined && !/^[;,)]$/.test(tokens[partner + 1]?.text)) edits.insert(tokens[partner].end, ';')
  }

  let statement = 0
  /** Texts also leave it out between two statements of a line. */
  const endStatement = (last: number) => {
    statement = last + 1
    const next = tokens[statement]
    const isBehind = next && !text.slice(tokens[last].end, next.start).includes('\n')
    if (isBehind && (next.text === '[' || /^(name|keyword)$/.test(next.kind))) edits.insert(tokens[last].end, ';')
  }

  /** Converts what stands at bracketed paths; gives the number of the last token that it has dealt with. */
  const convertPaths = (at: number, paths: string[]): number => {
    const close = tokens[at].partner!
    const next = close + 1
    const method = methodAt(next) ?? ''
    const assign = (start: string, ending: string) => paths.map((path) => `${start}${path}${ending}=`).join('')
    if (Object.hasOwn(states, method)) {
      const [ending, value] = states[method]
      edits.replace(at, next + 3, assign('expression.', ending) + value)
      endStatement(next + 3)
    } else if (is(next + 4, '{') && (Object.hasOwn(events, method) || method === 'kpichange')) {
      const isKpi = method === 'kpichange'
      edits.replace(at, next + 3, assign(isKpi ? prefix : 'expression.', events[method] ?? 'function') + handler)
      endHandler(next + 4)
    } else if (method === 'run') {
      edits.replace(at, next + 3, paths.map((path) => `await expression.${path}function()`).join(','))
    } else if (is(next, '.') && is(next + 2, '(') && /^(control|label)$/i.test(tokens[next + 1].text)) {
      const [open, end] = [next + 2, tokens[next + 2].partner!]
      const css = tokens[open + 1]
      const isPlain = end === open + 2 && css.kind === 'text'
      edits.replace(at, open, `${assign('expression.', 'style')}{css:${isPlain ? '' : 'cssConvertor('}`)
      if (isPlain) edits.replace(open + 1, open + 1, JSON.stringify(styleText(css.text.slice(1, -1))))
      edits.replace(end, end, isPlain ? '}' : ')}')
      endStatement(end)
      return isPlain ? end : open
    } else if (is(next, '.', 'trigger', '(') && /^.change.$/.test(tokens[next + 3].text) && is(next + 4, ')')) {
      edits.replace(at, next + 4, paths.map((path) => `changeTrigger('${path}')`).join(','))
      endStatement(next + 4)
      return next + 4
    } else {
      if (paths.length === 1) edits.replace(at, close, prefix + paths[0])
      return paths.length === 1 ? close : at
    }
    return next + 3
  }

  const convertCall = (at: number) => {
    const word = tokens[at].text.toLowerCase()
    const name = functions.get(word)
    const called = name ? (inner.has(name) ? name : `expression.${name}`) : library.get(word)
    if (!called) return
    const close = tokens[at + 1].partner
    const isAwaited = is(at - 1, 'await')
    const next = close === undefined || isAwaited ? undefined : tokens[close + 1]?.text
    const goesOn = /^(\.|\?\.|\[)$/.test(next ?? '') && !is(close! + 2, 'then')
    // Without a semicolon before it, a parenthesis would call what stands in the line above.
    const isNewLine =
      at > 0 && endsExpression(tokens, at - 1) && text.slice(tokens[at - 1].end, tokens[at].start).includes('\n')
    edits.replace(at, at, `${goesOn ? `${isNewLine ? ';' : ''}(` : ''}${isAwaited ? '' : 'await '}${called}`)
    if (goesOn) edits.insert(tokens[close!].end, ')')
  }

  const convertName = (at: number): number => {
    const word = tokens[at].text.toLowerCase()
    const method = methodAt(at + 1)
    const start = ownEvents[`${word}.${method}`]
    if (start && is(at + 5, '{')) {
      edits.replace(at, at + 4, start + handler)
      endHandler(at + 5)
      return at + 4
    }
    if (word === 'null') edits.replace(at, at, word)
    if (word === 'date' && is(at - 1, 'new')) edits.replace(at, at, 'Date')
    if (!is(at + 1, '(') || /^(function|new)$/.test(tokens[at - 1]?.text)) return at
    const bracket = is(at + 2, '[') ? at + 2 : 0
    const close = tokens[bracket].partner ?? 0
    const paths = ofColumns.includes(word) && bracket && is(close + 1, ')') ? pathsAt(tokens, bracket) : undefined
    if (paths) {
      edits.replace(bracket, close, `"${paths[0]}",globValue`)
      return close
    }
    if (bracket && ofFields.includes(word) && !functions.has(word)) {
      const end = methodAt(close + 1) === 'val' ? close + 5 : close + 1
      const [path, ...more] = (is(end, ')') && pathsAt(tokens, bracket)) || []
      if (path && !more.length) edits.insert(tokens[end].start, `,"${path}"`)
    }
    if (/^(close|hideprocessdialog)$/.test(word) && tokens[at + 1].partner) endStatement(tokens[at + 1].partner!)
    convertCall(at)
    return at
  }

  for (let at = 0; at < tokens.length; at++) {
    const { kind, text: word, raw } = tokens[at]
    if (kind === 'text') {
      if (word.includes('\t')) edits.replace(at, at, word.split('\t').join(''))
    } else if (raw !== undefined) {
      const [title, message] = raw.split(',')
      if (message === undefined) throw new TextError(`message(${raw}): a title and a text are expected`)
      edits.replace(at, at, `message(${JSON.stringify(title)},${JSON.stringify(message)})`)
    } else if (word === '[') {
      const paths = pathsAt(tokens, at, at === statement)
      if (paths) at = convertPaths(at, paths)
    } else if (is(at, '(', 'this', ')')) {
      edits.replace(at + 1, at + 1, 'globValue')
    } else if (Object.hasOwn(endings, methodAt(at) ?? '')) {
      edits.replace(at, at + 3, endings[methodAt(at)!])
      at += 3
    } else if (kind === 'name' && !/^\??\.$/.test(tokens[at - 1]?.text)) {
      at = convertName(at)
    }
  }

  for (const { returns, body } of declarations)
    if (!returns) edits.insert(tokens[tokens[body].partner!].start, ";return '';")
  const front = declarations
    .sort((one, other) => Number(other.isInner) - Number(one.isInner))
    .map(({ name, isAsync, params, body }) => {
      const text = edits.render(tokens[params].start, tokens[tokens[body].partner!].end)
      return `expression.${name}=${isAsync ? 'async ' : ''}function${text};`
    })
  for (const { first, body, isInner } of declarations) if (!isInner) edits.replace(first, tokens[body].partner!, '')
  return front.join('\n') + edits.render()
}
