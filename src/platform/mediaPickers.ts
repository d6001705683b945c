import { getDocumentAsync } from 'expo-document-picker'
import {
  CameraType,
  type ImagePickerOptions,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  type MediaType,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker'

/** "any": photos and videos. */
export type MediaKind = 'photo' | 'video' | 'any'

export interface PickedItem {
  /** The local file. */
  path: string
  mime: string
  size: number
  /** The file's own name, where it has one. */
  name: string
  /** The content as base64, where it was asked for. */
  data?: string
}

const types: Record<MediaKind, MediaType[]> = { photo: ['images'], video: ['videos'], any: ['images', 'videos'] }

/** Pictures come as JPEG of a reasonable size: servers know no newer formats. */
const options = (kind: MediaKind): ImagePickerOptions => ({
  mediaTypes: types[kind],
  quality: 0.8,
  preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
})

const firstOf = ({ assets }: ImagePickerResult): PickedItem | null => {
  const asset = assets?.[0]
  if (!asset) return null
  const { uri, mimeType, fileSize, fileName, base64, type } = asset
  const mime = mimeType ?? (type === 'video' ? 'video/mp4' : 'image/jpeg')
  return { path: uri, mime, size: fileSize ?? 0, name: fileName ?? '', ...(base64 ? { data: base64 } : null) }
}

/** Null when the user gives up, here as in the others. */
export const pickMedia = async (kind: MediaKind): Promise<PickedItem | null> =>
  firstOf(await launchImageLibraryAsync(options(kind)))

export const captureMedia = async (kind: MediaKind): Promise<PickedItem | null> => {
  const { granted } = await requestCameraPermissionsAsync()
  if (!granted) throw new Error('No permission for the camera')
  return firstOf(await launchCameraAsync({ ...options(kind), base64: kind !== 'video', cameraType: CameraType.back }))
}

export const pickDocument = async (): Promise<PickedItem | null> => {
  const { assets } = await getDocumentAsync({ copyToCacheDirectory: true, base64: false })
  const asset = assets?.[0]
  return asset ? { path: asset.uri, mime: asset.mimeType ?? '', size: asset.size ?? 0, name: asset.name } : null
}
