import { act, renderHook } from '@testing-library/react-native'
import type { SoundState } from '@/platform/sound'
import { useLength } from './length'
import { audioPlayer } from './player'
import { companionsOf, isJump } from './watching'

const sounds: { address: string; calls: string[]; report: (state: SoundState) => void }[] = []
jest.mock('@/platform/sound', () => ({
  openSound: (address: string, report: (state: SoundState) => void) => {
    if (address === '/broken.mp3') throw new Error('cannot be opened')
    const calls: string[] = []
    sounds.push({ address, calls, report })
    const note = (name: string) => (argument?: unknown) => void calls.push([name, argument ?? ''].join(' ').trim())
    return { play: note('play'), pause: note('pause'), seek: note('seek'), close: note('close') }
  },
}))
const state = { position: 500, duration: 2000, playing: true, ended: false, failed: false }

test('whatever starts to sound stops what did before, and a pause starts over unless the handle was moved', () => {
  audioPlayer.press('one', '/one.mp3')
  sounds[0].report(state)
  audioPlayer.press('two', '/two.mp3')
  expect(sounds.map(({ address, calls }) => [address, ...calls])).toEqual([
    ['/one.mp3', 'play', 'close'],
    ['/two.mp3', 'play'],
  ])
  sounds[1].report(state)
  audioPlayer.press('two', '/two.mp3')
  audioPlayer.press('two', '/two.mp3')
  expect(sounds[2].calls).toEqual(['play'])
  sounds[2].report(state)
  audioPlayer.press('two', '/two.mp3')
  audioPlayer.seek('two', 0.5)
  audioPlayer.press('two', '/two.mp3')
  expect(sounds[3].calls).toEqual(['seek 1000', 'play'])
})

test('a form says in other fields where its video starts and ends', () => {
  const field = (paramrealpath: string, themepositionno: string) => ({ paramrealpath, themepositionno })
  const attrLink = [field('rows.from', '2'), field('From', '2'), field('to', '3'), field('poster', '4')]
  expect(companionsOf({ attrLink }, { from: '01:30', to: '00:00' })).toEqual({
    start: 90,
    end: Number.POSITIVE_INFINITY,
    poster: undefined,
  })
  expect([isJump(90, 91.5), isJump(90, 93), isJump(90, 12)]).toEqual([false, true, true])
})

test('recordings say how long they are before they are played; they are asked one after the other, and once', async () => {
  sounds.length = 0
  const addresses = ['/gone.mp3', '/long.mp3', '/long.mp3']
  const draw = async () => {
    const rows = []
    for (const address of addresses) rows.push(await renderHook(() => useLength(address)))
    return rows
  }
  const rows = await draw()
  const paused = { ...state, position: 0, playing: false }
  await act(async () => sounds[0].report({ ...paused, duration: 0 }))
  expect(sounds.map(({ address }) => address)).toEqual(['/gone.mp3'])
  await act(async () => sounds[0].report({ ...paused, duration: 0, failed: true }))
  await act(async () => sounds[1].report(paused))
  expect(rows.map(({ result }) => result.current)).toEqual([0, 2000, 2000])
  expect((await draw()).map(({ result }) => result.current)).toEqual([0, 2000, 2000])
  expect(sounds.map(({ address, calls }) => [address, ...calls])).toEqual([
    ['/gone.mp3', 'close'],
    ['/long.mp3', 'close'],
  ])
})

test('a recording that cannot be opened has no length, and nothing fails later', async () => {
  jest.useFakeTimers()
  const { result } = await renderHook(() => useLength('/broken.mp3'))
  await act(async () => jest.runAllTimers())
  expect(result.current).toBe(0)
  jest.useRealTimers()
})
