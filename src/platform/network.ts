import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network'

/** False only when the device is sure to have no connection. */
export const isOnline = async (): Promise<boolean> => {
  try {
    return (await getNetworkStateAsync()).isConnected !== false
  } catch {
    return true
  }
}

/** Tells of every change of the connection. */
export const onNetwork = (changed: (online: boolean) => void): (() => void) => {
  const subscription = addNetworkStateListener(({ isConnected }) => changed(isConnected !== false))
  return () => subscription.remove()
}

/** Tells when the connection is back, where there is none now; where there is one, `isThere` is told. */
export const onReturn = (back: () => void, isThere?: () => void): (() => void) => {
  let end = () => {}
  let isOver = false
  void isOnline().then((online) => {
    if (isOver) return
    if (online) return isThere?.()
    end = onNetwork((online) => {
      if (!online) return
      end()
      back()
    })
  })
  return () => {
    isOver = true
    end()
  }
}
