import assert from 'node:assert/strict'
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:net'
import { join } from 'node:path'
import { type TestContext, test } from 'node:test'
import { gunzipSync } from 'node:zlib'
import { chromium, type Locator } from 'playwright-core'
import { findChromium } from '../scripts/chromium.mjs'
import { until } from './app.ts'

const root = join(import.meta.dirname, '..')
const manual = await readFile(join(root, 'SERVER.md'), 'utf8')

const freePort = async () => {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as { port: number }
  server.close()
  await once(server, 'close')
  return port
}

/** Runs the server of SERVER.md, with what `change` makes of its program, and gives its port. */
const serve = async (context: TestContext, change = (program: string) => program) => {
  const program = Array.from(manual.matchAll(/```js\n(.*?)```/gs), ([, block]) => block).join('\n')
  // Beside the project's packages, one of which it takes.
  const folder = await mkdtemp(join(root, 'dist', 'server-'))
  context.after(() => rm(folder, { recursive: true }))
  await writeFile(join(folder, 'server.mjs'), change(program))
  const port = await freePort()
  const env = { ...process.env, PORT: String(port) }
  const server = spawn(process.execPath, [join(folder, 'server.mjs')], {
    cwd: root,
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  context.after(() => server.kill())
  await once(server.stdout, 'data')
  return port
}

test('the server that SERVER.md describes does what nearly every company needs, and is asked as written there', async (context) => {
  // A database answers later.
  const port = await serve(context, (program) => program.replace('const save = (', 'const save = async ('))
  const browser = await chromium.launch({ executablePath: await findChromium() })
  context.after(() => browser.close())
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  page.setDefaultTimeout(30_000)
  const asked: Record<string, any>[] = []
  page.on('request', (request) => {
    if (request.method() !== 'POST' || !/runJsonz|restapi/.test(request.url())) return
    asked.push(JSON.parse(gunzipSync(Buffer.from(request.postData()!, 'base64')).toString()).request)
  })
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').last()
  const shown = (text: string) => page.getByText(text, { exact: true }).locator('visible=true').last()
  const field = (path: string) => page.getByTestId(path).locator('visible=true').last()
  const close = () => page.getByRole('alertdialog').getByRole('button').last().click()

  await page.goto(`http://localhost:${port}`)
  await page.getByText('MN').click()
  await shown('English').click()
  await page.getByRole('textbox', { name: 'Username' }).fill('bold')
  await page.getByLabel('Password', { exact: true }).fill('wrong')
  await button('Login').click()
  await shown('Wrong name or password').waitFor()
  await close()
  await page.getByLabel('Password', { exact: true }).fill('secret')
  await button('Login').click()
  // The folder opens its first entry; the others stand below.
  await shown('Sales').click()
  await shown('New customer').waitFor()
  await shown('South Ltd').waitFor()
  await page.getByRole('searchbox', { name: 'Name' }).fill('north')
  await page.keyboard.press('Enter')
  await shown('South Ltd').waitFor({ state: 'detached' })
  await page.getByRole('searchbox', { name: 'Name' }).fill('')
  await page.keyboard.press('Enter')
  await shown('South Ltd').waitFor()
  await field('payer').click()
  await page.getByRole('option', { name: 'South Ltd' }).click()
  await button('Done').click()
  await page.getByTestId('row-1').waitFor({ state: 'detached' })

  await shown('North Ltd').click()
  await field('name').fill('N')
  await button('Save').click()
  await shown('A name has three letters at least').waitFor()
  await close()
  await field('name').fill('North Ltd')
  await field('city').fill('')
  const choose = async (open: Locator, file: string) => {
    const chooser = page.waitForEvent('filechooser')
    await open.click()
    const ways = page.getByRole('dialog').getByText(/gallery|photo|attach/i)
    await (file.endsWith('.png') ? ways.first() : ways.last()).click()
    await (await chooser).setFiles(join(root, file))
  }
  await choose(field('photo').getByRole('button').first(), 'assets/icon.png')
  await choose(field('multifile').getByRole('button').first(), 'assets/icon.png')
  await page
    .getByRole('button', { name: /^Actions|More/ })
    .locator('visible=true')
    .last()
    .click()
  await button('Delete').click()
  await close()
  await shown('Milk').waitFor({ state: 'detached' })
  await button('Pick from list').click()
  await shown('Salt').click()
  await shown('Chosen: 1').waitFor()
  await button('Done').click()
  await button('Save').click()
  await close()
  // What was emptied and taken out is gone; the photos are there.
  await shown('Khovd').waitFor({ state: 'detached' })
  await shown('North Ltd').click()
  await shown('Salt').waitFor()
  await field('photo').getByText('icon.png').click()
  await until(() =>
    page.evaluate(() =>
      [...document.images].some(({ src, naturalWidth }) => src.includes('runGetFile') && naturalWidth),
    ),
  )
  await page.keyboard.press('Escape')
  await field('multifile').getByRole('button', { name: /\.png/ }).waitFor()
  assert.deepEqual([await field('city').inputValue(), await shown('Milk').count()], ['', 0])
  await button('Save').click()
  await close()
  // What was picked came with the product's id, and has one of its own since.
  const saves = asked.filter(({ command }) => command === 'customer_change').slice(-2)
  const ids = saves.map(({ parameters }) => Object.values<any>(parameters.lines).find((row) => row.product === '82').id)
  assert.deepEqual([ids[0], ids[1] === '82'], ['82', false])

  await button('Add').click()
  await field('name').fill('Northern Lights')
  await field('payer').click()
  await page.getByRole('option', { name: 'South Ltd' }).click()
  await button('Add row').click()
  await page.getByLabel('Amount').locator('visible=true').last().fill('12')
  await button('Save').click()
  await shown('12').waitFor()
  await button('Save').click()
  await close()
  await shown('Northern Lights').click()
  await shown('12').waitFor()
  for (const name of ['rules.pdf', 'leave.docx', 'note-1.mp3']) {
    await choose(field('photo').getByRole('button').first(), `sample-server/recordings/${name}`)
    const comes = page.waitForResponse((response) => response.url().includes('/uploads/'))
    await field('photo').getByText(name).click()
    if (name.endsWith('mp3')) await page.getByRole('dialog').getByRole('button').last().click()
    assert.equal((await comes).status(), 200, name)
    // Behind a tab in front of it the page would hardly move.
    for (const tab of page.context().pages().slice(1)) await tab.close()
  }
  await page.keyboard.press('Escape')

  await page.goBack()
  await button('Leave').or(button('Yes')).first().click()
  await page.getByRole('button', { name: 'Actions' }).locator('visible=true').first().click()
  await button('Delete').click()
  await page.getByRole('alertdialog').getByText('North Ltd').waitFor()
  await button('Delete').click()
  await close()
  await shown('North Ltd').waitFor({ state: 'detached' })
  await shown('Orders').click()
  await button('Add').click()
  await field('customer').click()
  await page.getByRole('option', { name: 'South Ltd' }).click()
  await button('Pick from list').click()
  await shown('Salt').click()
  await shown('Milk').click()
  await shown('Chosen: 2').waitFor()
  await button('Done').click()
  await shown('2.50').waitFor()
  await until(async () => (await field('total').inputValue()) === '3.70')
  await button('Save').click()
  await shown('South Ltd: 3.7').waitFor()
  await close()
  await shown('3.70').waitFor()
  await shown('Overview').click()
  await page.getByText('3.7 South Ltd').waitFor()
  await shown('Sold').click()
  await shown('3.7').waitFor()

  const written = Array.from(manual.matchAll(/\/\/ (\{".*\})\n\s*(\w+)/g))
  assert.ok(written.length >= 8)
  for (const [, question, command] of written) {
    const isAsked = asked.some((each) => {
      try {
        assert.partialDeepStrictEqual(each, { command, parameters: JSON.parse(question) })
        return true
      } catch {
        return false
      }
    })
    assert.ok(isAsked, `${command} is not asked ${question}`)
  }
})

test('in the house, where pages come over plain http, a user without a key opens a form that asks for it', async (context) => {
  const port = await serve(context, (program) =>
    program
      .replace(/userkeys: \[.*?\]/, "userkeyid: '1'")
      .replace("field('city', {", "field('city', { defaultvalue: 'sessionuserkeyid',"),
  )
  const args = ['--host-resolver-rules=MAP erp.house 127.0.0.1']
  const browser = await chromium.launch({ executablePath: await findChromium(), args })
  context.after(() => browser.close())
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  page.setDefaultTimeout(30_000)
  await page.goto(`http://erp.house:${port}`)
  assert.equal(await page.evaluate(() => isSecureContext), false)
  await page.getByRole('textbox', { name: 'Нэвтрэх нэр' }).fill('bold')
  await page.getByLabel('Нууц үг', { exact: true }).fill('secret')
  await page.getByRole('button', { name: 'Нэвтрэх', exact: true }).click()
  await page.getByText('Sales', { exact: true }).locator('visible=true').last().click()
  await page.getByText('New customer', { exact: true }).locator('visible=true').last().click()
  assert.match(await page.getByTestId('city').inputValue(), /^\{session /)
})
