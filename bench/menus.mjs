import { median } from './median.mjs'

/** From the press on a menu to its drawn list; the first opening, which fetches the metadata, does not count. */
export const measure = async (page) => {
  const tries = []
  for (let run = 0; run < 8; run++) {
    const tile = page.getByRole('button', { name: 'Ажилтнууд', exact: true }).filter({ visible: true }).first()
    await tile.waitFor()
    await page.waitForTimeout(300)
    tries.push(
      await tile.evaluate(async (element) => {
        const start = performance.now()
        element.click()
        while (!document.querySelector('[data-testid="fullname"]')) await new Promise(requestAnimationFrame)
        while (!document.querySelector('[data-testid="row-3"]')) await new Promise(requestAnimationFrame)
        await new Promise(requestAnimationFrame)
        return performance.now() - start
      }),
    )
    await page.getByRole('button', { name: 'Буцах' }).first().click()
  }
  return { opened: median(tries.slice(1)) }
}
