import type { ViewProps } from 'react-native'
import type { ListHost } from './host'

/** For the view around a long list. */
export const tabOrder = (_host: Pick<ListHost, 'scriptsEnded'>): ViewProps => ({})
