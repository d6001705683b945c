import { fireEvent, render, screen } from '@testing-library/react-native'
// biome-ignore lint/style/noRestrictedImports: The size that a server would tell is given here.
import { Image } from 'react-native'
import { openLink } from '@/platform/links'
import { plainText } from '../values/html'
import { Html } from './Html'
import HtmlBody from './HtmlBody'
import { Txt } from './Txt'

jest.mock('@/platform/links', () => ({ openLink: jest.fn() }))
jest.mock('./Frame', () => {
  const { Text } = jest.requireActual('react-native')
  return { __esModule: true, default: ({ address }: { address: string }) => <Text>{address}</Text> }
})

const textOf = (node: unknown): string =>
  typeof node === 'string'
    ? node
    : Array.isArray(node)
      ? node.map(textOf).join('')
      : textOf((node as { children?: unknown } | null)?.children ?? '')

test.each([
  ['texts of older tags', '<center><font color="red">Анхаар</font>: <tt>1</tt></center>', 'Анхаар: 1'],
  ['no scripts and styles', '<p>a</p><script>b</script><style>c</style><object>d</object><title>e</title>', 'a'],
  [
    'the words in tags that it does not know',
    '<o:p>a</o:p><table><caption>b</caption></table><form><label>c</label>d',
    'abcd',
  ],
])('markup of a server shows %s', async (_, html, text) => {
  await render(<HtmlBody html={html} />)
  expect(textOf(screen.toJSON())).toBe(text)
})

test('headings of a text follow that of its screen without a gap, whatever their tags', async () => {
  await render(<HtmlBody html="<h4>a</h4><h4>b</h4><h1>c</h1><h3>d</h3><h2>e</h2>" />)
  expect(screen.getAllByRole('header').map((heading) => heading.props['aria-level'])).toEqual([2, 2, 2, 3, 3])
})

test('a link goes through the one place that knows which are safe', async () => {
  await render(<HtmlBody html='<a href="https://a.mn/b">here</a>' />)
  await fireEvent.press(screen.getByText('here'))
  expect(openLink).toHaveBeenCalledWith('https://a.mn/b')
})

test('of foreign pages only those of the web are framed, and only where a text is read', async () => {
  const addresses = ['https://a.mn/film', '//b.mn/film', 'javascript:alert(1)', 'http://', '//']
  const frames = addresses.map((src) => `<iframe src="${src}"></iframe>`)
  const { rerender } = await render(<HtmlBody framed html={frames.join('')} />)
  expect(await screen.findByText('https://a.mn/film')).toBeTruthy()
  expect(textOf(screen.toJSON())).toBe('https://a.mn/filmhttps://b.mn/film')
  await rerender(<HtmlBody html={`<p>a</p>${frames.join('')}`} />)
  expect(textOf(screen.toJSON())).toBe('a')
})

test.each(['a<style>p { color: red }</style><script>if (a < b) go()</script> b', 'a <o:p>b</o:p>'])(
  'a text says the same before it can be drawn: %s',
  async (html) => {
    expect(plainText(html).replace(/\s+/g, ' ').trim()).toBe('a b')
  },
)

test('a text keeps to its place', async () => {
  const style = 'transform:scale(60);opacity:0;position:absolute;top:-500px;z-index:9;color:red'
  await render(<HtmlBody html={`<a href="https://a.mn"><p style="${style}">x</p></a>`} />)
  const looks = JSON.stringify(screen.toJSON())
  expect(looks).toContain('"color":"red"')
  expect(looks).not.toMatch(/scale|"opacity":0|absolute|-500|zIndex/)
})

test('a box that is written in short has its room and its edges', async () => {
  await render(<HtmlBody html='<p style="padding:8px;border:1px solid #cccccc;border-radius:6px">x</p>' />)
  const looks = JSON.stringify(screen.toJSON())
  for (const look of ['"paddingLeft":8', '"borderTopWidth":1', '"borderTopLeftRadius":6']) expect(looks).toContain(look)
})

test.each([
  ['200 lists in each other', `${'<ul><li>'.repeat(200)}x`],
  ['1,000 times bold', `${'<b>'.repeat(1000)}x${'</b>'.repeat(1000)}`],
  ['tags without an end', `${'<img '.repeat(50_000)}> x`],
  ['100,000 comments', `${'<!---->'.repeat(50_000)}${'<?a>'.repeat(50_000)}<b>x</b>`],
])('markup that cannot be drawn is a plain text: %s', async (_, html) => {
  await render(<Html html={html} />)
  expect(textOf(screen.toJSON()).trim().endsWith('x')).toBe(true)
})

const endless = 'color:red;'.repeat(100_000)
// They took 40 seconds each.
test.each([
  `<b style="${endless}">x</b>`,
  `<b STYLE=${endless}>x</b>`,
  `<b/style='${endless}'>x</b>`,
  `<b a="b"style="${endless}">x</b>`,
])('a text whose style has no end is drawn at once, without it: %.20s', async (html) => {
  await render(<HtmlBody html={html} />)
  expect(textOf(screen.toJSON())).toBe('x')
  expect(JSON.stringify(screen.toJSON())).not.toContain('red')
})

// It took an hour.
test('a text with a million blanks is drawn at once', async () => {
  await render(<HtmlBody html={`<p>a${' '.repeat(1_000_000)}b</p>`} />)
  expect(textOf(screen.toJSON())).toBe('a b')
})

// A browser took seven seconds for it in one.
test('a text that breaks anywhere is laid out in pieces, and reads the same', async () => {
  const text = `${'/'.repeat(200_000)}👍`
  await render(<Txt>{text}</Txt>)
  expect(textOf(screen.toJSON())).toBe(text)
  expect(
    Math.max(
      ...JSON.stringify(screen.toJSON())
        .split('"')
        .map((part) => part.length),
    ),
  ).toBeLessThan(1100)
})

test('so is one in markup', async () => {
  await render(<HtmlBody html={`<p>a<b>${'y'.repeat(20_000)}</b></p>${'/'.repeat(20_000)}`} />)
  expect(textOf(screen.toJSON())).toHaveLength(40_001)
  expect(
    Math.max(
      ...JSON.stringify(screen.toJSON())
        .split('"')
        .map((part) => part.length),
    ),
  ).toBe(1000)
})

test('a record in the place of a text leaves what stands around it', async () => {
  const damaged = { a: 1 } as never
  await render(
    <>
      <Txt>{damaged}</Txt>
      <Txt>Total: {damaged}</Txt>
    </>,
  )
  expect(textOf(screen.toJSON())).toBe('Total: ')
})

test('an Android phone keeps a picture in a text no larger than it is shown', async () => {
  jest.spyOn(Image, 'getSize').mockImplementation((_, done) => void done?.(4000, 3000) as never)
  await render(<HtmlBody html='<img src="https://a.mn/photo.jpg" />' />)
  expect((await screen.findByTestId('img')).queryAll(({ type }) => type === 'Image')[0].props).toMatchObject({
    source: { uri: 'https://a.mn/photo.jpg' },
    resizeMethod: 'resize',
  })
})
