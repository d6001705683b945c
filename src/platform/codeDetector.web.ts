interface FoundCode {
  rawValue: string
  /** Such as "qr_code" or "ean_13". */
  format: string
}
interface Detector {
  detect(picture: HTMLCanvasElement | HTMLVideoElement): Promise<FoundCode[]>
}
type Own = { new (): Detector; getSupportedFormats(): Promise<string[]> } | undefined

/** Some browsers read codes of all kinds by themselves; in the others QR codes are read here. */
export const codeDetector = async (): Promise<Detector> => {
  const Own = (globalThis as { BarcodeDetector?: Own }).BarcodeDetector
  const formats = (await Own?.getSupportedFormats().catch(() => [])) ?? []
  if (Own && formats.includes('qr_code')) return new Own()
  const { BarcodeDetector } = await import('qr/decode.js')
  return new BarcodeDetector()
}
