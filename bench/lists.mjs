import { median } from './median.mjs'

const rows = 10_000
const runs = 7

/** The longest frame of a second in which the user flings through a list of 10,000 orders. */
export const measure = async (page) => {
  await page.getByText('Борлуулалт', { exact: true }).filter({ visible: true }).first().click()
  await page.getByText('ЗХ-', { exact: false }).first().waitFor()
  await page.evaluate(loadAll, rows)
  const longest = []
  for (let run = 0; run < runs; run++) {
    await page.waitForTimeout(300)
    longest.push(await page.evaluate(fling, { from: run / runs, speed: 8000 }))
  }
  return { longestFrame: median(longest) }
}

/** Runs in the page: reads to the end of the list, as far as its pages go. */
const loadAll = async (rows) => {
  let list = document.querySelector('[data-testid="row-0"]')
  while (!/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement
  window.list = list
  const last = () =>
    Math.max(...[...list.querySelectorAll('[data-testid^="row-"]')].map((row) => +row.dataset.testid.slice(4)))
  while (last() < rows - 1) {
    list.scrollTop = list.scrollHeight
    await new Promise((drawn) => setTimeout(drawn, 10))
  }
}

/** Runs in the page: a second of scrolling, so many points a second. */
const fling = async ({ from, speed }) => {
  const { list } = window
  list.scrollTop = from * (list.scrollHeight - 2 * speed)
  await new Promise((drawn) => setTimeout(drawn, 500))
  const nextFrame = () => new Promise(requestAnimationFrame)
  // The frame after a rest comes late by itself.
  await nextFrame()
  const start = await nextFrame()
  let before = start
  let longest = 0
  while (before - start < 1000) {
    const now = await nextFrame()
    longest = Math.max(longest, now - before)
    list.scrollTop += ((now - before) * speed) / 1000
    before = now
  }
  return longest
}
