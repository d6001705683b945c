export interface Picture {
  path: string
  size: number
  mime: string
  /** Its content; a smaller picture has none yet. */
  data?: string
}

/** Enough to read a label on a photo; a camera gives four times as many points. */
export const longestSide = 2048

/** Smaller ones travel as they are, and so do the kinds that not every device can write. */
export const isLarge = ({ mime, size }: Picture) => /^image\/(jpe?g|png|webp)$/.test(mime) && size >= 400_000
