import { memberKey } from './members'
import type { Evaluate } from './scope'

type Operator = (left: Evaluate, right: Evaluate) => Evaluate
/** What two values make of each other; the right one is only asked for where it counts. */
export const operators: Record<string, Operator | undefined> = {
  '+': (left, right) => (env) => left(env) + right(env),
  '-': (left, right) => (env) => left(env) - right(env),
  '*': (left, right) => (env) => left(env) * right(env),
  '/': (left, right) => (env) => left(env) / right(env),
  '%': (left, right) => (env) => left(env) % right(env),
  '**': (left, right) => (env) => left(env) ** right(env),
  // biome-ignore lint/suspicious/noDoubleEquals: servers send numbers as texts, and scripts compare them so
  '==': (left, right) => (env) => left(env) == right(env),
  // biome-ignore lint/suspicious/noDoubleEquals: the same
  '!=': (left, right) => (env) => left(env) != right(env),
  '===': (left, right) => (env) => left(env) === right(env),
  '!==': (left, right) => (env) => left(env) !== right(env),
  '<': (left, right) => (env) => left(env) < right(env),
  '>': (left, right) => (env) => left(env) > right(env),
  '<=': (left, right) => (env) => left(env) <= right(env),
  '>=': (left, right) => (env) => left(env) >= right(env),
  '&': (left, right) => (env) => left(env) & right(env),
  '|': (left, right) => (env) => left(env) | right(env),
  '^': (left, right) => (env) => left(env) ^ right(env),
  '<<': (left, right) => (env) => left(env) << right(env),
  '>>': (left, right) => (env) => left(env) >> right(env),
  '>>>': (left, right) => (env) => left(env) >>> right(env),
  '&&': (left, right) => (env) => left(env) && right(env),
  '||': (left, right) => (env) => left(env) || right(env),
  '??': (left, right) => (env) => left(env) ?? right(env),
  in: (left, right) => (env) => memberKey(left(env)) in right(env),
  instanceof: (left, right) => (env) => left(env) instanceof right(env),
}

export const unary: Record<string, (value: any) => unknown> = {
  '!': (value) => !value,
  '-': (value) => -value,
  '+': (value) => +value,
  '~': (value) => ~value,
  typeof: (value) => typeof value,
  void: () => undefined,
}
