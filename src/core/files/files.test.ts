import { Platform } from 'react-native'
import { captureMedia, pickMedia } from '@/platform/mediaPickers'
import { url } from '../config'
import { showToast } from '../dialogs/toast'
import { setLoginUserInfo } from '../sessionUser'
import type { pictures } from '../ui/pictures'
import {
  _base64ToArrayBuffer,
  convertToMimeType,
  getFileContentAsBase64,
  getImageUrl,
  getMenuImageUrl,
  getToMimeType,
  htmlDecode,
  isFullUrl,
  isMimetypeFile,
  isUrlPath,
  OpenCamera,
  OpenImagePicker,
  readableMarkup,
  stringToBase64,
  withoutSession,
  writableMarkup,
} from '.'

jest.mock('../ui/pictures', () => ({ pictures: new Proxy({}, { get: (_, name) => name }) }))
jest.mock('@/platform/mediaPickers', () => ({ pickMedia: jest.fn(), captureMedia: jest.fn(), pickDocument: jest.fn() }))
jest.mock('@/platform/fileContent', () => ({
  readFileContent: async (path: string) => {
    if (path.includes('gone')) throw new Error('no file')
    return { base64: 'QUJD', size: 3, mime: 'application/octet-stream' }
  },
}))
jest.mock('@/platform/smallerPicture', () => ({
  smallerPicture: async (item: object) => ({ ...item, path: 'file:///a.jpg', mime: 'image/jpeg' }),
}))
jest.mock('../dialogs/toast', () => ({ showToast: jest.fn() }))

beforeEach(() => {
  Object.assign(url, { imageUrl: 'https://img/', javaUrl: 'https://files/' })
  setLoginUserInfo({ sessionid: 's1' })
})

const own = (name: keyof typeof pictures) => ({ data: name, local: true })
const stored = (path: string) =>
  `https://files/runGetFile?pJsonString={"sessionId":"s1","command":"getPhysicalFile","parameters":{"physicalPath":"${path}"}}`.replaceAll(
    '"',
    '%22',
  )

test.each<[string, unknown, object | undefined, object | undefined, unknown]>([
  ['a web picture', 'https://a.mn/b.png', undefined, undefined, 'https://a.mn/b.png'],
  ['a web picture with a query', 'https://a.mn/b.png?v=2', undefined, undefined, 'https://a.mn/b.png?v=2'],
  ['a web page', 'https://erp.mn/list.php', undefined, undefined, own('browser.png')],
  ['a local picture', 'file:///a/b.jpg', undefined, undefined, 'file:///a/b.jpg'],
  ['a picture picked in a browser', 'blob:https://a/1', undefined, undefined, 'blob:https://a/1'],
  ['a built-in picture', 7, undefined, undefined, { data: 7, local: true }],
  ['a stored picture', 'uploads/photo.jpg', undefined, undefined, stored('uploads/photo.jpg')],
  ['a stored picture of a camera', 'uploads/IMG_1.JPG', undefined, undefined, stored('uploads/IMG_1.JPG')],
  ['a path with signs that cut addresses', 'a #1&2+3%/5.png', undefined, undefined, stored('a %231%262%2B3%25/5.png')],
  ['a stored document', 'uploads/a.xlsx', undefined, undefined, own('excel.png')],
  ['a recording of an iPhone', 'uploads/a.m4a', undefined, undefined, own('audio.png')],
  ['a row of the attachment list', 'x', undefined, { ecmcontentmap: {}, physicalpath: 'a/b.mp4' }, own('audio.png')],
  [
    'a picture of the attachment list',
    'x',
    undefined,
    { ecmcontentmap: {}, physicalpath: 'a/b.png' },
    'https://img/a/b.png',
  ],
  ['a file just picked', 'a/b.jpg', { paramrealpath: 'photo', photolocal: 'file:///p' }, undefined, 'file:///p'],
  ['a thumbnail', 'a/b.mp4', { filethumbnail: 'a/t.jpg' }, undefined, 'https://img/a/t.jpg'],
  ['the content of a thumbnail', 'mp4♠QUJD', { filethumbnail: 'png♠QUJE' }, undefined, 'data:image/png;base64,QUJE'],
  ['tagged content', 'jpeg♠QUJD', undefined, undefined, 'data:image/jpeg;base64,QUJD'],
  ['tagged audio', 'm4a♠QUJD', undefined, undefined, own('audio.png')],
  ['a document that is tagged in capitals', 'PDF♠QUJD', undefined, undefined, own('pdf.png')],
  ['bare content', 'QUJD', undefined, undefined, 'data:image/png;base64,QUJD'],
  ['no address', 'no picture', undefined, undefined, ''],
  ['nothing', '', { paramrealpath: 'photo', photolocal: 'file:///removed' }, undefined, 'fallback'],
  ['a record', {}, undefined, undefined, 'fallback'],
])('an image view shows %s', (_, value, field, file, expected) => {
  expect(getImageUrl(value, 'fallback', field, file)).toEqual(expected)
})

test('in a browser a number from the server is no picture: its image views would take the whole screen down', () => {
  const { OS } = Platform
  Platform.OS = 'web'
  expect(getImageUrl(7, 'fallback')).toBe('fallback')
  Platform.OS = OS
})

test('without a file service stored pictures come from the image server', () => {
  url.javaUrl = ''
  expect(getImageUrl('uploads/photo.jpg')).toBe('https://img/uploads/photo.jpg')
  expect(getMenuImageUrl('icons/a.png')).toBe('https://img/icons/a.png')
  expect(getImageUrl('a #1, 5%.png')).toBe('https://img/a %231, 5%25.png')
})

