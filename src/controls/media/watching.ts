import { secondsOf } from '@/core/dates'
import { storedFileAddress } from '@/core/files'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty, readPath } from '@/core/values'

/** Start, end and poster of a form's video stand in fields of their own, known by their places in the template. */
export const companionsOf = (config: ScreenConfig, record: Dict) => {
  const at = (position: string) => {
    const field = asList<FieldMeta>(config.attrLink).find(
      ({ paramrealpath, themepositionno }) =>
        !String(paramrealpath ?? '').includes('.') && String(themepositionno) === position,
    )
    return isEmpty(field?.paramrealpath) ? undefined : readPath(record, String(field!.paramrealpath).toLowerCase())
  }
  const poster = at('4')
  return {
    start: secondsOf(at('2')) || 0,
    end: secondsOf(at('3')) || Number.POSITIVE_INFINITY,
    poster: isEmpty(poster) ? undefined : storedFileAddress(String(poster)),
  }
}

/** The place that was watched last, and the next report: a step of more than two seconds was no watching. */
export const isJump = (watched: number, position: number) => Math.abs(position - watched) > 2
