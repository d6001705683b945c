import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'

/** Enough to read a label on a photo; a camera gives four times as many points. */
const longestSide = 2048

interface Picture {
  path: string
  size: number
  mime: string
}

/** A large photo in a size that travels well. It is the same picture when it is small already, or cannot be read. */
export const smallerPicture = async <Item extends Picture>(item: Item): Promise<Item> => {
  if (!/^image\/(jpe?g|png|webp)$/.test(item.mime) || item.size < 400_000) return item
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
    return size && size < item.size ? { ...item, path: uri, size, mime: 'image/jpeg' } : item
  } catch {
    return item
  }
}
