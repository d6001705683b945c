export interface PictureFile {
  path: string
  size: number
  mime: string
  name?: string
  /** Its content; a smaller picture has none yet. */
  data?: string
}

/** Enough to read a label on a photo; a camera gives four times as many points. */
export const longestSide = 2048

/** Smaller photos travel as they are, and so do drawings and pictures of a screen: each point of them counts. */
export const isLarge = ({ mime, size }: PictureFile) => /^image\/(jpe?g|webp)$/.test(mime) && size >= 400_000

/** An iPhone's own kind of photo, which servers and most other devices cannot read. Browsers don't always name it. */
export const isHeic = ({ mime, name = '' }: PictureFile) =>
  /^image\/hei[cf]/.test(mime) || (!mime && /\.hei[cf]$/i.test(name))
