import { median } from './median.mjs'

const runs = 7
const keys = 30

/**
 * A form of 500 fields: `open` from the press to the painted screen, `complete` until its last field is drawn too, `key` from
 * a key to its letter on the screen. The first opening, which fetches the metadata, does not count.
 */
export const measure = async (page) => {
  const press = (name) => page.getByText(name, { exact: true }).filter({ visible: true }).first().click()
  await press('Бараа, агуулах')
  await page.getByRole('button', { name: 'Цэс' }).click()
  await press('Үзлэг')
  const add = page.getByRole('button', { name: 'Нэмэх' }).last()
  await add.waitFor()
  await page.evaluate(watch)

  const openings = []
  for (let run = 0; run <= runs; run++) {
    await page.waitForTimeout(300)
    await add.click()
    openings.push(await page.evaluate(() => window.formOpened))
    if (run < runs) await page.getByRole('button', { name: 'Буцах' }).first().click()
  }
  openings.shift()

  const field = page.getByRole('textbox', { name: 'Хүлээн авах хэсэг: зөрчил', exact: true })
  await field.click()
  const typed = []
  for (let key = 0; key < keys; key++) {
    await page.keyboard.press('KeyA')
    typed.push(await page.evaluate(() => window.keyPainted))
    await page.waitForTimeout(30)
  }
  return {
    open: median(openings.map(({ open }) => open)),
    complete: median(openings.map(({ complete }) => complete)),
    key: median(typed),
  }
}

/** Runs in the page. */
const watch = () => {
  const afterFrame = () =>
    new Promise((resolve) =>
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = () => resolve(performance.now())
        port2.postMessage(0)
      }),
    )
  const until = async (isThere) => {
    for (;;) {
      const painted = await afterFrame()
      if (isThere()) return painted
    }
  }
  addEventListener(
    'click',
    ({ timeStamp }) => {
      const has = (field) => () => !!document.querySelector(`[data-testid="${field}"]`)
      window.formOpened = (async () => ({
        open: (await until(has('warehouseid'))) - timeStamp,
        complete: (await until(has('p25q20'))) - timeStamp,
      }))()
    },
    true,
  )
  addEventListener(
    'keydown',
    ({ timeStamp }) => {
      window.keyPainted = afterFrame().then((painted) => painted - timeStamp)
    },
    true,
  )
}
