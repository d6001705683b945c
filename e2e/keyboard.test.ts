import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, follow, openApp, openArea, openBeside, rest, signIn, until } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
  await openArea(app.page, 'Борлуулалт')
})
afterEach(() => app.close())

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true').first()

/** Types the moment the field has the focus. */
const enter = async (field: string, text: string) => {
  const box = app.page.getByRole('textbox', { name: field }).first()
  await box.click()
  await app.page.keyboard.type(text)
  assert.equal(await box.inputValue(), text)
}

test('nothing that is typed at once into an amount gets lost', async () => {
  await follow(app.page.getByRole('tab', { name: 'Нэхэмжлэх' }))
  await follow(button('Төлбөр бүртгэх'))
  await enter('Төлж буй дүн', '5000000')
})

test('who writes in the middle of a text goes on there, also after what the text does not take', async () => {
  const { page } = app
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Талбарын загвар')
  await follow(page.getByText('Хоосон', { exact: true }).locator('visible=true'))
  for (const [name, text, typed, whole] of [
    // Of Enter a blank is left, of a letter nothing.
    ['long', 'Эхлэл төгсгөл', '\nдунд ', 'Эхлэл төгсгө дунд л'],
    ['amount', '1500', 'л2', '15020'],
  ]) {
    const box = page.getByTestId(name).locator('visible=true')
    await box.fill(text)
    await box.press('ArrowLeft')
    await page.keyboard.type(typed)
    assert.equal(await box.inputValue(), whole)
  }
})

test('a count in a row can be typed', async () => {
  await openBeside(app.page, 'Каталог')
  await app.page.getByTestId('row-1').getByRole('button', { name: 'Сагс', exact: true }).press('Enter')
  // Another button has come in the pressed one's place.
  await app.page.locator('[data-testid="row-1"] [aria-label="Тоо +"]:focus').waitFor()
  await enter('Тоо', '25')
})

test('goods are counted one after the other with codes, numbers and Enter alone', async () => {
  const { page } = app
  const has = (place: string) => page.locator(`${place}:focus`).waitFor()
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Бараа, агуулах', 'Бараа тоолох')
  await page.getByRole('radio', { name: 'Төв агуулах' }).click()
  await page.getByTestId('barcode').click()
  for (const code of ['8655565850564', '8654661123351']) {
    await has('[data-testid="barcode"]')
    await page.keyboard.type(code)
    await page.keyboard.press('Enter')
    await has('[data-testid="counted"]')
    await page.keyboard.type('70')
    await page.keyboard.press('Enter')
    await has('[data-testid="savebutton_sys"]')
    await page.keyboard.press('Enter')
    await has('[role="alertdialog"] [role="button"]')
    await page.keyboard.press('Enter')
  }
  await has('[data-testid="barcode"]')
  assert.equal((await app.sent('STOCKCOUNT_001')).length, 2)
})

test('Enter can be quicker than the server: what it then finds alone is chosen', async () => {
  const { page } = app
  await follow(button('Нэмэх'))
  const field = page.getByTestId('customerid')
  await field.waitFor()
  await app.faults([{ command: 'PL_MDVIEW_004', held: true }])
  await field.click()
  await page.locator('input:focus').waitFor()
  await page.keyboard.type('Эрдэнэт Үйлс ХХК')
  await page.keyboard.press('Enter')
  await app.faults([])
  await field.getByText('Эрдэнэт Үйлс ХХК').waitFor()
})

test('a code that is scanned right after "successful" is the next record’s, however slow that is to come', async () => {
  const { page } = app
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Бараа, агуулах', 'Бараа тоолох')
  await page.getByRole('radio', { name: 'Төв агуулах' }).click()
  await enter('Баркод', '8655565850564')
  await page.keyboard.press('Enter')
  await enter('Тоолсон', '70')
  await app.faults([{ command: 'PL_MDVIEW_004', delay: 1500 }])
  await button('Хадгалаад дараагийнх').click()
  await page.locator('[role="alertdialog"] [role="button"]:focus').press('Enter')
  await page.keyboard.type('8654661123351')
  await until(async () => (await page.getByTestId('barcode').inputValue()) === '8654661123351')
  await app.faults([])
})

test('a code that is scanned while there is a message does not close it', async () => {
  const { page } = app
  await follow(button('Нэмэх'))
  await page.getByTestId('customerid').waitFor()
  await button('Хадгалах').click()
  const message = page.getByRole('alertdialog')
  await message.locator('[role="button"]:focus').waitFor()
  await page.keyboard.type('8655565850564')
  await page.keyboard.press('Enter')
  await page.waitForTimeout(500)
  assert.equal(await message.count(), 1)
  await page.keyboard.press('Enter')
  await message.waitFor({ state: 'detached' })
})

