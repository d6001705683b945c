import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import { isHeic, isLarge, longestSide, type PictureFile } from './largePictures'

/**
 * A photo that everybody can read, in a size that travels well. It is the same picture when it is both already, or when this
 * device cannot read it.
 */
export const smallerPicture = async <Item extends PictureFile>(item: Item): Promise<Item> => {
  const isUnread = isHeic(item)
  if (!isUnread && !isLarge(item)) return item
  try {
    const context = ImageManipulator.manipulate(item.path)
    const photo = await context.renderAsync()
    const { width, height } = photo
    const isSmall = Math.max(width, height) <= longestSide
    if (isSmall && !isUnread) return item
    const side = width > height ? { width: longestSide } : { height: longestSide }
    const smaller = isSmall ? photo : await context.resize(side).renderAsync()
    const { uri } = await smaller.saveAsync({ compress: 0.8, format: SaveFormat.JPEG })
    const { size } = await (await fetch(uri)).blob()
    return size && (isUnread || size < item.size)
      ? { ...item, path: uri, size, mime: 'image/jpeg', data: undefined }
      : item
  } catch {
    return item
  }
}
