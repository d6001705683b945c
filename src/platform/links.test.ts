import { Linking } from 'react-native'
import { openDocument } from './documents'
import { openLink } from './links'

jest.mock('./documents', () => ({ openDocument: jest.fn(async () => true) }))
const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined)
beforeEach(() => void open.mockClear())

test.each(['https://erp.mn/a.html', 'tel:99112233', 'khanbank://q?qPay_QRcode=1', ' viber://chat?number=1 '])(
  '%s opens in the app that it belongs to',
  async (address) => {
    expect(await openLink(address)).toBe(true)
    expect(open).toHaveBeenCalledWith(address.trim())
  },
)

test.each(['www.erp.mn:8080/a', 'www.хаан.мон', 'erp.mn'])('%s opens as a page', async (address) => {
  expect(await openLink(` ${address}`)).toBe(true)
  expect(open).toHaveBeenCalledWith(`http://${address}`)
})

test.each([
  ...['javascript:alert(1)', ' JavaScript:alert(1)', 'java\nscript:alert(1)', '\u0001javascript:alert(1)'],
  ...['data:text/html,x', 'blob:https://erp.mn/1', 'file:///etc/hosts', 'content://sms', 'intent://x#Intent;end'],
  ...['storage/a.html', '//erp.mn', '', undefined, {}],
])('%j runs code, reads files or leads nowhere: it is not opened', async (address) => {
  expect(await openLink(address)).toBe(false)
  expect(open).not.toHaveBeenCalled()
})

test('in a browser a page that somebody has stored beside the app is kept as a file', async () => {
  Object.assign(globalThis, { location: new URL('https://erp.mn/') })
  expect(await openLink('https://erp.mn/storage/a.HTML?x')).toBe(true)
  expect(openDocument).toHaveBeenCalledWith('https://erp.mn/storage/a.HTML?x', 'html', 'a.HTML')
  await openLink('https://erp.mn/storage/b%2eht%6Dl')
  expect(open).not.toHaveBeenCalled()
  for (const address of ['https://erp.mn/storage/a.pdf', 'https://other.mn/a.html']) await openLink(address)
  expect(open).toHaveBeenCalledTimes(2)
  Reflect.deleteProperty(globalThis, 'location')
})