test('what is typed on a locked box goes into the next one when Tab has led there, and nowhere when it was pressed', async () => {
  const { page } = app
  const box = (name: string) => page.getByTestId(name).locator('visible=true')
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Талбарын загвар')
  await follow(page.getByText('Бөглөсөн', { exact: true }).locator('visible=true'))
  await box('plain2').press('Tab')
  await page.keyboard.type('57')
  assert.equal(await box('input').inputValue(), '57')
  const before = await box('righticon').inputValue()
  await box('input3').click()
  await page.keyboard.type('57')
  assert.equal(await box('righticon').inputValue(), before)
})

test('who adds a last sign to a text that Tab has selected can go on there later', async () => {
  const { page } = app
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Талбарын загвар')
  await follow(page.getByText('Бөглөсөн', { exact: true }).locator('visible=true'))
  const box = page.getByTestId('input').locator('visible=true')
  await box.fill('Таг нь хагарсан')
  await box.press('Shift+Tab')
  for (const key of ['Tab', 'End']) await page.keyboard.press(key)
  // A busy device takes both keys in one go.
  await page.evaluate(() => {
    document.execCommand('insertText', false, '.')
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  })
  await box.click()
  await page.keyboard.type('!')
  assert.equal(await box.inputValue(), 'Таг нь хагарсан.!')
})

test('the page goes along with whoever goes from box to box by Enter', async () => {
  const { page } = app
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Талбарын загвар')
  await follow(page.getByText('Бөглөсөн', { exact: true }).locator('visible=true'))
  await page.getByRole('textbox').locator('visible=true').first().click()
  const focused = () => page.evaluate(() => [document.activeElement!.getBoundingClientRect().top, innerHeight])
  for (let boxes = 0; boxes < 8; boxes++) {
    await page.keyboard.press('Enter')
    const [top, height] = await focused()
    assert.ok(top < height, `${top} of ${height}`)
  }
})

test('the way back leads to the row that had the focus', async () => {
  const row = app.page.getByTestId('row-2').locator('visible=true')
  await row.focus()
  await app.page.keyboard.press('Enter')
  await app.page.getByText('Төлбөрийн хэлбэр:').waitFor()
  await app.page.keyboard.press('Escape')
  await app.page.locator('[data-testid="row-2"]:focus').waitFor()
})

test('Tab goes from row to row as they are seen, also after scrolling', async () => {
  const { page } = app
  await page.mouse.move(200, 500)
  for (const way of [4000, -1500]) {
    await page.mouse.wheel(0, way)
    await rest(page)
  }
  await page.getByRole('searchbox').focus()
  // Some above those in sight are there already.
  const drawn = page.locator('[data-testid^="row-"]').locator('visible=true')
  const first = Math.min(
    ...(await drawn.evaluateAll((rows) => rows.map((row) => Number(row.getAttribute('data-testid')!.slice(4))))),
  )
  const rows: number[] = []
  while (rows.length < 15) {
    await page.keyboard.press('Tab')
    const row = await page.evaluate(() => document.activeElement?.getAttribute('data-testid')?.match(/^row-(\d+)/)?.[1])
    if (row) rows.push(Number(row))
    await page.waitForTimeout(30)
  }
  assert.deepEqual(
    rows,
    rows.map((_, place) => first + place),
  )
})

test('in rows that hold buttons Tab stops only where something can be pressed', async () => {
  await openBeside(app.page, 'Каталог')
  await app.page.getByTestId('row-1').getByRole('button', { name: 'Сагс', exact: true }).focus()
  for (let presses = 0; presses < 9; presses++) {
    await app.page.keyboard.press('Tab')
    assert.equal(await app.page.locator('[role="presentation"]:focus').count(), 0)
  }
})

test('rows to pick from are one stop each, beside their pictures; the way back to the form comes before them', async () => {
  const { page } = app
  await openBeside(page, 'Шинэ захиалга')
  await follow(button('Жагсаалтаас сонгох'))
  const rows = page.getByRole('checkbox').locator('visible=true')
  await rows.first().focus()
  const name = await page.evaluate(() => document.activeElement!.getAttribute('aria-label'))
  await page.keyboard.press(' ')
  await page.locator('[role="checkbox"][aria-checked="true"]:focus').waitFor()
  await page.keyboard.press('Tab')
  // It says whose picture it is.
  const title = await page
    .locator('[aria-label="Зураг"]:focus')
    .evaluate((picture) => document.getElementById(picture.getAttribute('aria-describedby')!)!.textContent!)
  assert.ok(title && name!.includes(title))
  await page.keyboard.press('Tab')
  assert.ok(await rows.nth(1).evaluate((row) => row === document.activeElement))
  await page.getByRole('searchbox').locator('visible=true').focus()
  await page.keyboard.press('Shift+Tab')
  assert.equal(await page.evaluate(() => document.activeElement!.textContent), 'Болсон')
})

