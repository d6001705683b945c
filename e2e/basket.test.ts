import assert from 'node:assert/strict'
import { test } from 'node:test'
import { openApp, openArea, rest, signIn } from './app.ts'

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
