import { useEffect } from 'react'
import { getFormatDateAndTime } from '@/core/dates'
import { isSignedIn } from '@/core/sessionUser'
import type { ScreenConfig } from '@/core/types'
import { isOn } from '@/core/values'
import { reportViewTime } from '@/session'
import { formOf } from '../session'

/**
 * Reports how long a form was looked at that is a part of a screen, or lies over it. Of one that is the screen itself the
 * way back tells.
 */
export const useViewTime = (config: ScreenConfig) =>
  useEffect(() => {
    const { values, now } = formOf(config)
    if (!isOn(config.issaveviewlog) || values.isScreen) return
    const start = getFormatDateAndTime()
    return () => {
      if (!isSignedIn()) return
      now.viewTimeLogStartTime = start
      void reportViewTime(now)
    }
  }, [config])
