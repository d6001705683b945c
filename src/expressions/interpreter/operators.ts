/*
 * Builds evaluators for expressions with two operands, and holds the functions for unary operators
 * and templates. An entry of `operators` takes two evaluators and gives a third, which runs them
 * on the environment it is called with, left before right. Arithmetic and ordering pass both
 * values through `bare` before JavaScript's own operator sees them, while `+` and the equality
 * tests choose their way by the types they meet.
 */
import { memberKey } from './members'
import type { Evaluate } from './scope'
import { bare, joinTexts, same, textOf } from './sizes'

/** A text that is added to is not looked into. */
const piece = (value: unknown) => (typeof value === 'string' ? value : bare(value))

const add = (left: any, right: any) => {
  // Both sides are converted once, before the test, so that the test and the joining see the same
  // values.
  const [one, other] = [piece(left), piece(right)]
  // biome-ignore lint/style/useTemplate: it would ask records for another text
  if (typeof one === 'string' || typeof other === 'string') return joinTexts(one + '', other + '')
  const sum = one + other
  // Two pieces that are no texts can still add up to one, when an object among them turns into a
  // text; that sum goes through `joinTexts` too.
  return typeof sum === 'string' ? joinTexts(sum, '') : sum
}

type Operator = (left: Evaluate, right: Evaluate) => Evaluate
/** What two values make of each other; the right one is only asked for where it counts. */
export const operators: Record<string, Operator | undefined> = {
  '+': (left, right) => (env) => {
    const one = left(env)
    const other = right(env)
    // Two numbers skip the conversions in `add`: 1 and 2 give 3 right here.
    return typeof one === 'number' && typeof other === 'number' ? one + other : add(one, other)
  },
  '-': (left, right) => (env) => bare(left(env)) - bare(right(env)),
  '*': (left, right) => (env) => bare(left(env)) * bare(right(env)),
  '/': (left, right) => (env) => bare(left(env)) / bare(right(env)),
  '%': (left, right) => (env) => bare(left(env)) % bare(right(env)),
  '**': (left, right) => (env) => bare(left(env)) ** bare(right(env)),
  '==': (left, right) => (env) => equal(left(env), right(env)),
  '!=': (left, right) => (env) => !equal(left(env), right(env)),
  '===': (left, right) => (env) => same(left(env), right(env)),
  '!==': (left, right) => (env) => !same(left(env), right(env)),
  '<': (left, right) => (env) => bare(left(env)) < bare(right(env)),
  '>': (left, right) => (env) => bare(left(env)) > bare(right(env)),
  '<=': (left, right) => (env) => bare(left(env)) <= bare(right(env)),
  '>=': (left, right) => (env) => bare(left(env)) >= bare(right(env)),
  '&': (left, right) => (env) => bare(left(env)) & bare(right(env)),
  '|': (left, right) => (env) => bare(left(env)) | bare(right(env)),
  '^': (left, right) => (env) => bare(left(env)) ^ bare(right(env)),
  '<<': (left, right) => (env) => bare(left(env)) << bare(right(env)),
  '>>': (left, right) => (env) => bare(left(env)) >> bare(right(env)),
  '>>>': (left, right) => (env) => bare(left(env)) >>> bare(right(env)),
  '&&': (left, right) => (env) => left(env) && right(env),
  '||': (left, right) => (env) => left(env) || right(env),
  '??': (left, right) => (env) => left(env) ?? right(env),
  // The key is fixed before the right side is evaluated; a right side that is no object throws a
  // TypeError.
  in: (left, right) => (env) => memberKey(left(env)) in right(env),
  instanceof: (left, right) => (env) => left(env) instanceof right(env),
}

/** Lists become texts only beside something else than lists and records. */
const equal = (left: any, right: any) => {
  // 5 and "5" differ in type, so both go through `bare` and are equal; two lists share a type and
  // are equal only if they are the same list. Null stays out of this, so it still equals
  // undefined.
  const isText = typeof left !== typeof right && left !== null && right !== null
  // biome-ignore lint/suspicious/noDoubleEquals: servers send numbers as texts, and scripts compare them so
  return isText ? bare(left) == bare(right) : typeof left === 'string' ? same(left, right) : left == right
}

/**
 * The operand is evaluated before these are called, so `typeof` can't hold back an error from
 * reading it.
 */
export const unary: Record<string, (value: any) => unknown> = {
  '!': (value) => !value,
  '-': (value) => -bare(value),
  '+': (value) => +bare(value),
  '~': (value) => ~bare(value),
  typeof: (value) => typeof value,
  void: () => undefined,
}

/**
 * Needs one more text than values: texts a, b, c with values 1, 2 give a1b2c, and without values
 * the first text comes back as it is.
 */
export const filledTemplate = (texts: (string | null | undefined)[], values: unknown[]) =>
  values.reduce((text: string, value, at) => joinTexts(joinTexts(text, textOf(value)), texts[at + 1]!), texts[0]!)
