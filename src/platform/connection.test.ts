import { AppState, Platform } from 'react-native'

let change: (state: string) => void = () => {}
jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
  change = listener as typeof change
  return { remove() {} }
})
const { sendOnce } = require('./sendOnce') as typeof import('./sendOnce')

const sent: string[] = []
let answer: () => Promise<unknown> = async () => {}
globalThis.fetch = ((address: string, init?: RequestInit) => {
  sent.push(`${init?.method ?? 'GET'} ${address}`)
  return init ? Promise.resolve() : answer()
}) as never
const save = () => sendOnce('http://erp/save', { method: 'POST' })
const saved = 'POST http://erp/save'

test('after a rest an iPhone finds a connection that holds before it sends what must not be lost, and never twice', async () => {
  await save()
  change('background')
  answer = () => Promise.reject(new Error('Nobody there'))
  await Promise.all([save(), save()])
  await save()
  const asked = Platform.OS === 'ios' ? ['GET http://erp/save'] : []
  expect(sent).toEqual([saved, ...asked, saved, saved, saved])
})

test('each time that an iPhone wakes the app in the background, it needs another connection', async () => {
  change('background')
  Object.assign(AppState, { currentState: 'background' })
  answer = async () => {}
  sent.length = 0
  await save()
  await save()
  Object.assign(AppState, { currentState: 'active' })
  const asked = Platform.OS === 'ios' ? ['GET http://erp/save'] : []
  expect(sent).toEqual([...asked, saved, ...asked, saved])
})

test('a server that says nothing keeps no save waiting', async () => {
  jest.useFakeTimers()
  change('background')
  answer = () => new Promise(() => {})
  sent.length = 0
  const end = save()
  await jest.advanceTimersByTimeAsync(3000)
  await end
  expect(sent.at(-1)).toBe(saved)
})
