import assert from 'node:assert/strict'
import { test } from 'node:test'
import { follow, goBack, openApp, openArea, rest, signIn } from './app.ts'

test('five products of the catalogue become an order; one that is refused keeps them all', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  await signIn(page)
  await openArea(page, 'Борлуулалт', 'Каталог')
  const lowest = () => page.getByTestId('row-4').boundingBox()
  await page.getByTestId('row-4').waitFor()
  await rest(page)
  const before = await lowest()
  for (const row of [0, 1, 2, 3, 4]) {
    await page.getByTestId(`row-${row}`).getByRole('button', { name: 'Сагс', exact: true }).click()
  }
  // Nothing moves under the finger that presses one after the other.
  assert.deepEqual(await lowest(), before)
  await button('Сагс: 5').waitFor()
  await button('Сагснаас захиалах').click()
  await page.getByTestId('customerid').click()
  await page.getByText('Анар гуанз', { exact: true }).locator('visible=true').first().click()
  await app.faults([{ command: 'BASKETORDER_001', error: { text: 'Үлдэгдэл хүрэлцэхгүй' }, times: 1 }])
  await button('Захиалах').click()
  const refusal = page.getByRole('alertdialog').filter({ hasText: 'Үлдэгдэл хүрэлцэхгүй' })
  await refusal.getByRole('button').last().click()
  await button('Захиалах').click()
  await page.getByRole('alertdialog').filter({ hasText: 'Захиалга бүртгэгдлээ' }).waitFor()
  const orders = (await app.sent('BASKETORDER_001')).map(({ parameters }) => Object.keys(parameters.lines).length)
  assert.deepEqual(orders, [5, 5])
})

test('what is changed in an order from the basket is what is ordered, and the basket follows it', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  await signIn(page)
  await openArea(page, 'Борлуулалт', 'Каталог')
  for (const row of [0, 1, 2, 3]) {
    await page.getByTestId(`row-${row}`).getByRole('button', { name: 'Сагс', exact: true }).click()
  }
  // One has a page of its own, with a count as well.
  await follow(page.getByTestId('row-2').getByText('Ааруултай чихэр 250 г'))
  await button('Тоо +').click()
  await goBack(page)
  const order = () => follow(button('Сагснаас захиалах'))
  const line = (row: number) => page.locator('main').locator('visible=true').getByTestId(`row-${row}`).last()
  await order()
  await line(0).getByRole('textbox').fill('9')
  await line(3).getByRole('button', { name: 'Тоо −', exact: true }).click()
  await line(3).waitFor({ state: 'hidden' })
  await line(1).locator('..').getByRole('button', { name: 'Үйлдэл' }).click()
  await page.getByText('Устгах', { exact: true }).locator('visible=true').last().click()
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await line(2).waitFor({ state: 'hidden' })
  await goBack(page)
  await button('Сагс: 2').waitFor()
  assert.equal(await page.getByTestId('row-0').getByRole('textbox').inputValue(), '9')
  await order()
  await page.getByTestId('customerid').click()
  await page.getByText('Анар гуанз', { exact: true }).locator('visible=true').first().click()
  await button('Захиалах').click()
  await page.getByRole('alertdialog').filter({ hasText: 'Захиалга бүртгэгдлээ' }).waitFor()
  const [{ parameters }] = await app.sent('BASKETORDER_001')
  const quantities = Object.values<any>(parameters.lines).map(({ quantity }) => Number(quantity))
  assert.deepEqual(quantities, [9, 2])
})
