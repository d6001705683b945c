// biome-ignore lint/suspicious/noRedundantUseStrict: the app's modules are built without it, and "this" would be the window
'use strict'
import type { ArrowFunctionExpression, BlockStatement, FunctionExpression, Node, Program } from 'acorn'
import { expression, installFunctions, storeOf } from './expressions'
import { asPromise, runSteps } from './machine'
import { unsupported } from './parse'
import { current, inRun, liveRecords, make, tick } from './run'
import { contains, declareBlock, type Env, type Evaluate, namesOf, patternNames, Scope, varsIn } from './scope'
import { markScriptFunction } from './scriptFunctions'
import { writeList } from './statements'
import { StepList } from './steps'
import { waits } from './waits'
import { admitted, admittedAll } from './world'

type ScriptFunction = FunctionExpression | ArrowFunctionExpression

/** `var a = '1', b` and the like: what scripts declare in a function and read in the next handler. */
const isSimple = (text: string) => !/[^\w\s$,;='\u0080-\uffff]/.test(text)

/** The result of a script that ended without a return at its top. */
export const reachedEnd = Symbol('reached end')

const stepsOf = (body: BlockStatement | Program, scope: Scope, settles: boolean, result?: unknown) => {
  declareBlock(body.body, scope)
  const steps = new StepList()
  writeList(body.body as BlockStatement['body'], { scope, steps, settles })
  return steps.finished(result)
}

const bodyOf = (body: BlockStatement, scope: Scope, settles: boolean): Evaluate => {
  for (const declaration of varsIn(body)) {
    const isShared = isSimple(scope.text.slice(declaration.start, declaration.end))
    for (const name of namesOf(declaration)) scope.declare(name, isShared ? { isShared } : {})
  }
  const steps = stepsOf(body, scope, settles)
  return (env) => runSteps(steps, env)
}

type Workings = (itself: unknown, object: unknown, args: unknown[], around: Env) => unknown

const workingsOf = (node: ScriptFunction, text: string, outside: Scope): Workings => {
  const scope = Scope.ofFunction(outside.text, outside)
  const isArrow = node.type === 'ArrowFunctionExpression'
  const ownName = !isArrow && node.id ? scope.declare(node.id.name) : 0
  const self = isArrow ? 0 : scope.declare('this')
  const all = !isArrow && /\barguments\b/.test(text) ? scope.declare('arguments') : 0
  for (const name of node.params.flatMap(patternNames)) scope.declare(name)
  const params = node.params.map((param) =>
    param.type === 'RestElement'
      ? { rest: storeOf(param.argument, scope, true) }
      : { one: storeOf(param, scope, true) },
  )
  const { body } = node
  const isBlock = body.type === 'BlockStatement'
  const asBlock = { type: 'BlockStatement', body: [{ type: 'ReturnStatement', argument: body }] } as BlockStatement
  const run =
    isBlock || waits(body)
      ? bodyOf(isBlock ? body : asBlock, scope, node.async || waits(body))
      : expression(body, scope)

  return (itself, object, args, around) => {
    const env: Env = [around]
    if (ownName) env[ownName] = itself
    // Where the app's modules are not strict, a call without an object would hand in the global one.
    if (self) env[self] = object === globalThis ? undefined : object
    if (all) env[all] = args
    for (let index = 0; index < params.length; index++) {
      const { one, rest } = params[index]
      if (one) one(env, args[index])
      else rest!(env, args.slice(index))
    }
    return run(env)
  }
}

const functionOf = (node: ScriptFunction, outside: Scope): Evaluate => {
  if (node.generator) throw unsupported(node, 'function*')
  const text = outside.text.slice(node.start, node.end)
  const { around } = outside
  const isAsync = !!node.async
  const kind = { isAsync, isArrow: node.type === 'ArrowFunctionExpression', text }
  // Of the hundreds of handlers that a form may have, few are ever called.
  let workings: Workings | undefined
  return (outer) => {
    const owner = current!
    const kept = around(outer)
    const made = function (this: unknown, ...args: unknown[]): unknown {
      // The app calls back later: a dialog's answer, a timer.
      if (!current) return inRun(owner.forLater(), () => Reflect.apply(made, this, args))
      tick()
      admittedAll(args)
      const object = admitted(this)
      workings ??= workingsOf(node, text, outside)
      return isAsync ? asPromise(() => workings!(made, object, args, kept)) : workings(made, object, args, kept)
    }
    make(12)
    markScriptFunction(made, kind)
    return made
  }
}

installFunctions((node: Node, scope: Scope) => functionOf(node as ScriptFunction, scope))

/** The body of a script as a function without arguments. */
export const scriptOf = (program: Program, text: string): (() => unknown) => {
  const scope = Scope.ofFunction(text)
  const names = varsIn(program).flatMap(namesOf)
  for (const name of names.filter((given) => liveRecords.includes(given))) scope.declare(name)
  const steps = stepsOf(program, scope, true, reachedEnd)
  return () => {
    current!.declare(names)
    return runSteps(steps, [undefined])
  }
}

export const expressionOf = (node: Node, text: string): (() => unknown) => {
  if (contains(node, waits)) throw unsupported(node, 'await')
  const run = expression(node, Scope.ofFunction(text))
  return () => run([undefined])
}
