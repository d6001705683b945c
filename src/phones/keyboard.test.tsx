import { fireEvent, screen } from '@testing-library/react-native'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { navigator } from '@/core/hosts'
import { translate } from '@/core/language'
import { metaId } from '../../sample-server/metadata/ids'
import { around, enterAs, press, reachable, spokenName, startApp, wait } from './company'
import { phone } from './phone'

jest.mock('react-native/Libraries/Components/Keyboard/KeyboardAvoidingView', () => {
  const { createElement } = require('react')
  const { View } = require('react-native')
  return { __esModule: true, default: (props: object) => createElement(View, { ...props, nativeID: 'room' }) }
})
beforeEach(phone.reset)

const open = (name: string, kind: keyof typeof ACTION_TYPE_ID) => () =>
  navigator.open({ actionmetadataid: metaId(name), actionmetatypeid: ACTION_TYPE_ID[kind] })
const openRow = async () => {
  open('list toapprove', 'DATAVIEW')()
  await wait(3000)
  await fireEvent.press(screen.getByTestId('row-0'))
}
const tickRows = async () => {
  open('list tasks', 'DATAVIEW')()
  await wait(3000)
  for (const row of [0, 1]) await fireEvent.press(screen.getAllByRole('checkbox')[row])
}

/** One within the other would take the keyboard's height from the rows twice, until it has been moved up. */
const isMisplaced = (part: unknown) => around(part).filter(({ props }) => props.nativeID === 'room').length !== 1

/**
 * A keyboard lies over what makes no room for it (`KeyboardAvoidingView`). As long as it is open, a scroller takes the first press
 * in it, only to close it, unless told otherwise (`ScrollView`: `_handleStartShouldSetResponderCapture`).
 */
test.each<[string, () => unknown]>([
  ['a page with a form', open('page today', 'PAGE')],
  ['a list whose rows are counted', open('list catalog', 'DATAVIEW')],
  ['a form with rows in tabs', open('form order.insert', 'PROCESS')],
  ['a request with a box for comments', openRow],
  ['a list with several ticked rows', tickRows],
])('%s makes room for the keyboard, and with that open the first press counts', async (_, show) => {
  await startApp()
  await enterAs()
  await show()
  await wait(4000)
  const boxes = reachable(({ type, props }) => type === 'TextInput' && props.onChangeText)
  const buttons = reachable(({ props }) => props.onClick)
  const isLost = (button: unknown) =>
    around(button).some(({ type, props }) => type === 'RCTScrollView' && props.keyboardShouldPersistTaps !== 'handled')
  expect(boxes).not.toHaveLength(0)
  expect([boxes.filter(isMisplaced), buttons.filter(isLost)].map((all) => all.map(spokenName))).toEqual([[], []])
})

test('who has looked for rows and ticked them finds the way back above the keyboard', async () => {
  await startApp()
  await enterAs()
  open('form order.insert', 'PROCESS')()
  await wait(4000)
  await press('Жагсаалтаас сонгох')
  const boxes = reachable(({ type, props }) => type === 'TextInput' && props.onChangeText)
  expect([...boxes, screen.getByText(translate('done'))].filter(isMisplaced)).toEqual([])
})
