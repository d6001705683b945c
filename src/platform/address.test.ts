import { reverseGeocodeAsync } from 'expo-location'
import { placeNames } from './address'

jest.mock('expo-location', () => ({ reverseGeocodeAsync: jest.fn() }))

test('a place has its names from the nearest to the widest, each once; where nobody has named it, it has none', async () => {
  const found = {
    streetNumber: '5',
    street: 'Сөүлийн гудамж',
    district: null,
    city: 'Улаанбаатар',
    region: 'Улаанбаатар',
    country: 'Монгол',
  }
  jest.mocked(reverseGeocodeAsync).mockResolvedValueOnce([found] as never)
  expect(await placeNames(47.9, 106.9)).toEqual(['5', 'Сөүлийн гудамж', 'Улаанбаатар', 'Монгол'])
  jest.mocked(reverseGeocodeAsync).mockResolvedValueOnce([])
  expect(await placeNames(0, 0)).toBeUndefined()
})
