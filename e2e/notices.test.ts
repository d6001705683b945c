import assert from 'node:assert/strict'
import { test } from 'node:test'
import { metaId } from '../sample-server/metadata/ids.ts'
import { rowsOf, testClient } from '../sample-server/testClient.ts'
import { type App, follow, openApp, openArea, rest, signIn, until } from './app.ts'

/** Sends from the page on which people try this. */
const sender = ({ address }: App) => {
  const post = (user: string, what: Record<string, string>) =>
    fetch(`${address}/send`, { method: 'POST', body: new URLSearchParams({ user, ...what }) })
  const idOf = async (name: string) => {
    const html = await (await fetch(`${address}/send`)).text()
    return new RegExp(`value="(\\d+)"[^>]*>(● )?${name}<`).exec(html)![1]
  }
  const isOpen = async (name: string) => (await (await fetch(`${address}/send`)).text()).includes(`● ${name}`)
  return { post, idOf, isOpen }
}

/** Somebody who asks the user `bold` for leave. */
const colleague = (app: App) => {
  const other = testClient(() => app.address)
  const idIn = async (table: string, name: string) => {
    const { result } = await other.page(metaId(`choices of ${table}`), {
      name: [{ operator: 'LIKE', operand: `%${name}%` }],
    })
    return rowsOf(result)[0].id
  }
  const ask = async (reason: string): Promise<string> => {
    const { result: asking } = await other.signIn('tuya')
    const { status, result } = await other.call('LEAVE_001', {
      employeeid: asking.employeeid,
      kindid: await idIn('leavekind', 'Чөлөө'),
      startdate: '2030-05-06',
      enddate: '2030-05-07',
      reason,
      approverid: await idIn('employee', 'Тэмүүлэн'),
    })
    assert.equal(status, 'success')
    return result.id
  }
  return { ask, takeBack: (id: string) => other.call('LEAVE_005', { id }) }
}

test('a request reaches its approver as a notice, and a press opens it', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page)
  await until(() => sender(app).isOpen('М.Тэмүүлэн'))
  const { ask, takeBack } = colleague(app)
  // However much is written in it, the page stays in sight, and so does the button that closes it.
  await ask(`https://example.mn/${'long'.repeat(20)} ${'Гэр бүлийн шалтгаан. '.repeat(300)}`)
  const notice = page.getByRole('status').filter({ hasText: 'Гэр бүлийн шалтгаан' })
  await notice.waitFor()
  assert.ok((await notice.boundingBox())!.height < 250)
  const closing = notice.getByRole('button', { name: 'Хаах' })
  assert.ok((await closing.boundingBox())!.x < 390 - 44)
  await closing.click()
  await ask('Сургуулийн баяр')
  await page.getByText('Чөлөөний хүсэлт, Сургуулийн баяр').click()
  await page.getByText('2030-05-06').first().waitFor()
  assert.equal((await app.sent('readNtfNotification_002')).length, 1)
  // A press in the next moment, on the same spot, would count as the second half of a double one.
  await rest(page)
  await takeBack(await ask('Эргэлзсэн'))
  await page.getByText('Чөлөөний хүсэлт, Эргэлзсэн').click()
  await page.getByRole('alertdialog').getByText('Бичлэг олдсонгүй').waitFor()
})

test('a notice that meets an ended session over a half-filled form: both are there after the sign-in', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page)
  await until(() => sender(app).isOpen('М.Тэмүүлэн'))
  await page.getByRole('button', { name: 'Чөлөө хүсэх' }).click()
  await page.getByTestId('reason').fill('Хагас бичсэн')
  await colleague(app).ask('Сургуулийн баяр')
  await app.endSessions()
  const notice = page.getByText('Чөлөөний хүсэлт, Сургуулийн баяр')
  await notice.click()
  await page.getByRole('alertdialog').getByRole('button').click()
  await signIn(page)
  await notice.waitFor()
  assert.equal(await page.getByTestId('reason').inputValue(), 'Хагас бичсэн')
  await notice.click()
  await page.getByText('2030-05-06').first().waitFor()
})

test('who looks at a notice while he types a row finds the row as it was', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').last()
  await signIn(page)
  await until(() => sender(app).isOpen('М.Тэмүүлэн'))
  await openArea(page, 'Борлуулалт')
  await follow(button('Нэмэх'))
  await follow(button('Мөр нэмэх'))
  const quantity = page.getByTestId('lines.0.quantity').locator('visible=true')
  await quantity.fill('7')
  await colleague(app).ask('Сургуулийн баяр')
  await page.getByText('Чөлөөний хүсэлт, Сургуулийн баяр').click()
  await page.getByText('2030-05-06').first().waitFor()
  await button('Буцах').click()
  await quantity.waitFor()
  assert.equal(await quantity.inputValue(), '7')
})

test('a decision over which a notice is read is taken for its own record, with all that was written', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  const question = page.getByRole('dialog')
  const readNotice = async (reason: string) => {
    await colleague(app).ask(reason)
    await page.getByText(`Чөлөөний хүсэлт, ${reason}`).click()
    await page.getByText('2030-05-06').first().waitFor()
    await rest(page)
    assert.equal(await question.count(), 0)
    await button('Буцах').click()
  }
  const write = async (text: string) => {
    await button('Буцаах').click()
    await question.getByRole('textbox').waitFor()
    await page.keyboard.type(text)
  }
  await signIn(page)
  await until(() => sender(app).isOpen('М.Тэмүүлэн'))
  await colleague(app).ask('Сургуулийн баяр')
  await openArea(page, 'Хүсэлт')
  await button('Үйлдэл').click()
  await button('Төлөв').click()
  await question.getByText('Буцаах', { exact: true }).waitFor()
  await readNotice('Эмчид үзүүлэх')
  await page.getByTestId('row-0').locator('visible=true').click()
  await write('Баримт дутуу')
  await readNotice('Гэр бүлийн шалтгаан')
  await write(', гарын үсэггүй')
  assert.equal(await question.getByRole('textbox').inputValue(), 'Баримт дутуу, гарын үсэггүй')
})

test('a form of the server comes and goes while an amount is typed, which goes on where it was', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page)
  const send = sender(app)
  await until(() => send.isOpen('М.Тэмүүлэн'))
  const id = await send.idOf('М.Тэмүүлэн')
  await openArea(page, 'Борлуулалт')
  await follow(page.getByRole('tab', { name: 'Нэхэмжлэх' }))
  await follow(page.getByRole('button', { name: 'Төлбөр бүртгэх', exact: true }).locator('visible=true').first())
  const amount = page.getByRole('textbox', { name: 'Төлж буй дүн' }).first()
  await amount.click()
  await page.keyboard.type('50')
  await send.post(id, { do: 'open', form: 'task.insert' })
  await page.getByRole('dialog').getByRole('heading').first().waitFor()
  await send.post(id, { do: 'close' })
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.keyboard.type('00')
  assert.equal(await amount.inputValue(), '5000')
})
