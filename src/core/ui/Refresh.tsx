import type { ComponentProps } from 'react'
import { RefreshControl } from 'react-native'
import { Colors } from '../config'

/** What scrolls is pulled down at its top to get its content anew. */
export const Refresh = (props: ComponentProps<typeof RefreshControl>) => (
  <RefreshControl colors={[Colors.DEFAULT_COLOR]} tintColor={Colors.DEFAULT_COLOR} {...props} />
)
