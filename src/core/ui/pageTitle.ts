import { useEffect, useState } from 'react'
import { nameWindow } from '@/platform/pageTitle'

/** Names the browser's window after a page for as long as that is the topmost one. */
export const usePageTitle = (title: string): void => {
  const [owner] = useState<object>(() => ({}))
  useEffect(() => nameWindow(owner, title), [title])
  useEffect(() => () => nameWindow(owner), [])
}
