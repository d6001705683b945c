/**
 * How fast a form of 500 fields is, in milliseconds: `open` from the press to the painted screen, `complete` until its last
 * field is drawn too, `key` from a key to its letter on the screen. The page shows the signed-in user's first menu, in
 * Mongolian. Medians; what a metadata request takes is left out, since the first opening is not counted.
 */
export const measureForm = async (page, { runs = 7, keys = 30 } = {}) => {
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

const median = (numbers) => Math.round([...numbers].sort((one, other) => one - other)[numbers.length >> 1] * 10) / 10

/** Runs in the page. */
const watch = () => {
  const afterFrame = () =>
    new Promise((resolve) =>
      requestAnimationFrame((start) => {
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = () => resolve({ start: performance.now() - start, end: performance.now() })
        port2.postMessage(0)
      }),
    )
  const until = async (isThere) => {
    for (;;) {
      const { end } = await afterFrame()
      if (isThere()) return end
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
      window.keyPainted = afterFrame().then(({ end }) => end - timeStamp)
    },
    true,
  )
}
