import type {
  AnyNode,
  AssignmentExpression,
  Expression,
  ForInStatement,
  ForOfStatement,
  ForStatement,
  Node,
  Pattern,
  Statement,
  UnaryExpression,
  VariableDeclaration,
} from 'acorn'
import { expression, storeOf } from './expressions'
import { unsupported } from './parse'
import { belongsToBlock, children, contains, declareBlock, type Evaluate, isFunction, type Scope } from './scope'
import { listKeys, same } from './sizes'
import type { Label, StepList } from './steps'
import { spread } from './types/lists'
import { takeApart, waits, withoutWaits } from './waits'
import { admitted } from './world'

/** Where a statement is written. */
interface Place {
  scope: Scope
  steps: StepList
  /** In functions that may wait, lookups are awaited statement by statement. */
  settles: boolean
}

const label = (): Label => ({ at: 0 })

const computed = (node: Expression, { scope, steps }: Place): Evaluate =>
  expression(withoutWaits(node, scope, steps), scope)

const mayWrite = (node: Node) =>
  contains(
    node,
    (part) => part.type === 'CallExpression' || (part as AssignmentExpression).left?.type === 'MemberExpression',
  )

const mayRemove = (node: Node) =>
  mayWrite(node) || contains(node, (part) => (part as UnaryExpression).operator === 'delete')

const hasClosure = (node: Node): boolean => isFunction(node) || children(node).some(hasClosure)

/** The scope of a block; one that closures may keep is renewed when the block begins again. */
const blockOf = (statements: readonly Node[], place: Place, whole: readonly Node[] = statements) => {
  if (!statements.some(belongsToBlock)) return { inside: place }
  const own = whole.some(hasClosure) ? place.scope.ownBlock() : undefined
  const scope = own?.scope ?? place.scope.block()
  declareBlock(statements, scope)
  return { inside: { ...place, scope }, enter: own?.enter, renew: own?.renew }
}

/** Functions first: scripts call them above their declaration. */
export const writeList = (statements: readonly Statement[], place: Place) => {
  for (const node of statements) {
    if (node.type !== 'FunctionDeclaration') continue
    place.steps.store(
      expression({ ...node, type: 'FunctionExpression' } as never, place.scope),
      storeOf(node.id, place.scope, true),
    )
  }
  for (const node of statements) write(node, place)
}

const writeBlock = (statements: readonly Statement[], place: Place) => {
  const { inside, enter } = blockOf(statements, place)
  if (enter) place.steps.compute(enter)
  writeList(statements, inside)
}

const writeLoop = (
  names: string[],
  { steps }: Place,
  parts: { test?: (leave: Label) => void; testAfter?: boolean; body: () => void; update?: () => void },
) => {
  const [begin, continueTo, breakTo] = [label(), label(), label()]
  steps.inTarget({ names, breakTo, continueTo }, () => {
    steps.place(begin)
    if (!parts.testAfter) parts.test?.(breakTo)
    parts.body()
    steps.place(continueTo)
    parts.update?.()
    if (parts.testAfter) parts.test?.(breakTo)
    steps.repeat(begin)
  })
}

const testOf = (node: Expression, place: Place) => (leave: Label) => place.steps.goUnless(computed(node, place), leave)

const writeFor = (node: ForStatement, place: Place, names: string[]) => {
  const { init, test, update, body } = node
  const declares = init?.type === 'VariableDeclaration'
  const { inside, enter, renew } = blockOf(declares ? [init] : [], place, [node])
  if (enter) place.steps.compute(enter)
  if (declares) write(init, inside)
  else if (init) place.steps.compute(computed(init, inside))
  writeLoop(names, inside, {
    test: test ? testOf(test, inside) : undefined,
    body: () => write(body, inside),
    update: () => {
      if (renew) place.steps.compute(renew)
      if (update) place.steps.compute(computed(update, inside))
    },
  })
}

/** A list itself, so that a loop sees what is added to it meanwhile. */
const loopedOver = (value: unknown) => (Array.isArray(value) ? value : spread(value))

const inheritedToo = (value: any) => {
  const keys: string[] = []
  for (const key in value) keys.push(key)
  return keys
}

/** Where the next name is that is still there: what the loop has taken out meanwhile is passed by. */
const nextNamed = (names: string[], at: number, whole: unknown): number => {
  const owner = Object(whole)
  let next = at + 1
  while (next < names.length && !(names[next] in owner)) next++
  return next
}

const writeForEach = (node: ForInStatement | ForOfStatement, place: Place, names: string[]) => {
  const { steps, scope } = place
  const declaration = node.left.type === 'VariableDeclaration' ? node.left : undefined
  const [list, index] = [scope.temporary(), scope.temporary()]
  // To look for each name takes time, which loops that change nothing need not spend.
  const canLoseNames = node.type === 'ForInStatement' && mayRemove(node.body)
  let items = computed(node.right, place)
  if (canLoseNames) {
    const whole = scope.temporary()
    steps.store(items, storeOf(whole, scope))
    items = expression(whole, scope)
  }
  steps.store(
    node.type === 'ForInStatement' ? (env) => listKeys(items(env), inheritedToo) : (env) => loopedOver(items(env)),
    storeOf(list, scope),
  )
  steps.store(() => 0, storeOf(index, scope))
  const { inside, enter } = blockOf(declaration ? [declaration] : [], place, [node])
  const [listed, at] = [expression(list, scope), expression(index, scope)]
  const target = storeOf(
    (declaration ? declaration.declarations[0].id : node.left) as Pattern,
    inside.scope,
    !!declaration,
  )
  const count = storeOf(index, scope)
  writeLoop(names, inside, {
    test: (leave) => steps.goUnless((env) => at(env) < listed(env).length, leave),
    body: () => {
      if (enter) steps.compute(enter)
      const item: Evaluate = (env) => admitted(listed(env)[at(env)])
      if (node.type === 'ForOfStatement' && node.await) steps.wait(item, target)
      else steps.store(item, target)
      write(node.body, inside)
    },
    update: () =>
      steps.store(canLoseNames ? (env) => nextNamed(listed(env), at(env), items(env)) : (env) => at(env) + 1, count),
  })
}

