import { fireEvent, render, screen } from '@testing-library/react-native'
import { openLink } from '@/platform/links'
import HtmlBody from './HtmlBody'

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
  ['no scripts, styles and forms', '<p>a</p><script>b</script><style>c</style><form>d</form><object>e</object>', 'a'],
])('markup of a server shows %s', async (_, html, text) => {
  await render(<HtmlBody html={html} />)
  expect(textOf(screen.toJSON())).toBe(text)
})

test('a link goes through the one place that knows which are safe', async () => {
  await render(<HtmlBody html='<a href="https://a.mn/b">here</a>' />)
  await fireEvent.press(screen.getByText('here'))
  expect(openLink).toHaveBeenCalledWith('https://a.mn/b')
})

test('of foreign pages only those of the web are framed', async () => {
  await render(<HtmlBody html='<iframe src="https://a.mn/film"></iframe><iframe src="javascript:alert(1)"></iframe>' />)
  expect(await screen.findByText('https://a.mn/film')).toBeTruthy()
  expect(textOf(screen.toJSON())).toBe('https://a.mn/film')
})
