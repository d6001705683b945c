// How an iPhone starts the app, since its windows belong to scenes:
// - While React Native is created the app's state is "background" (Apple: "A scene-based app launches in the background
//   state"), and React Native keeps that as the first state.
// - The app's code asks for the present one. The answer is an event: the phone's scheduler runs it before effects, which
//   can wait longer. It may come at any moment, also while the root is drawn for the first time.
import { wait } from './wait'

jest.mock('@/shell/routes', () => ({ MainDrawer: () => null }))
jest.mock('react-native/Libraries/AppState/AppState', () =>
  jest.requireActual('react-native/Libraries/AppState/AppState'),
)

interface MockTask {
  run: null | ((late: boolean) => unknown)
  expires: number
}
const mockPhone = {
  tasks: [] as MockTask[],
  drawn: 0,
  answer: undefined as undefined | (() => void),
  answerAt: 0,
  schedule(run: MockTask['run'], patience: number) {
    const task = { run, expires: performance.now() + patience }
    mockPhone.tasks.push(task)
    if (mockPhone.tasks.length === 1) setImmediate(mockPhone.next)
    return task
  },
  answerIfDue() {
    if (mockPhone.drawn !== mockPhone.answerAt || !mockPhone.answer) return
    mockPhone.schedule(mockPhone.answer, 0)
    mockPhone.answer = undefined
  },
  /** One task after the other, the most urgent first. */
  next() {
    mockPhone.answerIfDue()
    mockPhone.tasks.sort((a, b) => a.expires - b.expires)
    const task = mockPhone.tasks[0]
    if (!task) return
    const { run } = task
    task.run = null
    const more = run?.(false)
    if (task.expires - performance.now() > 1000) mockPhone.drawn++
    if (typeof more === 'function') task.run = more as never
    else mockPhone.tasks.splice(mockPhone.tasks.indexOf(task), 1)
    mockPhone.answerIfDue()
    if (mockPhone.tasks.length) setImmediate(mockPhone.next)
  },
}
jest.mock('scheduler', () => {
  const patience: Record<number, number> = { 1: 0, 2: 250, 3: 5000, 4: 10_000, 5: 300_000 }
  return {
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
    unstable_scheduleCallback: (priority: number, run: () => void) => mockPhone.schedule(run, patience[priority]),
    unstable_cancelCallback: (task: MockTask) => {
      task.run = null
    },
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_shouldYield: () => false,
    unstable_requestPaint() {},
    unstable_now: () => performance.now(),
  }
})
jest.mock('react-native/Libraries/AppState/NativeAppState', () => ({
  __esModule: true,
  default: {
    getConstants: () => ({ initialAppState: 'background' }),
    getCurrentAppState: (done: (state: object) => void) => {
      mockPhone.answer = () => done({ app_state: 'active' })
    },
    addListener() {},
    removeListeners() {},
  },
}))

test.each([
  ['before the root is drawn', 0],
  ['while the root is drawn', 1],
  ['after its effects', 2],
])('the app appears when the answer comes %s', async (_, at) => {
  jest.resetModules()
  Object.assign(mockPhone, { drawn: 0, answerAt: at, answer: undefined })
  const { createRoot } = require('test-renderer')
  const { createElement } = require('react')
  const { AppRoot } = require('@/shell/AppRoot')
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false })
  // Somebody asks before there is anything to draw.
  require('react-native').AppState.currentState
  const root = createRoot()
  root.render(createElement(AppRoot))
  await wait(3000)
  expect(require('react-native').AppState.currentState).toBe('active')
  expect(root.container.children).not.toHaveLength(0)
})
