import { codeDetector } from './codeDetector.web'

// A photo's code is found best at about the size of a screen; a small one may need every pixel.
const sizes = [1000, 500, 2000]

export const readQrPicture = async (address: string): Promise<string | undefined> => {
  const [detector, picture] = await Promise.all([
    codeDetector(),
    fetch(address)
      .then((answer) => answer.blob())
      .then((blob) => createImageBitmap(blob)),
  ])
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  for (const size of sizes) {
    const scale = Math.min(1, size / Math.max(picture.width, picture.height))
    canvas.width = Math.max(1, Math.round(picture.width * scale))
    canvas.height = Math.max(1, Math.round(picture.height * scale))
    context.fillStyle = 'white'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const codes = await detector.detect(canvas).catch(() => [])
    const text = codes.find(({ format }) => format === 'qr_code')?.rawValue
    if (text) return text
  }
}