test('an address that a script was given has no session, and image views add it', () => {
  for (const path of ['uploads/photo.jpg', 'a #1&2+3%/б".png']) {
    const address = withoutSession(getImageUrl(path) as string)
    expect(address).not.toContain('s1')
    expect(getImageUrl(address)).toBe(getImageUrl(path))
  }
  const others = [
    'https://other/runGetFile?pJsonString={"command":"getPhysicalFile"}',
    stored('a.png').replace('s1', 's2'),
  ]
  for (const address of others) expect(getImageUrl(address)).toBe(address)
})

test('menu icons', () => {
  expect(
    ['', 'icons/a.png', 'https://a.mn/i.png', '/9j/', 'R0lG', 'iVBO', 'abcd'].map((value) => getMenuImageUrl(value)),
  ).toEqual([
    'img/no-image-box.png',
    stored('icons/a.png'),
    'https://a.mn/i.png',
    'data:image/jpg;base64,/9j/',
    'data:image/gif;base64,R0lG',
    'data:image/png;base64,iVBO',
    undefined,
  ])
})

test('types and extensions name each other', () => {
  expect(['doc', 'xls', '3gp', 'jpeg', 'DOC', '', 'constructor'].map(getToMimeType)).toEqual([
    'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    'application/msexcel',
    'video/3gp',
    'image/jpeg',
    ...Array(3).fill(undefined),
  ])
  expect(['image/pjpeg', 'application/octet-stream', getToMimeType('doc'), 'a/b'].map(convertToMimeType)).toEqual([
    'jpeg',
    'pdf',
    'docx',
    undefined,
  ])
  expect([isMimetypeFile('jp'), isMimetypeFile('txt')]).toEqual([true, false])
})

test('addresses are recognised', () => {
  const whole = ['a.mn', 'https://a-b.mn:8080/x/y.png?a=1&b#c', 'HTTP://1.2.3.4/']
  const other = ['', 'localhost', 'a', 'a.1', '-a.mn', 'see a.mn', 'ftp://a.mn', `${'a'.repeat(50_000)}!`]
  expect([...whole, ...other].filter(isFullUrl)).toEqual(whole)
  expect(['see erp.mn', 'storage/12.png', '12.PNG', 'word', ''].filter(isUrlPath)).toEqual([
    'see erp.mn',
    'storage/12.png',
  ])
})

test('HTML of a server is decoded, and its pictures lie on the image server', () => {
  expect(htmlDecode('&lt;p&gt;5 &euro;&nbsp;&#1073;&lt;/p&gt;')).toBe('<p>5 €\u00a0б</p>')
  expect(
    htmlDecode(
      `<IMG alt="a"\n src="a/b.png"> <img src='http://c/d.png'> <img src='e.png'> <img src="data:image/png;base64,AA==">`,
    ),
  ).toBe(
    `<IMG alt="a"\n src="https://img/a/b.png"> <img src='http://c/d.png'> <img src='https://img/e.png'> <img src="data:image/png;base64,AA==">`,
  )
})

test.each([
  [
    'markup stays as it is',
    '<p>R&amp;D &lt;b&gt;</p><img src="a.png">',
    '<p>R&amp;D &lt;b&gt;</p><img src="https://img/a.png">',
  ],
  ['escaped markup is decoded', '&lt;p&gt;R&amp;amp;D&lt;/p&gt;', '<p>R&amp;D</p>'],
  ['what only looks like a tag is none', 'Бат &lt;bat@company.mn&gt;', 'Бат &lt;bat@company.mn&gt;'],
  ['signs that came as codes are signs', 'R&amp;D&nbsp;', 'R&amp;D&nbsp;'],
  ['a plain text stays one', 'R&D <5\nb', 'R&amp;D &lt;5<br>b'],
])('a text to write in: %s', (_, text, markup) => {
  expect(writableMarkup(text)).toBe(markup)
})

test('a text for reading keeps what only looks like a tag', () => {
  expect(readableMarkup('&lt;p&gt;Бат &lt;bat@company.mn&gt; 5 &euro;&lt;/p&gt;')).toBe(
    '<p>Бат &lt;bat@company.mn> 5 €</p>',
  )
})

test('a file is read with its kind before its content', async () => {
  const read = jest.fn()
  await getFileContentAsBase64('file:///gone', read)
  expect(read).not.toHaveBeenCalled()
  await getFileContentAsBase64('file:///a/b.PDF', read)
  expect(read).toHaveBeenCalledWith('pdf♠QUJD', { size: 3, type: 'pdf' }, 'QUJD')
  expect(new Uint8Array(_base64ToArrayBuffer(`jpeg♠${stringToBase64('Аб')}`))).toEqual(new TextEncoder().encode('Аб'))
})

test('pickers tell about failures, not about a change of mind', async () => {
  jest.mocked(captureMedia).mockResolvedValueOnce(null)
  expect(await OpenCamera()).toBeUndefined()
  expect(showToast).not.toHaveBeenCalled()
  jest.mocked(captureMedia).mockRejectedValueOnce(new Error('no camera'))
  expect(await OpenCamera()).toBeUndefined()
  expect(showToast).toHaveBeenCalledWith({ title: expect.any(String), text: 'no camera' })
})

test.each([
  ['an iPhone alone can read', 'heic', 'file:///a.jpg'],
  ['servers have no name for', 'webp', 'file:///a'],
])('a photo of a kind that %s comes as a JPEG', async (_, kind, path) => {
  const item = { path: 'file:///a', mime: `image/${kind}`, size: 1, name: `a.${kind}` }
  jest.mocked(pickMedia).mockResolvedValueOnce(item)
  expect(await OpenImagePicker()).toEqual({ ...item, path, mime: 'image/jpeg' })
})
