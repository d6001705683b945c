import { useRef } from 'react'

/** So long a screen that is shown again is still getting what it holds: rows are measured, files and comments come. */
const settling = 3000

/**
 * Scrolls a list or page to where the user has left it, again and again until everything above that place has its height,
 * or the user moves on.
 */
export const useReturn = (isReturning: boolean, scroll: () => void) => {
  const end = useRef(isReturning ? Date.now() + settling : 0)
  const stop = () => {
    end.current = 0
  }
  return {
    /** To be called whenever the height of the content has changed. */
    goOn: () => {
      if (Date.now() < end.current) scroll()
    },
    stop,
    /** For the scroller. Wheel, mouse and keys are a browser's. */
    whenMoved: { onTouchStart: stop, onWheel: stop, onMouseDown: stop, onKeyDown: stop } as {
      onTouchStart: () => void
    },
  }
}
