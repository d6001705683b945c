import { useEffect, useState } from 'react'
import { useWatched } from '@/controls/field'
import { layersOf } from '../rows/layers'
import type { FormSession } from '../session'

/** So long a second press can still be meant for what the first one has closed. A fast user goes on right after it. */
const doublePress = 500

/**
 * True for a moment after something that lay over this has gone. Its buttons stood where this one's stand: a row's "save"
 * that is pressed twice must not save the form.
 */
export const useUncovered = (form: FormSession): boolean => {
  const count = useWatched(() => layersOf(form).length)
  const [noted, setNoted] = useState(count)
  useEffect(() => {
    const timer = setTimeout(() => setNoted(count), count < noted ? doublePress : 0)
    return () => clearTimeout(timer)
  }, [count])
  return count < noted
}
