import { type BarcodeType, CameraView, useCameraPermissions } from 'expo-camera'
import { useEffect } from 'react'
import { Linking, StyleSheet } from 'react-native'

export interface CodeReading {
  data: string
  /** "EAN_13", or whatever the device calls the other kinds. A code from a picture has none. */
  type?: string
}

/** Why there is no picture: the user has refused the camera, for now or for good, or there is none. */
export type NoCamera = 'refused' | 'blocked' | 'missing' | 'notPrivate'

export interface CodeCameraProps {
  torch: boolean
  onRead: (reading: CodeReading) => void
  onReady: (hasTorch: boolean) => void
  onFailed: (reason: NoCamera) => void
}

const kinds: BarcodeType[] = [
  ...(['qr', 'ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'code93'] as const),
  ...(['codabar', 'itf14', 'datamatrix', 'pdf417', 'aztec'] as const),
]

/** Fills its place with what the rear camera sees, and reports every code in it. */
export const CodeCamera = ({ torch, onRead, onReady, onFailed }: CodeCameraProps) => {
  const [permission, ask] = useCameraPermissions()
  useEffect(() => {
    if (!permission || permission.granted) return
    if (!permission.canAskAgain) onFailed('blocked')
    else void ask().then(({ granted, canAskAgain }) => granted || onFailed(canAskAgain ? 'refused' : 'blocked'))
  }, [!permission])
  if (!permission?.granted) return null
  return (
    <CameraView
      style={StyleSheet.absoluteFill}
      enableTorch={torch}
      barcodeScannerSettings={{ barcodeTypes: kinds }}
      onCameraReady={() => onReady(true)}
      onMountError={() => onFailed('missing')}
      // Android's "data" is for people to read: of "tel:99112233" it has the number alone.
      onBarcodeScanned={({ data, raw = data, type }) =>
        onRead({ data: raw, type: /ean-?13/i.test(type) ? 'EAN_13' : type })
      }
    />
  )
}

/** Where the user can allow what was refused for good. */
export const openAppSettings = (): void => void Linking.openSettings().catch(() => {})
