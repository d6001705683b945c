import type { FlashListRef } from '@shopify/flash-list'
import type { RefObject } from 'react'

/** A phone's screen reader goes by what is seen. */
export const readAsSeen = (_list: RefObject<FlashListRef<any> | null>) => {}
