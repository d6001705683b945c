import type { Dict, ScreenConfig } from '@/core/types'

/** A screen and its records, as a server would bring them: what the showcase, the gallery and the tests draw. */
export interface Sample {
  name: string
  config: ScreenConfig
  /** The rows of a list, or the record of a form. */
  data: Dict | Dict[]
}
