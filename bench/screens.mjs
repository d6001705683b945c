import { pack, unpack } from '../sample-server/protocol/codec.ts'
import { median } from './median.mjs'
import { openMeter } from './work.mjs'

const runs = 6
const markers = 500
const sections = 60

const commandOf = (request) => request.url().endsWith('/runJsonz') && unpack(request.postData()).request.command

/** Runs in the page: from the press on an entry until what it opens is painted. */
const opening = async (entry, selector) => {
  const start = performance.now()
  entry.click()
  while (!document.querySelector(selector)) await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  return performance.now() - start
}

/** The first opening, which fetches the metadata and the code, does not count. */
const opened = async (page, name, selector, isInMenu = true) => {
  const tries = []
  for (let run = 0; run <= runs; run++) {
    if (isInMenu) await page.getByRole('button', { name: 'Цэс' }).locator('visible=true').first().click()
    const entry = page.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
    await entry.waitFor()
    await page.waitForTimeout(300)
    tries.push(await entry.evaluate(opening, selector))
    await page.goBack()
  }
  return median(tries.slice(1))
}

/** The list of the map gets as many places as a large company has customers. */
const fillMap = (page) =>
  page.route('**/runJsonz', async (route) => {
    const answer = await route.fetch()
    const content = unpack(await answer.text())
    const rows = Object.values(content.response?.result ?? {})
    const places = rows.filter((row) => row?.coordinate)
    if (commandOf(route.request()) !== 'PL_MDVIEW_004' || !places.length) return route.fulfill({ response: answer })
    const result = Object.fromEntries(
      Array.from({ length: markers }, (_, index) => {
        const row = places[index % places.length]
        const [latitude, longitude] = String(row.coordinate)
          .split(/[,|]\s*/)
          .map(Number)
        const away = 0.0004 * Math.floor(index / places.length)
        return [index, { ...row, id: `${row.id}${index}`, coordinate: `${latitude + away}, ${longitude + away}` }]
      }),
    )
    content.response.result = { ...content.response.result, ...result }
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })

/** The page gets the last of its sections again and again. */
const fillPage = (page) =>
  page.route('**/runJsonz', async (route) => {
    if (commandOf(route.request()) !== 'layoutHdr_004') return route.continue()
    const content = unpack(await (await route.fetch()).text())
    const header = content.response.result
    const section = Object.values(header.meta_bp_layout_section).at(-1)
    header.meta_bp_layout_section = Object.fromEntries(
      Array.from({ length: sections }, (_, code) => [code, { ...section, id: section.id + code, code, tabname: null }]),
    )
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })

/** What scripts work until all sections of a long page are drawn: with each one more, the page must not begin anew. */
const longPage = async (page) => {
  const worked = await openMeter(page, 'ScriptDuration')
  await fillPage(page)
  await page.getByRole('button', { name: 'Цэс' }).locator('visible=true').first().click()
  await page.waitForTimeout(500)
  await worked()
  await page.getByRole('button', { name: 'Борлуулалтын самбар', exact: true }).click()
  // Looked for now and then: to search so long a page without a rest would be most of the work.
  await page.waitForFunction(
    (count) => document.querySelectorAll('[role=region] [data-testid="row-0"]').length >= count,
    sections,
    { polling: 200 },
  )
  const took = await worked()
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.goBack()
  return took
}

/** Runs in the page: a photo as cameras give them, of some megabytes. */
const takePhoto = async () => {
  const canvas = new OffscreenCanvas(4000, 3000)
  const context = canvas.getContext('2d')
  for (let dot = 0; dot < 60_000; dot++) {
    context.fillStyle = `hsl(${(dot * 47) % 360} 60% ${30 + (dot % 50)}%)`
    context.fillRect((dot * 7919) % 4000, (dot * 104_729) % 3000, 60, 40)
  }
  const bytes = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 })).arrayBuffer())
  let text = ''
  for (let at = 0; at < bytes.length; at += 30_000) text += String.fromCharCode(...bytes.subarray(at, at + 30_000))
  return btoa(text)
}

/** From the choice of a photo to the request that carries it, made smaller. */
const sentPhoto = async (page) => {
  await page.getByRole('button', { name: 'Хүсэлт', exact: true }).click()
  await page.getByTestId('row-0').first().click()
  const buffer = Buffer.from(await page.evaluate(takePhoto), 'base64')
  const tries = []
  for (let run = 0; run < 4; run++) {
    await page.getByRole('button', { name: 'Файл хавсаргах' }).click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('dialog').getByText('Файл хавсаргах').click()
    const window = await chooser
    const sent = page.waitForRequest((request) => commandOf(request) === 'FILE_CREATE_001').then(() => Date.now())
    await page.evaluate(() =>
      addEventListener('change', () => (window.chosenAt = Date.now()), { capture: true, once: true }),
    )
    await window.setFiles({ name: `photo${run}.jpg`, mimeType: 'image/jpeg', buffer })
    tries.push((await sent) - (await page.evaluate(() => window.chosenAt)))
    await page.getByRole('progressbar', { name: /^Илгээж байна/ }).waitFor({ state: 'detached' })
  }
  return median(tries.slice(1))
}

/** Screens that bring a part of the app of their own. */
export const measure = async (page) => {
  const layout = await opened(page, 'Өнөөдөр', '[role=region]', false)
  await page.getByRole('button', { name: 'Борлуулалт', exact: true }).click()
  const dashboard = await opened(page, 'Борлуулалтын хяналт', 'canvas, svg[role]')
  const long = await longPage(page)
  await fillMap(page)
  const map = await opened(page, 'Харилцагчийн байршил', `.leaflet-marker-icon:nth-of-type(${markers})`)
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.goBack()
  return { layout, long, dashboard, map, photo: await sentPhoto(page) }
}
