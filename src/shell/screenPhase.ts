import { followed } from '@/core/followed'

/** What stands in the open screen's place: a sign that it loads, the screen itself, that it failed, or that there is none. */
export type ScreenPhase = 'loading' | 'shown' | 'failed' | 'nothing'

const phase = followed<ScreenPhase>('loading')
export const screenPhase = phase.now
export const setScreenPhase = phase.set
export const useScreenPhase = phase.use
