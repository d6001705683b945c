/**
 * For a box that is still to come: `enter` gives it the focus, or says that it is not there yet. It comes before the scripts
 * that make it have `ended`, or never. Whoever has gone on himself meanwhile is left alone. Phones take no keys without a box.
 */
export const awaitBox = async (ended: () => Promise<unknown>, enter: () => boolean): Promise<void> => {
  await ended()
  enter()
}
