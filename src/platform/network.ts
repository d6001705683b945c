import { getNetworkStateAsync } from 'expo-network'

/** False only when the device is sure to have no connection. */
export const isOnline = async (): Promise<boolean> => {
  try {
    return (await getNetworkStateAsync()).isConnected !== false
  } catch {
    return true
  }
}
