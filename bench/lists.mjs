import { median } from './median.mjs'

const rows = 10_000

/** A look of each family: rows, people, posts, goods, parents, tiles, masonry, cards in one line and in two, a carousel, a day. */
const looks = [
  'DVtheme113',
  'DVtheme121',
  'DVtheme72',
  'ProductListW',
  'DVtheme142',
  'DVtheme30',
  'DVtheme156',
  'DVtheme154',
  'CardLinkW',
  'CarouselCard',
  'DVtheme119',
]

/**
 * The longest frame of a second in which the user flings through a list of 10,000 orders, and the same for the slowest
 * of other looks. `--look NAME` takes another template of the showcase in their place.
 */
export const measure = async (page, app, { look }) => {
  await page.getByText('Борлуулалт', { exact: true }).filter({ visible: true }).first().click()
  await page.getByText('ЗХ-', { exact: false }).first().waitFor()
  await page.evaluate(findList)
  await page.evaluate(loadAll, rows)
  const longestFrame = await flung(page, 7)
  const others = []
  for (const name of look ? [look] : looks) {
    await page.goto('about:blank')
    await page.goto(`${app.address}/#showcase/templates/${name}/screen/${rows}`)
    await page.getByTestId('row-0').waitFor()
    await page.evaluate(findList)
    others.push(await flung(page, 3))
  }
  return { longestFrame, otherLooks: Math.max(...others) }
}

const flung = async (page, runs) => {
  const longest = []
  for (let run = 0; run < runs; run++) {
    await page.waitForTimeout(300)
    longest.push(await page.evaluate(fling, { from: run / runs, speed: 8000 }))
  }
  return median(longest)
}

/** Runs in the page: notes what scrolls the rows, and which way. */
const findList = () => {
  const scrolls = (element, side) =>
    /auto|scroll/.test(getComputedStyle(element)[`overflow${side === 'Top' ? 'Y' : 'X'}`]) &&
    element[side === 'Top' ? 'scrollHeight' : 'scrollWidth'] >
      element[side === 'Top' ? 'clientHeight' : 'clientWidth'] + 1
  for (let list = document.querySelector('[data-testid="row-0"]'); list; list = list.parentElement) {
    const side = ['Top', 'Left'].find((each) => scrolls(list, each))
    if (side) {
      Object.assign(window, { list, side })
      return
    }
  }
}

/** Runs in the page: reads to the end of the list, as far as its pages go. */
const loadAll = async (rows) => {
  const { list } = window
  const last = () =>
    Math.max(...[...list.querySelectorAll('[data-testid^="row-"]')].map((row) => +row.dataset.testid.slice(4)))
  while (last() < rows - 1) {
    list.scrollTop = list.scrollHeight
    await new Promise((drawn) => setTimeout(drawn, 10))
  }
}

/** Runs in the page: a second of scrolling, so many points a second. */
const fling = async ({ from, speed }) => {
  const { list, side } = window
  const place = `scroll${side}`
  list[place] = from * (list[side === 'Top' ? 'scrollHeight' : 'scrollWidth'] - 2 * speed)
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
    list[place] += ((now - before) * speed) / 1000
    before = now
  }
  return longest
}
