import { cloneElement, type ReactElement } from 'react'
import { Text, View } from 'react-native'
import { Press } from '@/core/ui'
import { Pic } from '@/platform/Pic'

const own = [View, Text, Pic, Press] as unknown[]

/**
 * What is drawn, found by that name. In the rows of a form it stands as it does in lists, where nothing is around it: another
 * box would keep it from its place in the row.
 */
export const named = (drawn: ReactElement | null, testID: string, nativeID?: string) =>
  drawn && own.includes(drawn.type) ? (
    cloneElement(drawn as ReactElement<{ testID: string; nativeID?: string }>, { testID, nativeID })
  ) : (
    <View testID={testID} nativeID={nativeID}>
      {drawn}
    </View>
  )
