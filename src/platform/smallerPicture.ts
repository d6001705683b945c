import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import { isLarge, longestSide, type Picture } from './largePictures'

/** A large photo in a size that travels well. It is the same picture when it is small already, or cannot be read. */
export const smallerPicture = async <Item extends Picture>(item: Item): Promise<Item> => {
  if (!isLarge(item)) return item
  try {
    const context = ImageManipulator.manipulate(item.path)
    const { width, height } = await context.renderAsync()
    if (Math.max(width, height) <= longestSide) return item
    const side = width > height ? { width: longestSide } : { height: longestSide }
    const { uri } = await (await context.resize(side).renderAsync()).saveAsync({
      compress: 0.8,
      format: SaveFormat.JPEG,
    })
    const { size } = await (await fetch(uri)).blob()
    return size && size < item.size ? { ...item, path: uri, size, mime: 'image/jpeg', data: undefined } : item
  } catch {
    return item
  }
}
