import type {
  AnyNode,
  AssignmentExpression,
  CallExpression,
  Expression,
  Identifier,
  MemberExpression,
  Node,
  Pattern,
  SpreadElement,
} from 'acorn'
import { callFunction, callMember, construct } from './calls'
import { copyInto, member, memberKey, put, remove } from './members'
import { filledTemplate, operators, unary } from './operators'
import { unsupported } from './parse'
import { current, type Key, liveRecords, make, type ValueName } from './run'
import type { Env, Evaluate, Scope, Store } from './scope'
import { bare } from './sizes'
import { spread } from './types/lists'
import { patternMaker } from './types/patterns'
import { admitted } from './world'

/** Makes a function of a script; the file about functions hands it in. */
type FunctionMaker = (node: Node, scope: Scope) => Evaluate
let functionOf: FunctionMaker
export const installFunctions = (maker: FunctionMaker) => {
  functionOf = maker
}

/** A part of an expression that is compiled already. */
export interface Compiled extends Node {
  type: 'Compiled'
  run: Evaluate
}

/** What an optional chain gives after "?." met nothing, up to its end. */
const skipped = Symbol('skipped')

/** A member's object and key. */
interface Spot {
  object: any
  key: Key
}

const keyOf = (node: MemberExpression, scope: Scope): Evaluate => {
  if (node.property.type === 'PrivateIdentifier') throw unsupported(node.property, '#')
  if (node.computed) {
    const key = expression(node.property, scope)
    return (env) => memberKey(key(env))
  }
  const { name } = node.property as { name: string }
  return () => name
}

/** Whether a node is one of the run's records or a path that begins with one. */
export const isLive = (node: Node, scope: Scope): boolean => {
  if (node.type === 'MemberExpression') return isLive((node as MemberExpression).object, scope)
  const { name } = node as { name?: string }
  return node.type === 'Identifier' && liveRecords.includes(name!) && !scope.has(name!)
}

const pathOf = (node: MemberExpression, scope: Scope): { root: string; keys: Evaluate[] } => {
  const { root, keys } =
    node.object.type === 'MemberExpression'
      ? pathOf(node.object, scope)
      : { root: (node.object as { name: string }).name, keys: [] }
  return { root, keys: [...keys, keyOf(node, scope)] }
}

const isFixed = (node: Node): boolean =>
  node.type !== 'MemberExpression' ||
  ((!(node as MemberExpression).computed || (node as MemberExpression).property.type === 'Literal') &&
    isFixed((node as MemberExpression).object))

/** The steps of a path that begins with one of the run's records. Most are the same each time. */
const stepsOf = (node: MemberExpression, scope: Scope) => {
  const { root, keys } = pathOf(node, scope)
  const fixed = isFixed(node) ? keys.map((key) => key([])) : undefined
  const steps = (env: Env) => {
    const names: Key[] = []
    for (let index = 0; index < keys.length; index++) names.push(keys[index](env))
    return names
  }
  return { root, fixed, steps }
}

/** The field or variable that a node means, where all scripts of a form share it. */
export const nameOfValue = (node: Node, scope: Scope): ValueName | undefined => {
  if (node.type === 'Identifier') {
    const { name } = node as Identifier
    return scope.has(name) ? undefined : { name, isField: false }
  }
  if (node.type !== 'MemberExpression' || !isLive(node, scope)) return undefined
  const { root, fixed = [] } = stepsOf(node as MemberExpression, scope)
  const isField = root === 'globValue' && fixed[0] === 'data' && fixed.length === 2
  return isField ? { name: String(fixed[1]), isField } : undefined
}

const spotOf = (node: MemberExpression, scope: Scope, forWriting = false): ((env: Env) => Spot) => {
  if (isLive(node, scope)) {
    const { root, fixed, steps } = stepsOf(node, scope)
    return (env) => {
      const keys = fixed ?? steps(env)
      return { object: admitted(current!.holder(root, keys, forWriting)), key: keys[keys.length - 1] }
    }
  }
  const object = expression(node.object, scope)
  const key = keyOf(node, scope)
  return (env) => ({ object: object(env), key: key(env) })
}

const stops = (node: { optional?: boolean }, value: unknown) => value === skipped || (node.optional && value == null)

const memberOf = (node: MemberExpression, scope: Scope): Evaluate => {
  if (node.object.type === 'Super') throw unsupported(node.object)
  if (isLive(node, scope)) {
    const { root, fixed, steps } = stepsOf(node, scope)
    return (env) => {
      const keys = fixed ?? steps(env)
      const object = admitted(current!.holder(root, keys, false))
      return object === null || object === undefined ? undefined : member(object, keys[keys.length - 1])
    }
  }
  const object = expression(node.object, scope)
  if (!node.computed && node.property.type === 'Identifier') {
    const { name } = node.property
    return (env) => {
      const holder = object(env)
      return stops(node, holder) ? skipped : member(holder, name)
    }
  }
  const key = keyOf(node, scope)
  return (env) => {
    const holder = object(env)
    return stops(node, holder) ? skipped : member(holder, key(env))
  }
}

