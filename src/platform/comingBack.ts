import { onAppState } from './appState'
import { onFirstHand } from './firstHand'
import { onReturn } from './network'

/** Tells when the user is back, and the network with them: a phone that is taken up in the morning may have none yet. */
export const onComingBack = (back: () => void): (() => void) => {
  let stop = () => {}
  const come = () => {
    stop()
    stop = onReturn(back, back)
  }
  const ends = [onAppState((state) => state === 'active' && come()), onFirstHand(come)]
  return () => {
    for (const end of [stop, ...ends]) end()
  }
}
