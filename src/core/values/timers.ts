import { globValue } from '../globValue'

/** Periodic timers that a screen starts outside of its components are named here and end with the screen. */
export const addScreenTimer = (handle: ReturnType<typeof setInterval>) => {
  if (!Array.isArray(globValue.internalFunctions)) globValue.internalFunctions = []
  globValue.internalFunctions.push(handle)
}

export const stopInterval = () => {
  for (const handle of Array.isArray(globValue.internalFunctions) ? globValue.internalFunctions : [])
    clearInterval(handle)
  globValue.internalFunctions = []
}
