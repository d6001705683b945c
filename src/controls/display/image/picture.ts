import type { ImageSourcePropType } from 'react-native'
import { getImageUrl, isUrlPath } from '@/core/files'
import type { FieldMeta } from '@/core/types'
import { pictures } from '@/core/ui'
import { ownField } from '../../field/ownField'
import type { FieldPlace } from '../../field/place'

/** What stands for a missing picture, by the template's word for it. */
const errorPictures: Record<string, ImageSourcePropType> = {
  avatar: pictures['tolvarinv2_local_user.png'],
  registerAssets: pictures['tolvarinv2_local_registerAssets.png'],
  defaultimage: pictures['tolvarinv2_local_default_image.png'],
  news: pictures['tolvarinv2_local_default_news.png'],
  listDefault: pictures['tolvarinv2_local_listDefault.jpg'],
  cover: pictures['profileCoverDefault.png'],
  headerGradient: pictures['gradientHeader.png'],
  email: pictures['email.png'],
  bankCard: pictures['card_default.png'],
  ordon: pictures['ordon.png'],
  whitebluegradient: pictures['whitebluegradient.png'],
}
export const noPicture = pictures['noimage.png']

export const getErrorImages = (errorimage: unknown): ImageSourcePropType => {
  const name = String(errorimage ?? '')
  if (Object.hasOwn(errorPictures, name)) return errorPictures[name]
  return isUrlPath(name) ? { uri: name } : noPicture
}

export interface Picture {
  source: ImageSourcePropType
  /** Loaded from there; the app's own pictures have none. */
  address?: string
  /** Nothing of the value itself can be shown. */
  missing?: boolean
}

/** What an image view shows for a value. Addresses that could not be loaded count as missing. */
export const pictureOf = (value: unknown, place: FieldPlace, field: FieldMeta, failed: readonly string[]): Picture => {
  const found = getImageUrl(value, '', ownField(field, place), place.record())
  if (typeof found === 'object') return { source: found.data }
  if (found && !failed.includes(found) && !/^data:(?!image)/.test(found))
    return { source: { uri: found }, address: found }
  return { source: getErrorImages(field.errorimage), missing: true }
}
