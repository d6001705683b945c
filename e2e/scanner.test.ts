import assert from 'node:assert/strict'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type TestContext, test } from 'node:test'
import encode from 'qr'
import { follow, openApp, openArea, signIn } from './app.ts'

const [width, height] = [640, 480]

/** A film of one picture for the browser's pretended camera: a QR code, in black and white. */
const filmOf = (text: string): Buffer => {
  const rows = encode(text, 'raw')
  const size = Math.floor(360 / rows.length)
  const start = [width, height].map((side) => Math.floor((side - rows.length * size) / 2))
  const light = Buffer.alloc(width * height, 235)
  for (let y = 0; y < rows.length * size; y++) {
    for (let x = 0; x < rows.length * size; x++) {
      if (rows[Math.floor(y / size)][Math.floor(x / size)]) light[(start[1] + y) * width + start[0] + x] = 16
    }
  }
  const colours = Buffer.alloc((width * height) / 2, 128)
  const frame = Buffer.concat([Buffer.from('FRAME\n'), light, colours])
  return Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420\n`), frame, frame])
}

/** The app, with a camera before which the code is held. */
const openBefore = async (context: TestContext, text: string) => {
  const folder = mkdtempSync(join(tmpdir(), 'camera-'))
  const film = join(folder, 'code.y4m')
  writeFileSync(film, filmOf(text))
  const camera = ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream']
  const app = await openApp({ args: [...camera, `--use-file-for-fake-video-capture=${film}`] })
  context.after(async () => {
    rmSync(folder, { recursive: true })
    await app.close()
  })
  return app
}

test('the camera reads the company’s printed code', async (context) => {
  const { page, sent } = await openBefore(context, 'U2FsdGVkX1/H0cbBt0pJmBjQ2g69GbJhPfk9ICxb87g=')
  await page.getByText('Компани сонгох').click()
  await page.getByRole('button', { name: 'QR код уншуулах' }).click()
  await page.getByTestId('login').waitFor()
  await page.getByText('Алтан Говь Трейд').waitFor()
  const [{ parameters }] = await sent('GetCustomerLoginInfo_004')
  assert.equal(parameters.ccode, 'ALTAN-01')
})

test('a product’s code is read into its field, and the form looks the product up', async (context) => {
  const { page } = await openBefore(context, '8650000000017')
  await signIn(page, 'bayar')
  const shown = (text: string) => page.getByText(text, { exact: true }).locator('visible=true').first()
  await openArea(page, 'Бараа, агуулах')
  await follow(shown('Бараа тоолох'))
  await page.getByRole('button', { name: /^Баркод уншуулах/ }).click()
  await shown('Ийм кодтой бараа алга').waitFor()
  assert.equal(await page.getByTestId('barcode').inputValue(), '8650000000017')
})

test('the scanner in a list’s header narrows the list to what was read', async (context) => {
  const { page } = await openBefore(context, 'QHD')
  await signIn(page, 'bayar')
  const shown = (text: string) => page.getByText(text, { exact: true }).locator('visible=true').first()
  await openArea(page, 'Бараа, агуулах')
  await follow(page.getByRole('tab', { name: 'Бараа', exact: true }))
  await page.getByTestId('row-1').waitFor()
  await page.getByRole('button', { name: /^QR code/ }).click()
  await page.getByTestId('row-1').waitFor({ state: 'detached' })
  await shown('Дэлгэц 27 инч QHD').waitFor()
  assert.equal(await page.getByPlaceholder('Нэр, код, баркод').last().inputValue(), 'QHD')
})
