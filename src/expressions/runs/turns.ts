const latest = new WeakMap<object, WeakMap<object, Promise<unknown>>>()

/**
 * Runs of one handler for the same row, or for the form, come one after the other: each goes on from what the one before
 * has made, so that of two amounts that are added to a total none is lost.
 */
export const inTurn = <Result>(handler: object, whose: object, run: () => Promise<Result>): Promise<Result> => {
  const turns = latest.get(handler) ?? new WeakMap<object, Promise<unknown>>()
  const turn = turns.get(whose)?.then(run, run) ?? run()
  latest.set(handler, turns.set(whose, turn))
  return turn
}
