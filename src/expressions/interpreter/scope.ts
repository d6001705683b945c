import type { FunctionDeclaration, Node, Pattern, VariableDeclaration } from 'acorn'
import { current } from './run'

/** The variables of a running function or block, by number. Under 0 stands the environment around it. */
export type Env = any[]
export type Evaluate = (env: Env) => any
export type Store = (env: Env, value: any) => void

interface Variable {
  slot: number
  isShared?: boolean
  isConstant?: boolean
}

/** What will be one environment. */
interface Home {
  size: number
  outside?: Home
  /** The environment of the whole function. */
  ofFunction: Home
  /** The numbers that lead from there to this one. */
  way: number[]
}

const newHome = (outside?: Home): Home => {
  const home = { size: 1, outside, way: [] } as unknown as Home
  home.ofFunction = home
  return home
}

/**
 * Names of a function or block, known before the script runs. Blocks keep their variables in the environment of their
 * function; only those whose variables a closure may keep get one of their own, for every turn of a loop a new one.
 */
export class Scope {
  private readonly names = new Map<string, Variable>()
  private readonly parent?: Scope
  private readonly home: Home
  readonly text: string

  private constructor(text: string, parent: Scope | undefined, home: Home) {
    this.text = text
    this.parent = parent
    this.home = home
  }

  static ofFunction(text: string, parent?: Scope) {
    return new Scope(text, parent, newHome(parent?.home))
  }

  block() {
    return new Scope(this.text, this, this.home)
  }

  /** A block with an environment of its own, and what makes it and renews it. */
  ownBlock() {
    const home = newHome(this.home)
    const slot = this.home.size++
    home.ofFunction = this.home.ofFunction
    home.way = [...this.home.way, slot]
    const outer = this.around
    const enter: Evaluate = (env) => {
      const around = outer(env)
      around[slot] = [around]
    }
    const renew: Evaluate = (env) => {
      const around = outer(env)
      around[slot] = around[slot].slice()
    }
    return { scope: new Scope(this.text, this, home), enter, renew }
  }

  /** From the environment of the running function to that of this block: what a function made here keeps. */
  get around(): Evaluate {
    return reader(this.home.way)
  }

  declare(name: string, kinds: Omit<Variable, 'slot'> = {}): number {
    const known = this.names.get(name)
    if (known) Object.assign(known, kinds)
    else this.names.set(name, { slot: this.home.size++, ...kinds })
    return this.names.get(name)!.slot
  }

  /** A place for a value between two steps. */
  temporary() {
    const name = `#${this.home.size}`
    this.declare(name)
    return { type: 'Identifier', name, start: 0, end: 0 } as const
  }

  private find(name: string) {
    let scope: Scope | undefined = this
    while (scope && !scope.names.has(name)) scope = scope.parent
    if (!scope) return undefined
    const variable = scope.names.get(name)!
    return { variable, way: [...this.wayTo(scope.home), variable.slot] }
  }

  private wayTo(home: Home): number[] {
    const here = this.home.ofFunction
    if (home.ofFunction === here) return home.way
    const way: number[] = []
    for (let at = here; at !== home; at = at.outside!) way.push(0)
    return way
  }

  has(name: string) {
    return !!this.find(name)
  }

  reader(name: string): Evaluate | undefined {
    const found = this.find(name)
    return found && reader(found.way)
  }

  /** `declares` tells a declaration from an assignment. */
  writer(name: string, declares = false): Store {
    const found = this.find(name)
    if (!found) return (_, value) => current!.write(name, value)
    if (found.variable.isConstant && !declares) {
      return () => {
        throw new TypeError(`${name} is a constant`)
      }
    }
    const store = writer(found.way)
    if (!found.variable.isShared) return store
    return (env, value) => {
      store(env, value)
      current!.share(name, value)
    }
  }
}

const reader = (way: number[]): Evaluate => {
  const [a, b, c] = way
  if (way.length === 0) return (env) => env
  if (way.length === 1) return (env) => env[a]
  if (way.length === 2) return (env) => env[a][b]
  if (way.length === 3) return (env) => env[a][b][c]
  return (env) => way.reduce((at, slot) => at[slot], env)
}

const writer = (way: number[]): Store => {
  const last = way[way.length - 1]
  if (way.length === 1) {
    return (env, value) => {
      env[last] = value
    }
  }
  const holder = reader(way.slice(0, -1))
  return (env, value) => {
    holder(env)[last] = value
  }
}

export const patternNames = (pattern: Pattern | null): string[] => {
  switch (pattern?.type) {
    case 'Identifier':
      return [pattern.name]
    case 'AssignmentPattern':
      return patternNames(pattern.left)
    case 'RestElement':
      return patternNames(pattern.argument)
    case 'ArrayPattern':
      return pattern.elements.flatMap(patternNames)
    case 'ObjectPattern':
      return pattern.properties.flatMap((part) => patternNames(part.type === 'Property' ? part.value : part.argument))
    default:
      return []
  }
}

export const namesOf = (declaration: VariableDeclaration) =>
  declaration.declarations.flatMap(({ id }) => patternNames(id))

export const belongsToBlock = (node: Node) =>
  node.type === 'FunctionDeclaration' ||
  (node.type === 'VariableDeclaration' && (node as VariableDeclaration).kind !== 'var')

export const declareBlock = (statements: readonly Node[], scope: Scope) => {
  for (const node of statements.filter(belongsToBlock) as (FunctionDeclaration | VariableDeclaration)[]) {
    if (node.type === 'FunctionDeclaration') scope.declare(node.id.name)
    else for (const name of namesOf(node)) scope.declare(name, { isConstant: node.kind === 'const' })
  }
}

/** Every `var` of a function, wherever it stands. */
export const varsIn = (node: Node): VariableDeclaration[] => {
  if (isFunction(node)) return []
  const isVar = node.type === 'VariableDeclaration' && (node as VariableDeclaration).kind === 'var'
  return [...(isVar ? [node as VariableDeclaration] : []), ...children(node).flatMap(varsIn)]
}

export const isFunction = (node: Node) => /^(Arrow)?Function/.test(node.type)

export const children = (node: Node): Node[] =>
  Object.values(node)
    .flat()
    .filter((part): part is Node => typeof part?.type === 'string')

/** Whether a node is found in the tree, functions left out. */
export const contains = (node: Node, test: (node: Node) => boolean): boolean =>
  test(node) || (!isFunction(node) && children(node).some((child) => contains(child, test)))

/** The same for many parts of one tree: each node is looked at once. */
export const finder = (test: (node: Node) => boolean) => {
  const known = new WeakMap<Node, boolean>()
  const find = (node: Node): boolean => {
    if (!known.has(node)) known.set(node, test(node) || (!isFunction(node) && children(node).some(find)))
    return known.get(node)!
  }
  return find
}
