import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, follow, openApp, openArea, openBeside, signIn } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
  await openArea(app.page, 'Бараа, агуулах')
})
afterEach(() => app.close())

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true')
const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true')
const confirm = () => app.page.getByRole('alertdialog').getByRole('button', { name: 'Устгах' }).click()
/** Closes a message, and waits until it has gone: the next one looks the same. */
const close = async () => {
  await button('Хаах').click()
  await app.page.getByRole('alertdialog').waitFor({ state: 'detached' })
}
const openMenu = (name: string) => openBeside(app.page, name)
const sent = async (command: string) => (await app.sent(command)).map(({ parameters }) => parameters)

test('a record of an indicator is added, found, changed and deleted', async () => {
  const { page, forget } = app
  await openMenu('Засвар үйлчилгээ')
  await follow(shown('Тоног төхөөрөмж'))
  await follow(button('Нэмэх'))
  // What stands below a machine belongs to it: a new one has nothing yet.
  assert.equal(await shown('Сүүлийн үзлэг').count(), 0)
  await page.getByTestId('kind').fill('Ачигч')
  await button('Хадгалах').click()
  // Without a name nothing is sent, and what was typed stays.
  await close()
  assert.deepEqual(await sent('kpiIndicatorDataSave'), [])
  assert.equal(await page.getByTestId('kind').inputValue(), 'Ачигч')
  await page.getByTestId('name').fill('Гар ачигч')
  await button('Хадгалах').click()
  await close()
  assert.equal((await sent('kpiIndicatorDataSave')).length, 1)

  await shown('Савлагааны машин').waitFor()
  await page.getByTestId('name').fill('Гар')
  await page.keyboard.press('Enter')
  await shown('Савлагааны машин').waitFor({ state: 'detached' })
  await follow(shown('Гар ачигч'))
  await shown('Сүүлийн үзлэг').waitFor()
  await page.getByTestId('name').fill('Гар ачигч №2')
  await button('Хадгалах').click()
  await close()
  await shown('Гар ачигч №2').waitFor()

  await button('Үйлдэл').click()
  await button('Устгах').click()
  await forget()
  await confirm()
  await shown('Гар ачигч №2').waitFor({ state: 'detached' })
  assert.equal((await sent('kpiIndicatorRemoveData')).length, 1)
})

test('an inspection is filtered for, written, missed a value, saved, seen in the list and deleted', async () => {
  const { page } = app
  const choose = async (field: string, name: string) => {
    await page.getByTestId(field).locator('visible=true').click()
    await page.getByRole('option', { name }).click()
  }
  const first = page.getByTestId('row-0').locator('visible=true')
  await openMenu('Төхөөрөмжийн үзлэг')
  await choose('resultid', 'Ажиллахгүй')
  await button('Болсон').click()
  await first.getByText('Ажиллахгүй').waitFor()

  await follow(button('Нэмэх'))
  await choose('equipmentid', 'Ширээний жин')
  await button('Хадгалах').click()
  await close()
  assert.deepEqual(await sent('kpiIndicatorDataSave'), [])
  await choose('resultid', 'Ажиллахгүй')
  await button('Хадгалах').click()
  await close()
  // The steps of the new request are shown; the list lies two screens below.
  await button('Буцах').click()
  await page.getByTestId('equipmentid').locator('visible=true').waitFor()
  await button('Буцах').click()
  await first.getByText('Ширээний жин').waitFor()

  await first.locator('..').getByRole('button', { name: 'Үйлдэл' }).click()
  await button('Устгах').click()
  await confirm()
  await first.getByText('Ширээний жин').waitFor({ state: 'detached' })
})

