import { useEffect, useState } from 'react'
import { onReturn } from '@/platform/network'

const none: readonly string[] = []

/**
 * The addresses of pictures that could not be loaded, and the way to note one. They are tried again when the network is back,
 * and when their owner, such as the row of a list, has come anew.
 */
export const useFailed = (owner?: unknown) => {
  const [noted, setNoted] = useState({ owner, failed: none })
  const failed = noted.owner === owner ? noted.failed : none
  const hasFailed = failed.length > 0
  useEffect(() => (hasFailed ? onReturn(() => setNoted({ owner, failed: none })) : undefined), [hasFailed, owner])
  const note = (address: string) =>
    setNoted((before) => ({ owner, failed: before.owner === owner ? [...before.failed, address] : [address] }))
  return [failed, note] as const
}
