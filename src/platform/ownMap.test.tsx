import { act, render } from '@testing-library/react-native'
import { Platform } from 'react-native'
import OwnMap, { type OwnMapProps } from './ownMap'

/** Android's map does nothing that it is told before it is ready. */
const mockMap = { isReady: false, shown: [] as unknown[], ready: () => {}, move: (_: object) => {} }
jest.mock('react-native-maps', () => {
  const { useImperativeHandle } = require('react')
  const MapView = ({ ref, onMapReady, onRegionChangeComplete }: any) => {
    mockMap.move = (details) => onRegionChangeComplete({}, details)
    const fitToCoordinates = (places: unknown[]) => mockMap.isReady && mockMap.shown.push(...places)
    useImperativeHandle(ref, () => ({ fitToCoordinates, animateToRegion() {} }))
    mockMap.ready = () => {
      mockMap.isReady = true
      onMapReady?.()
    }
    return null
  }
  return { __esModule: true, default: MapView }
})

const region = { latitude: 47.9, longitude: 106.9, latitudeDelta: 0.01, longitudeDelta: 0.01 }
const nothing = () => {}
const mapOf = (marker: OwnMapProps['markers'][number], more?: Partial<OwnMapProps>) => (
  <OwnMap
    {...{ markers: [marker], zones: [], region, type: 'standard', traffic: false, accent: '#377CD6' }}
    {...{ holdsMarkers: true, inPage: false }}
    {...{ onMarker: nothing, onBubble: nothing, onPlace: nothing, onSight: nothing, ...more }}
  />
)
const marker = { latitude: 49.5, longitude: 105.9, name: 'Дархан' }

test('markers far from where the map begins are in sight as soon as there is a map, and where it is moved is known', async () => {
  const onSight = jest.fn()
  await render(mapOf(marker, { onSight }))
  await act(async () => mockMap.ready())
  expect(mockMap.shown).toEqual([marker])

  await act(async () => mockMap.move({ isGesture: false }))
  // There it is false of each move.
  expect(onSight).toHaveBeenCalledTimes(Platform.OS === 'ios' ? 1 : 0)
})

test('one marker that is found after another one is in sight, too', async () => {
  const { rerender } = await render(mapOf(marker, { topic: 'Дархан' }))
  await act(async () => mockMap.ready())
  const next = { latitude: 49, longitude: 104, name: 'Эрдэнэт' }
  await rerender(mapOf(next, { topic: 'Эрдэнэт' }))
  expect(mockMap.shown.at(-1)).toEqual(next)
})
