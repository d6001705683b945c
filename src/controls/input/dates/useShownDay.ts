import { useState } from 'react'
import { formatDate } from '@/core/dates'
import { withinBounds } from './days'

/**
 * The day whose week or month is shown. The user turns to others; when another one is chosen, here or by a script, it is
 * that one's.
 */
export const useShownDay = (chosen: string, opensAt = chosen) => {
  const day = formatDate(chosen)
  const [shown, show] = useState(() => withinBounds(formatDate(opensAt) || day || formatDate(new Date())))
  const [followed, follow] = useState(day)
  if (day !== followed) {
    follow(day)
    if (day) show(withinBounds(day))
  }
  return [shown, show] as const
}
