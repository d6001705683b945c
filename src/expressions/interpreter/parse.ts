import { type Expression, type Node, Parser, type Program } from 'acorn'

// Scripts wait wherever they like, also in functions that are not marked async.
const ScriptParser = Parser.extend(
  (Base) =>
    class extends Base {
      get canAwait() {
        return true
      }
    } as typeof Parser,
)

const options = { ecmaVersion: 2022, allowReturnOutsideFunction: true } as const

export const parseScript = (text: string): Program => ScriptParser.parse(text, options)

/** The text must be one expression; anything behind it is an error. */
export const parseExpression = (text: string): Expression => {
  const [first, ...rest] = parseScript(`(${text}\n)`).body
  if (rest.length || first?.type !== 'ExpressionStatement') throw new SyntaxError('One expression is expected')
  return first.expression
}

/** Names the construct in the words of the language: "class", "yield", "with". */
export const unsupported = (node: Node, word = node.type.replace(/(Declaration|Expression|Statement)$/, '')) =>
  new SyntaxError(`"${word.toLowerCase()}" can not be used here`)
