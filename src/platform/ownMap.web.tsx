import type { OwnMapProps } from './ownMap'

/** A browser has no map of its own. */
const OwnMap = (_: OwnMapProps) => null
export default OwnMap
