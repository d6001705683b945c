// Draws every picture of assets/ from the SVG beside it: `node scripts/pictures.mjs [name …]`. Needs Chromium.
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'

const wanted = process.argv.slice(2)
const folders = ['assets', 'assets/images']
const browser = await chromium.launch({ executablePath: await findChromium() })
const page = await browser.newPage()
for (const folder of folders) {
  for (const file of readdirSync(folder).filter((name) => name.endsWith('.svg'))) {
    const name = basename(file, '.svg')
    if (wanted.length && !wanted.includes(name)) continue
    const svg = readFileSync(join(folder, file), 'utf8')
    const [width, height] = ['width', 'height'].map((side) =>
      Number(new RegExp(`<svg[^>]* ${side}="(\\d+)"`).exec(svg)[1]),
    )
    await page.setViewportSize({ width, height })
    await page.setContent(`<style>body{margin:0}svg{display:block}</style>${svg}`)
    const path = join(folder, `${name}.png`)
    await page.screenshot({ path, omitBackground: true })
    console.log(path)
  }
}
await browser.close()
