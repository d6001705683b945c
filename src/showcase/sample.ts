import type { Dict, ScreenConfig } from '@/core/types'

/** A screen and its records, as a server would bring them: what the showcase, the gallery and the tests draw. */
export interface Sample {
  name: string
  config: ScreenConfig
  /** The rows of a list, or the record of a form. */
  data: Dict | Dict[]
}

/** Names of pictures, as samples write them: several stand for people side by side. */
export const picture = /^(people|goods|news)\/[\w-]+/
/** The sample server draws these; where it is not, the template's own picture for a missing one shows. */
export const addressed = (value: unknown) => {
  if (typeof value !== 'string' || !picture.test(value)) return value
  const server = globalThis.location?.origin
  return server ? value.replace(/[^,]+/g, (each) => `${server}/pictures/${each}.png`) : ''
}
