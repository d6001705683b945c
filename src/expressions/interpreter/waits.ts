import type { AnyNode, CallExpression, Expression, ForOfStatement, Identifier, Node, Pattern } from 'acorn'
import { type Compiled, expression, isLive, nameOfValue, storeOf } from './expressions'
import { current, type ValueName } from './run'
import { contains, type Evaluate, finder, isFunction, type Scope } from './scope'
import type { StepList } from './steps'
import { callsInTurn } from './types/lists'

// Expressions are evaluated in one go. One that holds a wait is taken apart: what comes before the wait is evaluated
// and kept, the wait becomes a step of its own, and an expression without waits remains. So `total += await price()` adds
// to what the total is when the price has come: rows that are priced side by side lose nothing.

/** A list method whose callback may wait. `map` with an async callback gives promises, which scripts then gather. */
const hasWaitingCallback = (node: CallExpression) => {
  const { callee, arguments: args } = node
  if (callee.type !== 'MemberExpression' || callee.property.type !== 'Identifier' || callee.computed) return false
  const [callback] = args
  if (!callback || !callsInTurn(callee.property.name)) return false
  if (callback.type !== 'FunctionExpression' && callback.type !== 'ArrowFunctionExpression')
    return callback.type !== 'Literal'
  return !(/map/i.test(callee.property.name) && callback.async) && waits(callback.body)
}

const isWait = (node: Node) =>
  node.type === 'AwaitExpression' ||
  (node as ForOfStatement).await ||
  (node.type === 'CallExpression' && hasWaitingCallback(node as CallExpression))

/** Only what was asked for is kept: the parts of copies are still exchanged while steps are made. */
const known = new WeakMap<Node, boolean>()
export const waits = (node: Node): boolean => {
  if (!known.has(node)) known.set(node, contains(node, isWait))
  return known.get(node)!
}

/** Where a part of an expression stands; `isHolder`: it is looked up for a member, not for its value. */
interface Part {
  owner: any
  key: string | number
  isHolder?: boolean
}

const listed = (owner: readonly unknown[]): Part[] =>
  owner.flatMap((part, key) =>
    part ? ((part as Node).type === 'SpreadElement' ? partsOf(part as AnyNode) : { owner, key }) : [],
  )

const memberParts = (owner: { object: Node; computed: boolean }): Part[] => [
  { owner, key: 'object', isHolder: true },
  ...(owner.computed ? [{ owner, key: 'property' }] : []),
]

/** The parts of a copied node in the order in which they are evaluated. */
const partsOf = (node: AnyNode): Part[] => {
  switch (node.type) {
    case 'CallExpression':
    case 'NewExpression':
      return [
        ...(node.callee.type === 'MemberExpression' ? memberParts(node.callee) : [{ owner: node, key: 'callee' }]),
        ...listed(node.arguments),
      ]
    case 'MemberExpression':
      return memberParts(node)
    case 'AssignmentExpression':
      return [...(node.left.type === 'MemberExpression' ? memberParts(node.left) : []), { owner: node, key: 'right' }]
    case 'BinaryExpression':
      return [
        { owner: node, key: 'left' },
        { owner: node, key: 'right' },
      ]
    case 'ArrayExpression':
      return listed(node.elements)
    case 'TemplateLiteral':
    case 'SequenceExpression':
      return listed(node.expressions)
    case 'ObjectExpression':
      return node.properties.flatMap((part) =>
        part.type === 'SpreadElement' ? partsOf(part) : { owner: part, key: 'value' },
      )
    case 'ChainExpression':
      return [{ owner: node, key: 'expression' }]
    default:
      return [{ owner: node, key: 'argument' }]
  }
}

/** Copies a node as deep as its parts are replaced; functions in it stay the same. */
const copied = <Value>(value: Value, depth = 0): Value => {
  if (typeof value !== 'object' || value === null || depth > 3) return value
  if (Array.isArray(value)) return value.map((item) => copied(item, depth)) as Value
  if (typeof (value as { type?: unknown }).type !== 'string' || isFunction(value as never)) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, copied(part, depth + 1)])) as Value
}

const keep = (node: Node, scope: Scope, steps: StepList): Identifier => {
  const place = scope.temporary()
  steps.store(expression(node, scope), storeOf(place, scope))
  return place
}

const compiled = ({ start, end }: Node, run: Evaluate) =>
  ({ type: 'Compiled', run, start, end }) satisfies Compiled as unknown as Expression

/**
 * Scripts of many rows wait side by side. So `total = total + await price()` adds to what the others have made of the total
 * meanwhile, too; what the script has written there itself since it has read the value does not count, as in any script.
 */
const newest = (node: Expression, value: ValueName, scope: Scope, steps: StepList): Expression => {
  const writes = () => current!.writesOf?.(value)
  const counted = scope.temporary()
  steps.store(writes, storeOf(counted, scope))
  const [before, then, now] = [counted, keep(node, scope, steps), node].map((each) => expression(each, scope))
  return compiled(node, (env) => {
    const count = before(env)
    return (count !== undefined && count === writes() ? now : then)(env)
  })
}

