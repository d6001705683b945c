import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome']
const usual = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]
const runs = (file) => {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}
const downloaded = async () => (await import('playwright-core')).chromium.executablePath()

/** The path of a Chromium on this machine (the setting CHROMIUM names one), or nothing. */
export const findChromium = async () => {
  const own = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)))
  const found = [process.env.CHROMIUM, ...own, ...usual].find((file) => file && runs(file))
  if (found) return found
  const download = await downloaded().catch(() => undefined)
  return download && runs(download) ? download : undefined
}
