import { render, screen } from '@testing-library/react-native'
import { Layer } from './Layer'
import { Txt } from './Txt'

test('a window that opens in the moment in which another one closes is shown', async () => {
  const windowOf = (name: string) => (
    <Layer key={name} onClose={() => {}}>
      <Txt>{name}</Txt>
    </Layer>
  )
  await render(windowOf('first'))
  await screen.rerender(windowOf('second'))
  expect(screen.getByText('second')).toBeTruthy()
})
