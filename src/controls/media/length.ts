import { useEffect, useReducer } from 'react'
import { queue } from '@/core/order'
import { openSound } from '@/platform/sound'

/** By address: rows come and go while a list is scrolled. */
const lengths = new Map<string, number>()
const inTurn = queue()
/** The next recording does not wait for one that never comes. */
const patience = 10_000

const measure = (address: string) =>
  new Promise<void>((done) => {
    const end = () => {
      clearTimeout(timer)
      sound.close()
      done()
    }
    const sound = openSound(address, ({ duration, failed }) => {
      if (!duration && !failed) return
      lengths.set(address, duration)
      end()
    })
    const timer = setTimeout(end, patience)
  })

/** Milliseconds; 0 until it is known. */
export const useLength = (address: string): number => {
  const [, tell] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    if (lengths.has(address)) return
    let isShown = true
    void inTurn(async () => {
      if (isShown && !lengths.has(address)) await measure(address)
      if (isShown) tell()
    })
    return () => {
      isShown = false
    }
  }, [address])
  return lengths.get(address) ?? 0
}
