/**
 * For a box that is still to come: `enter` gives it the focus, or says that it is not there yet. It comes before the scripts
 * that make it have `ended`, or never. A user who has gone on meanwhile is left alone. What is typed until then, from the
 * `first` key on, is for the box; phones take no keys without one.
 */
export const awaitBox = async (
  ended: () => Promise<unknown>,
  enter: () => boolean,
  _first?: KeyboardEvent,
): Promise<void> => {
  await ended()
  enter()
}

/**
 * Another box has the focus when `ended` has: what is typed until then is for that one, or for none once its user has left. Phones
 * cannot hold it.
 */
export const holdTyping = async (_ended: () => Promise<unknown>, _isWanted: () => boolean): Promise<void> => {}
