import { createAudioPlayer } from 'expo-audio'
import { openSound, type SoundState } from './sound'

let mockTell: (status: object) => void
const mockPlayer = { play: jest.fn(), pause: jest.fn(), seekTo: jest.fn(async () => {}), remove: jest.fn() }
const mockStopped = jest.fn()
jest.mock('expo-audio', () => ({
  setAudioModeAsync: async () => {},
  createAudioPlayer: jest.fn(() => ({
    ...mockPlayer,
    addListener: (_: string, tell: typeof mockTell) => {
      mockTell = tell
      return { remove: mockStopped }
    },
  })),
}))

test('a recording is told of in milliseconds, and is silent once it is closed', () => {
  const states: SoundState[] = []
  const sound = openSound('https://erp/a.m4a', (state) => states.push(state))
  expect(createAudioPlayer).toHaveBeenCalledWith({ uri: 'https://erp/a.m4a' }, expect.anything())
  mockTell({ currentTime: 1.25, duration: 3, playing: true, didJustFinish: false })
  mockTell({ currentTime: 0, duration: 0, playing: false, didJustFinish: false, error: 'gone' })
  expect(states).toEqual([
    { position: 1250, duration: 3000, playing: true, ended: false, failed: false },
    { position: 0, duration: 0, playing: false, ended: false, failed: true },
  ])
  sound.seek(1500)
  expect(mockPlayer.seekTo).toHaveBeenCalledWith(1.5)
  sound.close()
  expect([mockStopped.mock.calls.length, mockPlayer.remove.mock.calls.length]).toEqual([1, 1])
})
