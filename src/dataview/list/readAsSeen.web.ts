import type { FlashListRef } from '@shopify/flash-list'
import type { RefObject } from 'react'
import { inSight, rowHolder } from './inSight'

type List = RefObject<FlashListRef<any> | null>

let lastId = 0

const order = ({ current }: List) => {
  const scroller = current?.getNativeScrollRef() as unknown as HTMLElement | null | undefined
  const rows = scroller?.querySelector('[data-testid^="row-"]')?.closest(rowHolder)?.parentElement
  if (!rows) return
  const seen = ([...rows.children] as HTMLElement[]).sort(inSight)
  for (const row of seen) row.id ||= `seen-${++lastId}`
  rows.setAttribute('aria-owns', seen.map(({ id }) => id).join(' '))
}

const waiting = new WeakMap<List, ReturnType<typeof setTimeout>>()

/** Tells screen readers in which order the rows are seen, once the list has come to rest. */
export const readAsSeen = (list: List) => {
  clearTimeout(waiting.get(list))
  waiting.set(
    list,
    setTimeout(() => order(list), 100),
  )
}
