import { readdirSync, readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { median } from './median.mjs'

const folder = 'dist/web/_expo/static/js/web'

/** Size of the first script bundle in megabytes, and the time from its start to the end of what the splash covers. */
export const measure = async (page, { address }) => {
  const bundle = readdirSync(folder).find((name) => name.startsWith('index-'))
  const works = []
  for (let run = 0; run < 5; run++) {
    const context = await page.context().browser().newContext()
    const start = await context.newPage()
    await start.goto(address)
    works.push(
      await start.evaluate(async () => {
        while (!performance.getEntriesByName('app-started').length) await new Promise(requestAnimationFrame)
        const script = performance.getEntriesByType('resource').find(({ name }) => name.includes('/index-'))
        return performance.getEntriesByName('app-started')[0].startTime - script.responseEnd
      }),
    )
    await context.close()
  }
  return { bundle: gzipSync(readFileSync(`${folder}/${bundle}`)).length / 1e6, work: median(works) }
}
