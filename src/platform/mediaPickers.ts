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
import { Platform } from 'react-native'
import { inOwnWindow } from './windows'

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

/** Since when the phone owes an answer. */
let openSince = Number.POSITIVE_INFINITY
/** By then the photos or the camera lie over the app, and nobody can ask for them again. */
const moment = 1000

/**
 * Until an Android phone has given a picture, it opens neither photos nor camera again, and says that the user has given up.
 * When it has made the app's screen anew meanwhile, it never gives it.
 */
const choose = async (show: () => Promise<ImagePickerResult>): Promise<PickedItem[]> => {
  if (Platform.OS === 'android' && performance.now() - openSince > moment) throw new Error('pictureAwaited')
  openSince = performance.now()
  try {
    return itemsOf(await inOwnWindow(show))
  } finally {
    openSince = Number.POSITIVE_INFINITY
  }
}

const itemsOf = ({ assets }: ImagePickerResult): PickedItem[] =>
  (assets ?? []).map(({ uri, mimeType, fileSize, fileName, base64, type }) => {
    const mime = mimeType ?? (type === 'video' ? 'video/mp4' : 'image/jpeg')
    return { path: uri, mime, size: fileSize ?? 0, name: fileName ?? '', ...(base64 ? { data: base64 } : null) }
  })

/** One of the gallery, or as many as the user likes; none when they give up. */
export const pickMediaFiles = async (kind: MediaKind, several: boolean): Promise<PickedItem[]> =>
  choose(() => launchImageLibraryAsync({ ...options(kind), allowsMultipleSelection: several }))

/** Null when the user gives up, here as in the others. */
export const pickMedia = async (kind: MediaKind): Promise<PickedItem | null> =>
  (await pickMediaFiles(kind, false))[0] ?? null

export const captureMedia = async (kind: MediaKind): Promise<PickedItem | null> => {
  const { granted } = await requestCameraPermissionsAsync()
  if (!granted) throw new Error('cameraBlocked')
  const wanted = { ...options(kind), base64: kind !== 'video', cameraType: CameraType.back }
  return (await choose(() => launchCameraAsync(wanted)))[0] ?? null
}

export const pickDocuments = async (several: boolean): Promise<PickedItem[]> => {
  const options = { copyToCacheDirectory: true, base64: false, multiple: several }
  const { assets } = await inOwnWindow(() => getDocumentAsync(options))
  return (assets ?? []).map(({ uri, mimeType, size, name }) => ({
    path: uri,
    mime: mimeType ?? '',
    size: size ?? 0,
    name,
  }))
}

export const pickDocument = async (): Promise<PickedItem | null> => (await pickDocuments(false))[0] ?? null
