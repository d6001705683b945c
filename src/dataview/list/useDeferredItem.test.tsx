import { act, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { useDeferredItem } from './useDeferredItem'

let now = 0
const Row = ({ item }: { item: { id: string } }) => {
  const drawn = useDeferredItem(item)
  // Each takes longer than what a frame has for rows.
  if (drawn === item) now += 5
  return <Text testID="row">{drawn?.id}</Text>
}
const List = ({ ids }: { ids: string }) => [...ids].map((id, at) => <Row key={at} item={{ id }} />)
const shown = () =>
  screen
    .queryAllByTestId('row')
    .map((row) => row.props.children ?? '_')
    .join('')

test('rows are drawn over several frames, the new ones of a list that was loaded anew before those that were there', async () => {
  jest.spyOn(performance, 'now').mockImplementation(() => now)
  const frame = () => act(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 5))))
  const { rerender } = await render(<List ids="abcd" />)
  const drawn = [shown()]
  for (let times = 0; times < 3; times++) {
    await frame()
    drawn.push(shown())
  }
  expect(drawn).toEqual(['a___', 'ab__', 'abc_', 'abcd'])
  await frame()
  // The last one was far below, and shows what has come on top.
  await rerender(<List ids="abcn" />)
  expect(shown()).toBe('abcn')
})