const listOf = (parts: readonly (Expression | SpreadElement | null)[], scope: Scope): Evaluate => {
  if (parts.some((part) => part?.type === 'SpreadElement')) {
    const lists = parts.map((part) =>
      part?.type === 'SpreadElement' ? expression(part.argument, scope) : listOf([part], scope),
    )
    return (env) => lists.flatMap((list) => spread(list(env)))
  }
  const values = parts.map((part) => part && expression(part, scope))
  const { length } = values
  return (env) => {
    make(length)
    const list = new Array(length)
    for (let index = 0; index < length; index++) {
      const value = values[index]
      if (value) list[index] = value(env)
    }
    return list
  }
}

const callOf = (node: CallExpression, scope: Scope): Evaluate => {
  const { callee } = node
  const args = listOf(node.arguments, scope)
  if (callee.type === 'MemberExpression' && callee.object.type !== 'Super') {
    const isPath = isLive(callee, scope)
    const spot = spotOf(callee, scope)
    return (env) => {
      const { object, key } = spot(env)
      if (!isPath && stops(callee, object)) return skipped
      if ((node.optional || (isPath && callee.optional)) && (object == null || member(object, key) == null))
        return skipped
      if (object == null) throw new TypeError(`${key} is not a function`)
      return callMember(object, key, args(env))
    }
  }
  const name = callee.type === 'Identifier' ? callee.name : 'This'
  const isFree = callee.type === 'Identifier' && !scope.has(name)
  const called = isFree ? () => admitted(current!.read(name, 'call')) : expression(callee as Expression, scope)
  return (env) => {
    const method = called(env)
    if (stops(node, method)) return skipped
    return callFunction(method, undefined, args(env), name)
  }
}

const assignment = (node: AssignmentExpression, scope: Scope): Evaluate => {
  const right = expression(node.right, scope)
  const operator = operators[node.operator.slice(0, -1)]
  if (node.left.type === 'MemberExpression') {
    const spot = spotOf(node.left, scope, true)
    if (!operator) {
      return (env) => {
        const { object, key } = spot(env)
        const value = right(env)
        put(object, key, value)
        return value
      }
    }
    let at: Spot
    const changed = operator(() => member(at.object, at.key), right)
    return (env) => {
      const here = spot(env)
      at = here
      const value = changed(env)
      put(here.object, here.key, value)
      return value
    }
  }
  const store = storeOf(node.left, scope)
  const left = node.left.type === 'Identifier' ? expression(node.left, scope) : undefined
  const value = operator && left ? operator(left, right) : right
  return (env) => {
    const result = value(env)
    store(env, result)
    return result
  }
}

/** Puts a value where a pattern says. `declares`: the names are declared here. */
export const storeOf = (pattern: Pattern, scope: Scope, declares = false): Store => {
  switch (pattern.type) {
    case 'Identifier':
      return scope.writer(pattern.name, declares)
    case 'MemberExpression': {
      const spot = spotOf(pattern, scope, true)
      return (env, value) => {
        const { object, key } = spot(env)
        put(object, key, value)
      }
    }
    case 'AssignmentPattern': {
      const store = storeOf(pattern.left, scope, declares)
      const otherwise = expression(pattern.right, scope)
      return (env, value) => store(env, value === undefined ? otherwise(env) : value)
    }
    case 'ArrayPattern': {
      const stores = pattern.elements.map((part) =>
        part?.type === 'RestElement'
          ? { rest: storeOf(part.argument, scope, declares) }
          : { one: part && storeOf(part, scope, declares) },
      )
      return (env, value) => {
        const list = spread(value)
        stores.forEach(({ one, rest }, index) => {
          if (rest) rest(env, list.slice(index))
          else one?.(env, admitted(list[index]))
        })
      }
    }
    case 'ObjectPattern': {
      const stores = pattern.properties.map((part) =>
        part.type === 'RestElement'
          ? { rest: storeOf(part.argument, scope, declares) }
          : { key: propertyKey(part, scope), one: storeOf(part.value, scope, declares) },
      )
      const hasRest = stores.some(({ rest }) => rest)
      return (env, value) => {
        if (value === null || value === undefined) throw new TypeError(`${value} has no members`)
        const rest: Record<Key, unknown> = hasRest ? copyInto({}, value) : {}
        for (const store of stores) {
          if (store.rest) store.rest(env, rest)
          else {
            const key = store.key!(env)
            store.one!(env, member(value, key))
            delete rest[key]
          }
        }
      }
    }
    default:
      throw unsupported(pattern)
  }
}

const propertyKey = (node: { computed: boolean; key: Node }, scope: Scope): Evaluate => {
  const { name, value } = node.key as { name?: string; value?: unknown }
  if (!node.computed) {
    const fixed = memberKey(name ?? value)
    if (fixed === '__proto__') throw unsupported(node.key, '__proto__')
    return () => fixed
  }
  const key = expression(node.key, scope)
  return (env) => {
    const given = memberKey(key(env))
    if (given === '__proto__') throw new TypeError('"__proto__" can not be used here')
    return given
  }
}

