import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { WidgetModal } from '@/core/dialogs'
import { MapView } from './MapView'
import { RecordMap } from './RecordMap'

jest.mock('./MapView', () => ({ MapView: jest.fn(() => null) }))
jest.mock('@/platform/position', () => ({ currentPosition: async () => undefined }))

const fields = [{ paramrealpath: 'name', datatype: 'string', themepositionno: '1' }]
const records = [
  { name: 'Flat 3', coordinate: '47.9|106.9' },
  { name: 'Next door', coordinate: '47.9|106.91' },
  { name: 'Flat 8', coordinate: '47.9|106.9' },
]
const shown = () => jest.mocked(MapView).mock.lastCall![0]
const open = (config = {}) => render(<RecordMap records={records} fields={fields} config={config} />)

test('of several records at one place each can be reached', async () => {
  const choose = jest.spyOn(WidgetModal, 'show').mockReturnValue()
  await open()
  await act(async () => shown().onMarker!(2))
  const [choices, , options] = choose.mock.lastCall!
  expect(choices!.map(({ name }) => name)).toEqual(['Flat 3', 'Flat 8'])
  await act(async () => void options!.select!(choices![0], 0, undefined))
  expect(screen.getByText('Flat 3')).toBeTruthy()

  await fireEvent.press(screen.getByRole('button'))
  await act(async () => shown().onMarker!(1))
  expect(screen.getByText('Next door')).toBeTruthy()
  expect(choose).toHaveBeenCalledTimes(1)
})

test('who comes back to a map finds it as it was left, unless what was searched meanwhile is elsewhere', async () => {
  const config = {}
  const { unmount } = await open(config)
  const sight = { latitude: 47.8, longitude: 106.7, latitudeDelta: 0.01, longitudeDelta: 0.02 }
  await act(async () => shown().onSight!(sight))
  await unmount()
  await open(config)
  expect(shown()).toMatchObject({ region: sight, holdsMarkers: true })
})