const writeVariables = (node: VariableDeclaration, place: Place) => {
  for (const { id, init } of node.declarations) {
    if (!init && node.kind === 'var') continue
    if (init && waits(id)) takeApart(id, withoutWaits(init, place.scope, place.steps), place.scope, place.steps)
    else place.steps.store(init ? computed(init, place) : () => undefined, storeOf(id, place.scope, true))
  }
}

type Writers = {
  [Type in AnyNode['type']]?: (node: Extract<AnyNode, { type: Type }>, place: Place, names: string[]) => void
}

const writers: Writers = {
  EmptyStatement: () => {},
  FunctionDeclaration: () => {},
  ExpressionStatement: (node, place) => {
    place.steps.compute(computed(node.expression, place))
    if (place.settles && mayWrite(node.expression)) place.steps.settle()
  },
  VariableDeclaration: (node, place) => {
    writeVariables(node, place)
    if (place.settles && mayWrite(node)) place.steps.settle()
  },
  ReturnStatement: ({ argument }, place) =>
    place.steps.giveBack(argument ? computed(argument, place) : () => undefined),
  ThrowStatement: ({ argument }, place) => {
    const value = computed(argument, place)
    place.steps.compute((env) => {
      throw value(env)
    })
  },
  BlockStatement: ({ body }, place) => writeBlock(body, place),
  IfStatement: ({ test, consequent, alternate }, place) =>
    place.steps.choose(
      computed(test, place),
      () => write(consequent, place),
      alternate ? () => write(alternate, place) : undefined,
    ),
  WhileStatement: ({ test, body }, place, names) =>
    writeLoop(names, place, { test: testOf(test, place), body: () => write(body, place) }),
  DoWhileStatement: ({ test, body }, place, names) =>
    writeLoop(names, place, { test: testOf(test, place), testAfter: true, body: () => write(body, place) }),
  ForStatement: writeFor,
  ForInStatement: writeForEach,
  ForOfStatement: writeForEach,
  BreakStatement: (node, { steps }) => steps.leave(node.label?.name, true),
  ContinueStatement: (node, { steps }) => steps.leave(node.label?.name, false),
  LabeledStatement: (node, place, names) => {
    const all = [...names, node.label.name]
    if (/^(For|While|DoWhile|Labeled)/.test(node.body.type)) write(node.body, place, all)
    else place.steps.inTarget({ names: all, isBlock: true, breakTo: label() }, () => write(node.body, place))
  },
  SwitchStatement: ({ discriminant, cases }, place) => {
    const { steps } = place
    const value = place.scope.temporary()
    steps.store(computed(discriminant, place), storeOf(value, place.scope))
    const statements = cases.flatMap((part) => part.consequent)
    const { inside, enter } = blockOf(statements, place)
    if (enter) steps.compute(enter)
    const starts = cases.map(label)
    const breakTo = label()
    steps.inTarget({ names: [], breakTo }, () => {
      cases.forEach(({ test }, index) => {
        if (!test) return
        const next = label()
        const [wanted, found] = [computed(test, inside), expression(value, inside.scope)]
        steps.goUnless((env) => same(found(env), wanted(env)), next)
        steps.go(starts[index])
        steps.place(next)
      })
      steps.go(starts[cases.findIndex(({ test }) => !test)] ?? breakTo)
      cases.forEach(({ consequent }, index) => {
        steps.place(starts[index])
        writeList(consequent, inside)
      })
    })
  },
  TryStatement: ({ block, handler, finalizer }, place) => {
    const { steps } = place
    const attempt = () => write(block, place)
    const guarded = () => {
      if (!handler) return attempt()
      const scope = place.scope.ownBlock()
      const inside = { ...place, scope: scope.scope }
      const names = handler.param
        ? [{ type: 'VariableDeclaration', kind: 'let', declarations: [{ id: handler.param }] }]
        : []
      declareBlock(names as never, inside.scope)
      const store = handler.param && storeOf(handler.param, inside.scope, true)
      const caught = (env: any[], error: unknown) => {
        scope.enter(env)
        store?.(env, error)
      }
      steps.guardCatch(attempt, caught, () => write(handler.body, inside))
    }
    if (finalizer) steps.guardFinally(guarded, () => write(finalizer, place))
    else guarded()
  },
}

const write = (node: Node, place: Place, names: string[] = []) => {
  const writer = writers[node.type as keyof Writers] as
    | ((node: Node, place: Place, names: string[]) => void)
    | undefined
  if (!writer) throw unsupported(node)
  writer(node, place, names)
}