const isCompiled = (node: Node) => node.type === 'Compiled'
const isWrite = (node: Node) => /^(Update|Assignment)Expression$/.test(node.type)

/** Keeps what a part makes of other values; what it makes of the one that is written comes after the wait. */
const keepOthers = (node: Expression, written: ValueName, scope: Scope, steps: StepList): Expression => {
  const isIt = (part: Node) => {
    const value = nameOfValue(part, scope)
    return value?.name === written.name && value.isField === written.isField
  }
  const [hasIt, hasWrite] = [finder(isIt), finder(isWrite)]
  const hasNew = finder((part) => isCompiled(part) || isIt(part))
  const visit = (part: Expression): Expression => {
    if (isCompiled(part)) return part
    // What it writes is there for the wait.
    if (hasWrite(part)) return keep(part, scope, steps)
    // Of "total || 0", too, what it is afterwards counts.
    if (isIt(part) || (/^(Logical|Conditional)/.test(part.type) && hasIt(part)))
      return newest(part, written, scope, steps)
    if (!hasNew(part)) return isLasting(part) ? part : keep(part, scope, steps)
    const rest = copied(part)
    for (const { owner, key } of partsOf(rest)) owner[key] = visit(owner[key])
    return compiled(part, expression(rest, scope))
  }
  return visit(node)
}

const isLasting = (node: Node) => node.type === 'Literal' || node.type === 'ThisExpression' || isFunction(node)

/** Takes a value apart where the pattern waits for what the value lacks: what waits comes after the rest. */
export const takeApart = (pattern: Pattern, value: Expression, scope: Scope, steps: StepList): void => {
  if (!waits(pattern)) {
    steps.store(expression(value, scope), storeOf(pattern, scope, true))
    return
  }
  if (pattern.type === 'AssignmentPattern') {
    const given = keep(value, scope, steps)
    const [read, write] = [expression(given, scope), storeOf(given, scope)]
    steps.choose(
      (env) => read(env) === undefined,
      () => steps.store(expression(withoutWaits(pattern.right, scope, steps), scope), write),
    )
    takeApart(pattern.left, given, scope, steps)
    return
  }
  const late: [part: Pattern, held: Identifier][] = []
  const held = (part: Pattern) => {
    if (!waits(part)) return part
    const place = scope.temporary()
    late.push([part, place])
    return place
  }
  const parts = copied(pattern, 2)
  if (parts.type === 'ArrayPattern') parts.elements = parts.elements.map((part) => part && held(part))
  if (parts.type === 'ObjectPattern')
    parts.properties = parts.properties.map((part) =>
      part.type === 'Property' ? { ...part, value: held(part.value) } : part,
    )
  steps.store(expression(value, scope), storeOf(parts, scope, true))
  for (const [part, place] of late) takeApart(part, place, scope, steps)
}

/**
 * Emits the waits of an expression and what precedes them; gives the expression that remains. `written`: the value that
 * becomes its result.
 */
export const withoutWaits = (node: Expression, scope: Scope, steps: StepList, written?: ValueName): Expression => {
  if (!waits(node)) return node
  if (node.type === 'AwaitExpression') {
    const awaited = withoutWaits(node.argument, scope, steps)
    const place = scope.temporary()
    steps.wait(expression(awaited, scope), storeOf(place, scope))
    return place
  }
  if (node.type === 'LogicalExpression' || node.type === 'ConditionalExpression') {
    const place = scope.temporary()
    const store = storeOf(place, scope)
    const put = (part: Expression) => steps.store(expression(withoutWaits(part, scope, steps, written), scope), store)
    if (node.type === 'LogicalExpression') {
      put(node.left)
      const value = expression(place, scope)
      const goesOn = { '&&': value, '||': (env: any[]) => !value(env), '??': (env: any[]) => value(env) == null }
      steps.choose(goesOn[node.operator], () => put(node.right))
    } else {
      const test = withoutWaits(node.test, scope, steps, written)
      steps.choose(
        expression(test, scope),
        () => put(node.consequent),
        () => put(node.alternate),
      )
    }
    return place
  }
  const rest = copied(node)
  const parts = partsOf(rest)
  const result = node.type === 'AssignmentExpression' ? nameOfValue(node.left, scope) : written
  const lastWait = parts.map(({ owner, key }) => waits(owner[key])).lastIndexOf(true)
  parts.forEach(({ owner, key, isHolder }, index) => {
    if (index > lastWait) return
    const part = withoutWaits(owner[key], scope, steps, result)
    // The records of the form are replaced while a script waits: they are looked up afterwards.
    const isLate = isHolder && isLive(part, scope)
    if (index === lastWait || isLasting(part) || isLate) owner[key] = part
    else owner[key] = result ? keepOthers(part, result, scope, steps) : keep(part, scope, steps)
  })
  if (node.type === 'CallExpression' && hasWaitingCallback(node)) {
    const place = scope.temporary()
    steps.waitForTurns(expression(rest, scope), storeOf(place, scope))
    return place
  }
  return rest
}
