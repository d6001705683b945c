import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Locator } from 'playwright-core'
import { type App, openApp, rest, signIn, until } from './app.ts'

let app: App
before(async () => {
  app = await openApp()
})
after(() => app.close())

test('from the first start to the signed-in menu, past a wrong password', async () => {
  const { page } = app
  await signIn(page, 'bold', 'wrong')
  await page.getByRole('alertdialog').getByText('Нэр, Нууц үг буруу байна').waitFor()
  await page.keyboard.press('Enter')
  await signIn(page)
  await page.getByRole('button', { name: 'Борлуулалт', exact: true }).waitFor()
})

test('signing out leaves nothing for the next user', async () => {
  const { page } = app
  await page.getByRole('button', { name: 'Гарах' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Гарах' }).click()
  await signIn(page, 'norights')
  await page.getByText('Cистемд нэвтрэх эрхгүй байна.').waitFor()
  assert.equal(await page.getByRole('button', { name: 'Борлуулалт', exact: true }).count(), 0)
})

test('who has only looked another company up is refused once, and then let in by their own', async () => {
  const { page, faults } = app
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Компани сонгох' }).click()
  await page.getByTestId('companyName').fill('Хүрээ')
  await page.keyboard.press('Enter')
  await page.getByText('Хүрээ Сервис').waitFor()
  await page.getByTestId('companyName').fill('')
  await page.getByRole('button', { name: 'Нэвтрэх', exact: true }).click()
  await page.getByText('Хүрээ Сервис').waitFor()
  await faults([{ command: 'check_user_acces', error: { text: '' }, times: 1 }])
  await signIn(page)
  await page.getByRole('alertdialog').getByText('Компаний хэрэглэгч биш байна.').waitFor()
  await page.keyboard.press('Enter')
  assert.equal(await page.getByText('Хүрээ Сервис').count(), 0)
  await signIn(page)
  await page.getByRole('button', { name: 'Гарах' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Гарах' }).click()
})

test('what is typed takes the place of a remembered name and of a refused password', async () => {
  const { page } = app
  await page.getByRole('checkbox', { name: 'Нэвтрэх нэр санах' }).click()
  await signIn(page)
  await page.getByRole('button', { name: 'Гарах' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Гарах' }).click()
  const name = page.getByRole('textbox', { name: 'Нэвтрэх нэр' })
  assert.equal(await name.inputValue(), 'bold')
  const write = async (box: Locator, text: string) => {
    // A press puts the cursor into the text first.
    await until(() =>
      box.evaluate((own: HTMLInputElement) => own.selectionEnd === own.value.length && !own.selectionStart),
    )
    await page.keyboard.type(text)
    assert.equal(await box.inputValue(), text)
  }
  const password = page.getByLabel('Нууц үг', { exact: true })
  await name.click()
  await write(name, 'anu')
  await password.click()
  await write(password, 'wrong')
  await page.keyboard.press('Enter')
  await page.getByRole('alertdialog').waitFor()
  await page.keyboard.press('Enter')
  await write(password, 'wrong again')
  // A password manager writes the moment that the box has the focus.
  await name.evaluate((own) => {
    own.focus()
    document.execCommand('insertText', false, 'b')
  })
  await page.keyboard.type('old')
  assert.equal(await name.inputValue(), 'bold')
})

test('who goes back from the choice of branches leaves neither name nor password to whoever takes the device next', async () => {
  const { page } = app
  await signIn(page, 'tuya')
  await page.getByText('Аль эрхээр нэвтрэх вэ?').waitFor()
  await page.getByRole('button', { name: 'Буцах', exact: true }).click()
  assert.equal(await page.getByTestId('username').inputValue(), '')
  assert.equal(await page.getByLabel('Нууц үг', { exact: true }).inputValue(), '')
})

test('from a company that is not found the way leads back to the sign-in', async () => {
  const { page } = app
  await page.getByRole('button', { name: 'Компани сонгох' }).click()
  await page.getByTestId('companyName').fill('anu')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Нэвтрэх', exact: true }).click()
  await page.getByRole('textbox', { name: 'Нэвтрэх нэр' }).waitFor()
})

test('what was typed for one company is not there for another', async () => {
  const { page } = app
  await page.getByRole('button', { name: 'Компани сонгох' }).click()
  await page.getByRole('textbox', { name: /^Компани(й|йн) нэр$/ }).fill('Хүрээ')
  await page.keyboard.press('Enter')
  await page.getByText('Хүрээ Сервис').waitFor()
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Бааз сонгох' }).waitFor()
  assert.equal(await page.getByLabel('Нууц үг', { exact: true }).inputValue(), '')
})

test('the databases to choose from come as soon as there is a connection again', async () => {
  const { page } = app
  await page.getByRole('button', { name: 'Компани сонгох' }).click()
  await page.context().setOffline(true)
  await page.goBack()
  await page.getByTestId('username').waitFor()
  await rest(page)
  assert.equal(await page.getByRole('button', { name: 'Бааз сонгох' }).count(), 0)
  await page.context().setOffline(false)
  await page.getByRole('button', { name: 'Бааз сонгох' }).waitFor()
  await page.keyboard.press('Enter')
})

test('a new password is asked for in the database that was chosen', async () => {
  const { page, sent } = app
  await page.getByRole('button', { name: 'Бааз сонгох' }).click()
  await page.getByText('Туршилтын бааз').click()
  await page.getByRole('button', { name: 'Нууц үгээ мартсан уу?' }).click()
  await page.getByRole('heading', { name: 'Нууц үг сэргээх' }).waitFor()
  assert.equal((await sent('META_BUSINESS_PROCESS_LINK_BP_GET_004')).at(-1).unitName, 'erp_test')
  await page.goBack()
})

test('a company that cannot be looked up is told once', async () => {
  const { page, faults } = app
  await page.getByRole('button', { name: 'Компани сонгох' }).click()
  await faults([{ command: 'GET_DEPARTMENT_ID_004', status: 502, body: '' }])
  await page.getByTestId('companyName').fill('Алтан')
  await page.keyboard.press('Enter')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Хаах' }).click()
  await rest(page)
  assert.equal(await page.getByRole('alertdialog').count(), 0)
  await faults([])
})

test('a message that there is no connection has its picture all the same', async () => {
  const other = await openApp()
  const { page } = other
  await page.waitForResponse(/error[^/]*\.png/)
  await page.context().setOffline(true)
  // It is there once it has been loaded.
  await page.getByRole('alertdialog').locator('img').waitFor({ state: 'attached' })
  await other.close()
})

test('the app starts in a browser that forbids pages to store anything', async () => {
  const page = await app.page.context().newPage()
  await page.addInitScript(() => {
    const get = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError')
    }
    for (const name of ['localStorage', 'sessionStorage', 'indexedDB']) Object.defineProperty(window, name, { get })
  })
  await page.goto(app.address)
  await signIn(page)
  await page.getByRole('button', { name: 'Борлуулалт', exact: true }).waitFor()
})
