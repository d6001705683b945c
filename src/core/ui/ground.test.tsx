import { render, screen } from '@testing-library/react-native'
import { Box, Ground } from './ground'
import { InputBox } from './InputBox'
import { palette } from './look'
import { Press } from './Press'
import { Txt } from './Txt'

const band = '#397BD6'
const glass = 'rgba(255, 255, 255, 0.86)'

test.each<[string, string | undefined, string | undefined, string, string]>([
  ['a dark text on a band is white', band, undefined, palette.ink, palette.card],
  ['a white one stays so', band, undefined, palette.card, palette.card],
  ['in a light box on the band dark texts stay dark', band, glass, palette.ink, palette.ink],
  ['and white ones become dark', band, glass, palette.card, 'rgb(93, 93, 93)'],
  ['the greys of a light page stay as they are', undefined, palette.card, palette.edge, palette.edge],
  ['in a red box on a light page a dark text is white', undefined, palette.danger, palette.soft, palette.card],
  ['in a yellow one it is dark', undefined, '#F6D139', palette.card, palette.ink],
])('%s', async (_, under, own, given, seen) => {
  const style = { backgroundColor: own }
  await render(
    <Ground.Provider value={under}>
      <Box style={style}>
        <Txt style={{ color: given }}>said</Txt>
      </Box>
      <InputBox
        boxStyle={{ backgroundColor: 'transparent', ...(own && style) }}
        style={{ color: given }}
        value="typed"
      />
    </Ground.Provider>,
  )
  expect(screen.getByText('said')).toHaveStyle({ color: seen })
  expect(screen.getByDisplayValue('typed')).toHaveStyle({ color: seen })
})

test('on a band the texts of a button are read on the button', async () => {
  await render(
    <Ground.Provider value={band}>
      <Press style={{ backgroundColor: palette.card }}>
        <Txt>press</Txt>
      </Press>
    </Ground.Provider>,
  )
  expect(screen.getByText('press')).toHaveStyle({ color: palette.ink })
})
