/** Lets so many milliseconds pass on the phone. React draws by itself, in its own order, as it does there. */
export const wait = (time: number) => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false })
  return (globalThis as unknown as { pass(time: number): Promise<void> }).pass(time)
}
