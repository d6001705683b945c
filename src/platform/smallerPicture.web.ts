import { isLarge, longestSide, type Picture } from './largePictures'

/** A large photo in a size that travels well, made beside the page's own work. */
export const smallerPicture = async <Item extends Picture>(item: Item): Promise<Item> => {
  if (!isLarge(item)) return item
  try {
    const photo = await createImageBitmap(await (await fetch(item.path)).blob())
    const scale = longestSide / Math.max(photo.width, photo.height)
    if (scale >= 1) {
      photo.close()
      return item
    }
    const canvas = new OffscreenCanvas(Math.round(photo.width * scale), Math.round(photo.height * scale))
    const context = canvas.getContext('2d')!
    // What can be seen through would turn black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.imageSmoothingQuality = 'high'
    context.drawImage(photo, 0, 0, canvas.width, canvas.height)
    photo.close()
    const smaller = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.8 })
    if (smaller.size >= item.size) return item
    return { ...item, path: URL.createObjectURL(smaller), size: smaller.size, mime: smaller.type, data: undefined }
  } catch {
    return item
  }
}
