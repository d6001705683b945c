import { render } from '@testing-library/react-native'
import { globFunctions } from '@/core/globValue'
import { PlaceContext, recordPlace } from '../field'
import { VideoPlayer } from './VideoPlayer'

jest.mock('@/platform/video', () => ({ Video: () => null }))
jest.mock('@/platform/sound', () => ({}))

test.each([
  ['has the screen without the clock above it', 'a.mp4', [[false]]],
  ['that is missing leaves the clock there', '', []],
])('a form’s film %s', async (_, film, calls) => {
  const setStatusbarShow = jest.fn()
  globFunctions.setStatusbarShow = setStatusbarShow
  await render(
    <PlaceContext value={recordPlace({ film })}>
      <VideoPlayer item={{ paramrealpath: 'film' }} />
    </PlaceContext>,
  )
  expect(setStatusbarShow.mock.calls).toEqual(calls)
})