/** Waits until the focus stands there. */
const focused = (selector: string) => app.page.locator(`${selector}:focus`).waitFor()
/** Presses Tab until a button or tab with that name has the focus, past nothing that is out of reach. */
const tabTo = async (name: string) => {
  for (let presses = 0; presses < 60; presses++) {
    await app.page.keyboard.press('Tab')
    const now = await app.page.evaluate(() => {
      const { activeElement } = document
      return activeElement?.ariaLabel ?? activeElement?.textContent
    })
    // Icons are letters too.
    if (now?.endsWith(name)) return
  }
  assert.fail(`Tab never comes to ${name}`)
}

test('the keyboard alone leads through menu, list, form and questions, and is never lost', async () => {
  const { keyboard } = app.page
  const enter = (name: string) => tabTo(name).then(() => keyboard.press('Enter'))
  await focused('h1')
  await keyboard.press('Shift+Tab')
  await keyboard.press('Enter')
  await focused('[role="navigation"]')
  for (const name of ['Каталог', 'Гарах', 'Хаах', 'Нүүр']) await tabTo(name)
  await keyboard.press('Escape')
  await focused('[aria-label="Цэс"]')

  // The rows have no end, the ways past them come first.
  await enter('Нэмэх')
  await app.page.getByTestId('customerid').waitFor()
  await focused('h1')
  await enter('Хадгалах')
  // What is missing is told at its field.
  await focused('[role="alertdialog"] [role="button"]')
  await app.page.getByRole('alertdialog').getByText('утга хоосон байна').waitFor()
  await keyboard.press('Escape')
  const field = app.page.locator('[data-testid="customerid"]:focus')
  await field.waitFor()
  const complaint = await field.getAttribute('aria-describedby')
  assert.match((await app.page.locator(`[id="${complaint}"]`).textContent())!, /^Харилцагч/)

  // The arrow keys mark a row of the lookup, and say which.
  await keyboard.press('Enter')
  await focused('input')
  await app.page.getByRole('option', { name: /^Анар гуанз/ }).waitFor()
  await keyboard.type('zzz')
  await app.page.locator('[aria-live="polite"]').getByText('Мэдээлэл олдсонгүй').waitFor()
  // Whoever has emptied the box writes there.
  await app.page.getByRole('dialog').getByRole('button', { name: 'Арилгах' }).click()
  await keyboard.type('анар гуанз')
  const marked = () => app.page.locator('input:focus').getAttribute('aria-activedescendant')
  await until(async () => /^Анар гуанз/.test((await app.page.locator(`[id="${await marked()}"]`).textContent())!))
  await keyboard.press('Enter')
  await field.getByText('Анар гуанз').waitFor()

  // Enter alone gives nothing up.
  const question = app.page.getByRole('alertdialog').filter({ hasText: 'хадгалагдаагүй байна' })
  await enter('Буцах')
  await focused('[role="alertdialog"] [role="button"]')
  // Whoever has zoomed the page to twice its size sees both answers.
  await app.page.setViewportSize({ width: 195, height: 422 })
  await until(async () => {
    const box = await question.getByRole('button', { name: 'Гарах' }).boundingBox()
    return box!.x + box!.width < 195
  })
  await keyboard.press('Enter')
  await question.waitFor({ state: 'detached' })
  await app.page.getByTestId('customerid').getByText('Анар гуанз').waitFor()
})

const onPhone = async (viewport: { width: number; height: number }) => {
  const phone = await app.page.context().browser()!.newContext({
    viewport,
    isMobile: true,
    hasTouch: true,
    locale: 'mn-MN',
  })
  const page = await phone.newPage()
  app = { ...app, page }
  await page.goto(app.address)
  await signIn(page)
  return page
}

test('on a phone the menus below leave their room to whoever types, until the keyboard has gone', async () => {
  const size = { width: 390, height: 844 }
  const page = await onPhone(size)
  await button('Борлуулалт').tap()
  await button('Нэмэх').tap()
  const menus = page.getByRole('tablist').filter({ has: page.getByRole('tab', { name: 'Нэхэмжлэх' }) })
  await page.locator('textarea').tap()
  await menus.waitFor()
  await page.setViewportSize({ ...size, height: 450 })
  await menus.waitFor({ state: 'hidden' })
  await button('Хадгалах').tap()
  await page.getByRole('alertdialog').getByText('утга хоосон байна').waitFor()
  assert.equal(await menus.isVisible(), false)
  await page.setViewportSize(size)
  await menus.waitFor()
})

test('a comment can be written where the keyboard leaves less height than width', async () => {
  const page = await onPhone({ width: 360, height: 616 })
  await openArea(page, 'Хүсэлт')
  await follow(page.getByTestId('row-0'))
  const box = page.getByTestId('comment-input')
  await box.tap()
  await page.setViewportSize({ width: 360, height: 316 })
  await rest(page)
  await page.keyboard.type('Зөвшөөрнө')
  assert.equal(await box.inputValue(), 'Зөвшөөрнө')
})
