import { type Context, createContext, createElement, type ReactNode, use } from 'react'

const carried: Context<any>[] = []

/** A context that also holds in the windows that open from its place: an iPhone draws them in another one. */
export const windowContext = <Value>(first: Value): Context<Value> => {
  const context = createContext(first)
  carried.push(context)
  return context
}

/** Gives what is drawn somewhere else all that holds here. */
export const useCarried = () => {
  const values = carried.map((Around) => [Around, use(Around)] as const)
  return (content: ReactNode) =>
    values.reduce((inner, [Around, value]) => createElement(Around, { value }, inner), content)
}
