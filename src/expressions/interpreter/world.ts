// A script's world holds plain data, its own functions, and functions that the app gave it. Whatever a script reads as a
// value comes through `admitted`, wherever it comes from. What the engine itself holds is replaced there by what stands
// for it in scripts; what is neither data nor given does not exist for them.

const standIns = new WeakMap<object, object>()
/** Stands for what scripts must not see at all. */
const nothing = {}
standIns.set(globalThis, nothing)

/** Lets scripts find this in place of the engine's or the app's own. */
export const standFor = <StandIn extends object>(original: object, standIn: StandIn): StandIn => {
  standIns.set(original, standIn)
  standIns.set(standIn, standIn)
  return standIn
}

/** Lets scripts have this function as it is. */
export const give = <Given extends object>(given: Given): Given => standFor(given, given)

/** What scripts find in place of this; made when they first do. */
export const standInOf = <Original extends object>(original: Original, make: () => Original): Original =>
  (standIns.get(original) as Original | undefined) ?? standFor(original, make())

const recordRoot = Object.prototype
const listRoot = Array.prototype
/** What the kinds of data that scripts know are derived from, beside records and lists. */
const dataRoots = new WeakSet<object>()
export const admitKind = (root: object) => dataRoots.add(root)

/** What the instances of a class have in common: theirs are shared by the whole app. */
const isOfClass = (value: object) =>
  Object.hasOwn(value, 'constructor') && typeof value.constructor === 'function' && !standIns.has(value.constructor)

const isData = (value: object, root: object | null) =>
  (root === null ||
    dataRoots.has(root) ||
    value instanceof Error ||
    Array.isArray(value) ||
    // A record from another window.
    Object.getPrototypeOf(root) === null) &&
  !isOfClass(value)

export const admitted = (value: any): any => {
  if (typeof value === 'object') {
    if (value === null) return value
    const root = Object.getPrototypeOf(value)
    if (root === listRoot) return value
    const standIn = standIns.get(value)
    if (standIn) return standIn === nothing ? undefined : standIn
    return root === recordRoot || isData(value, root) ? value : undefined
  }
  return typeof value === 'function' ? standIns.get(value) : value
}

/** Puts the items of a fresh list through the gate, in place. */
export const admittedAll = (list: unknown[]): unknown[] => {
  for (let index = 0; index < list.length; index++) list[index] = admitted(list[index])
  return list
}
