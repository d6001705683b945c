import { isHeic, isLarge, longestSide, type PictureFile } from './largePictures'

/** As on phones, made beside the page's own work. Few browsers can read a photo of an iPhone's own kind. */
export const smallerPicture = async <Item extends PictureFile>(item: Item): Promise<Item> => {
  const isUnread = isHeic(item)
  if (!isUnread && !isLarge(item)) return item
  try {
    const photo = await createImageBitmap(await (await fetch(item.path)).blob())
    const scale = Math.min(1, longestSide / Math.max(photo.width, photo.height))
    if (scale === 1 && !isUnread) {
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
    if (!isUnread && smaller.size >= item.size) return item
    return { ...item, path: URL.createObjectURL(smaller), size: smaller.size, mime: smaller.type, data: undefined }
  } catch {
    return item
  }
}
