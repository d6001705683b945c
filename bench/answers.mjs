/*
 * Measures in the browser page how long `decodeAnswer` and `JSON.parse` take on a packed answer of
 * 3,000 rows. Codec and fflate travel as data URLs, and the page imports the codec from the
 * address it is handed.
 */
import { readFileSync } from 'node:fs'
import { stripTypeScriptTypes } from 'node:module'
import { median } from './median.mjs'

const asModule = (source) => `data:text/javascript;base64,${Buffer.from(source).toString('base64')}`

/** The app's own codec on a list's answer of half a megabyte. */
export const measure = async (page) => {
  const fflate = asModule(readFileSync('node_modules/fflate/esm/browser.js', 'utf8'))
  // A module loaded from a data URL can't resolve a bare package name, so the import gets fflate's
  // own data URL.
  const codec = stripTypeScriptTypes(readFileSync('src/core/request/codec.ts', 'utf8')).replace(
    "'fflate'",
    `'${fflate}'`,
  )
  const tries = await page.evaluate(async (address) => {
    const { decodeAnswer, ecomZ } = await import(address)
    const rows = Array.from({ length: 3000 }, (_, index) => [
      index,
      {
        id: `16${Math.sin(index)}`,
        code: `ЗХ-${index}`,
        customername: `Харилцагч ${index % 311}`,
        amount: `${index * 917}`,
        note: 'Хүргэлтийн хаяг тодруулах',
      },
    ])
    const answer = { response: { status: 'success', result: Object.fromEntries(rows) } }
    const size = new TextEncoder().encode(JSON.stringify(answer)).length
    if (size < 500_000) throw new Error(`The answer is too small: ${size}`)
    // Packed once, before the clock starts: only decoding and parsing count.
    const packed = ecomZ(answer)
    return Array.from({ length: 15 }, () => {
      const start = performance.now()
      JSON.parse(decodeAnswer(packed))
      return performance.now() - start
    })
  }, asModule(codec))
  return { decoded: median(tries) }
}
