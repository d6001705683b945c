import type { ViewProps } from 'react-native'

/** For the view around a long list. */
export const tabOrder: ViewProps = {}
