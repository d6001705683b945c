import assert from 'node:assert/strict'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test } from 'node:test'
import encode from 'qr'
import { openApp } from './app.ts'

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

test('the camera reads the company’s printed code', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'camera-'))
  const film = join(folder, 'code.y4m')
  writeFileSync(film, filmOf('U2FsdGVkX1/H0cbBt0pJmBjQ2g69GbJhPfk9ICxb87g='))
  const camera = ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream']
  const app = await openApp({ args: [...camera, `--use-file-for-fake-video-capture=${film}`] })
  const { page, sent } = app
  try {
    await page.getByText('Компани сонгох').click()
    await page.getByRole('button', { name: 'QR код уншуулах' }).click()
    await page.getByTestId('login').waitFor()
    await page.getByText('Алтан Говь Трейд').waitFor()
    const [{ parameters }] = await sent('GetCustomerLoginInfo_004')
    assert.equal(parameters.ccode, 'ALTAN-01')
  } finally {
    await app.close()
    rmSync(folder, { recursive: true })
  }
})