/** A variable that was never declared goes; others stay, and the script hears so. */
const forget = (name: string, scope: Scope): Evaluate => {
  if (scope.has(name)) return () => false
  return () => {
    if (current!.read(name, 'type') !== undefined) current!.write(name, undefined)
    return true
  }
}

type Compilers = {
  [Type in AnyNode['type']]?: (node: Extract<AnyNode, { type: Type }>, scope: Scope) => Evaluate
}

const compilers: Compilers = {
  Literal: (node) => {
    const { regex, value } = node
    // Their arithmetic can take hours.
    if (typeof value === 'bigint') throw unsupported(node, node.raw)
    return regex ? patternMaker(regex.pattern, regex.flags) : () => value
  },
  Identifier: ({ name }, scope) =>
    name === 'undefined' ? () => undefined : (scope.reader(name) ?? (() => admitted(current!.read(name)))),
  ThisExpression: (_, scope) => scope.reader('this') ?? (() => undefined),
  TemplateLiteral: ({ quasis, expressions }, scope) => {
    const texts = quasis.map((part) => part.value.cooked)
    const values = listOf(expressions, scope)
    return (env) => filledTemplate(texts, values(env))
  },
  ChainExpression: (node, scope) => {
    const chain = expression(node.expression, scope)
    return (env) => {
      const value = chain(env)
      return value === skipped ? undefined : value
    }
  },
  SequenceExpression: (node, scope) => {
    const values = listOf(node.expressions, scope)
    return (env) => values(env).at(-1)
  },
  ConditionalExpression: (node, scope) => {
    const [test, yes, no] = [node.test, node.consequent, node.alternate].map((part) => expression(part, scope))
    return (env) => (test(env) ? yes(env) : no(env))
  },
  LogicalExpression: (node, scope) =>
    operators[node.operator]!(expression(node.left, scope), expression(node.right, scope)),
  BinaryExpression: (node, scope) =>
    operators[node.operator]!(expression(node.left, scope), expression(node.right, scope)),
  UnaryExpression: ({ operator, argument }, scope) => {
    if (operator === 'typeof' && argument.type === 'Identifier' && !scope.has(argument.name)) {
      return () => typeof admitted(current!.read(argument.name, 'type'))
    }
    if (operator === 'delete') {
      if (argument.type === 'Identifier') return forget(argument.name, scope)
      if (argument.type !== 'MemberExpression') return () => true
      const spot = spotOf(argument, scope)
      return (env) => {
        const { object, key } = spot(env)
        return remove(object, key)
      }
    }
    const value = expression(argument, scope)
    const apply = unary[operator]
    return (env) => apply(value(env))
  },
  UpdateExpression: ({ operator, prefix, argument }, scope) => {
    const change = operator === '++' ? 1 : -1
    if (argument.type === 'MemberExpression') {
      const spot = spotOf(argument, scope, true)
      return (env) => {
        const { object, key } = spot(env)
        const before = +bare(member(object, key))
        put(object, key, before + change)
        return prefix ? before + change : before
      }
    }
    const value = expression(argument, scope)
    const store = storeOf(argument as Pattern, scope)
    return (env) => {
      const before = +bare(value(env))
      store(env, before + change)
      return prefix ? before + change : before
    }
  },
  MemberExpression: memberOf,
  CallExpression: callOf,
  NewExpression: (node, scope) => {
    const type = expression(node.callee, scope)
    const args = listOf(node.arguments, scope)
    return (env) => construct(type(env), args(env))
  },
  ArrayExpression: (node, scope) => listOf(node.elements, scope),
  ObjectExpression: (node, scope) => {
    const parts = node.properties.map((part) => {
      if (part.type === 'SpreadElement') return { spread: expression(part.argument, scope) }
      if (part.kind !== 'init') throw unsupported(part, part.kind)
      return { key: propertyKey(part, scope), value: expression(part.value, scope) }
    })
    const size = 4 + 2 * parts.length
    return (env) => {
      const made: Record<Key, unknown> = {}
      make(size)
      for (const { spread, key, value } of parts) {
        if (spread) copyInto(made, spread(env))
        else made[key!(env)] = value!(env)
      }
      return made
    }
  },
  AssignmentExpression: assignment,
  FunctionExpression: (node, scope) => functionOf(node, scope),
  ArrowFunctionExpression: (node, scope) => functionOf(node, scope),
}

export const expression = (node: Node, scope: Scope): Evaluate => {
  if (node.type === 'Compiled') return (node as Compiled).run
  const compile = compilers[node.type as keyof Compilers] as ((node: Node, scope: Scope) => Evaluate) | undefined
  if (!compile) throw unsupported(node)
  return compile(node, scope)
}
