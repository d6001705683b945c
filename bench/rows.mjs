/*
 * Measures the work of opening a form with 1,280 rows and of deleting one. A route swells the
 * order's answer on its way to the page, then each round opens the form, deletes a row and leaves.
 * The meter is read until the page is calm, and the first round is dropped.
 */
import { pack, unpack } from '../sample-server/protocol/codec.ts'
import { median } from './median.mjs'
import { openMeter } from './work.mjs'

const rows = 1280
const runs = 3

/** An order gets its row again and again. */
const fillOrder = (page) =>
  page.route('**/runJsonz', async (route) => {
    if (unpack(route.request().postData()).request.command !== 'ORDER_004') return route.continue()
    const content = unpack(await (await route.fetch()).text())
    const order = content.response.result
    // Copies of the first line; the index appended to its id keeps the ids distinct.
    order.lines = Object.fromEntries(
      Array.from({ length: rows }, (_, at) => [at, { ...order.lines[0], id: `${order.lines[0].id}${at}` }]),
    )
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })

/** What the page works until nothing more comes, however long that goes on behind what the user sees. */
export const measure = async (page) => {
  const worked = await openMeter(page)
  const untilStill = async () => {
    let sum = 0
    // Ends after three readings in a row below 5: 40, 3, 6, 1, 0, 2 resets at the 6 and gives 52.
    for (let calm = 0; calm < 3; ) {
      await page.waitForTimeout(100)
      const more = await worked()
      sum += more
      calm = more < 5 ? calm + 1 : 0
    }
    return sum
  }
  const press = (name) => page.getByText(name, { exact: true }).filter({ visible: true }).last().click()
  const openMenu = () => page.getByRole('button', { name: 'Үйлдэл' }).filter({ visible: true }).first().click()
  await fillOrder(page)
  await press('Борлуулалт')
  const [openings, removals] = [[], []]
  for (let run = 0; run <= runs; run++) {
    await openMenu()
    // Its sum is dropped, so the menu's work stays out of the opening.
    await untilStill()
    await press('Засах')
    openings.push(await untilStill())
    await openMenu()
    await press('Устгах')
    await untilStill()
    await press('Устгах')
    removals.push(await untilStill())
    await page.getByRole('button', { name: 'Буцах' }).first().click()
    // The last answer is the one that goes on.
    await page.getByRole('alertdialog').getByRole('button').last().click()
    await untilStill()
  }
  return { opened: median(openings.slice(1)), removed: median(removals.slice(1)) }
}