test('spare parts wait in the basket of their machine until it is saved', async () => {
  const { page } = app
  const openMachine = () => follow(shown('Сэрээт ачигч №3'))
  const openBasket = () => page.getByRole('button', { name: /^Сагс/ }).locator('visible=true').click()
  await openMenu('Засвар үйлчилгээ')
  await follow(shown('Тоног төхөөрөмж'))
  await openMachine()
  await button('Мөр нэмэх').click()
  await page.getByRole('heading', { name: 'Сэлбэг' }).waitFor()
  await page.getByTestId('name').locator('visible=true').fill('Дугуй')
  await button('Хадгалах').click()
  await openBasket()
  await shown('Дугуй').waitFor()
  await button('Устгах').or(button('Үйлдэл')).first().click()
  await button('Устгах').click()
  await confirm()
  await shown('Шүүлтүүр').waitFor({ state: 'detached' })
  await button('Буцах').click()
  assert.deepEqual(await sent('kpiIndicatorDataSave'), [])
  await button('Хадгалах').click()
  await close()
  await openMachine()
  await openBasket()
  await shown('Дугуй').waitFor()
  assert.equal(await shown('Шүүлтүүр').count(), 0)
})

test('two thousand records are scrolled through, and a failed question can be asked again', async () => {
  const { page, faults } = app
  await openMenu('Төхөөрөмжийн үзлэг')
  await page.getByTestId('row-0').locator('visible=true').hover()
  const pages = async () => (await sent('kpiIndicatorDataList')).map(({ paging }) => paging.offset)
  while ((await pages()).length < 5) {
    await page.mouse.wheel(0, 600)
    await page.waitForTimeout(30)
  }
  assert.deepEqual((await pages()).slice(0, 5), [1, 2, 3, 4, 5])

  await faults([{ command: 'kpiIndicatorDataList', error: { text: 'Түр боломжгүй' } }])
  await button('Шинэчлэх').click()
  await close()
  await faults([])
  await button('Дахин оролдоно уу').click()
  await page.getByTestId('row-0').locator('visible=true').waitFor()
})

test('a damage is repaired once the form for that is saved, and not before', async () => {
  const { page } = app
  const first = page.getByTestId('row-0').locator('visible=true')
  const chooseStatus = async (name: string) => {
    await button('Үйлдэл').first().click()
    await button('Төлөв').click()
    await button(name).click()
  }
  await openMenu('Гэмтэл')
  await chooseStatus('Засвар бүртгэх')
  await page.getByTestId('work').waitFor()
  await button('Буцах').click()
  await first.getByText('Мэдээлсэн').waitFor()
  await chooseStatus('Засвар бүртгэх')
  await page.getByTestId('work').fill('Тоормос сольсон')
  await button('Хадгалах').click()
  await close()
  await first.getByText('Зассан').waitFor()
  await chooseStatus('Дуусгах')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Дуусгах' }).click()
  await close()
  await first.getByText('Хаасан').waitFor()
})

test('a list that does not know which indicator has the record opens the form of its status all the same', async () => {
  const { page } = app
  await openMenu('Гэмтлийн хяналт')
  await button('Төлөв').first().click()
  await button('Засвар бүртгэх').click()
  await page.getByTestId('work').locator('visible=true').fill('Тоормос сольсон')
  await button('Хадгалах').click()
  await close()
  await page.getByTestId('row-0').locator('visible=true').getByText('Зассан').waitFor()
})

test('a step of a request that is done once more changes what it has made', async () => {
  const { page } = app
  const note = page.getByTestId('note').locator('visible=true')
  await openMenu('Төхөөрөмжийн үзлэг')
  await follow(page.getByTestId('row-0').locator('visible=true'))
  await page.getByRole('tab', { name: 'Засвар' }).click()
  for (const [before, text] of [
    ['', 'Түлхүүртэй'],
    ['Түлхүүртэй', 'Түлхүүргүй'],
  ]) {
    await follow(shown('Хүлээлгэн өгөх'))
    assert.equal(await note.inputValue(), before)
    if (!before) {
      await page.getByTestId('employeeid').locator('visible=true').click()
      await page.getByRole('option').nth(2).click()
    }
    await note.fill(text)
    await button('Хадгалах').click()
    await close()
  }
  const [made, changed] = await sent('HANDOVER_002')
  assert.deepEqual([made.id, changed.note], [undefined, 'Түлхүүргүй'])
  assert.deepEqual(
    (await sent('Create_MDRM_velmorant_001')).map(({ trgrecordid }) => trgrecordid),
    [changed.id],
  )
})
