// Walks through the whole app by chance, what was pressed least first, as somebody who refuses what they are asked for, goes
// away and comes back, and whose phone takes the app's root away. Fails with what went wrong and the way there.
//   PRESSES=5000 SEED=2 WHO=bayar LOG=walk.txt npx jest --selectProjects iPhone -- walk
import { appendFileSync } from 'node:fs'
import { fireEvent, screen } from '@testing-library/react-native'
import { BackHandler, Platform } from 'react-native'
import { currentRouteName } from '@/core/navigationRef'
import { GlobPopupModal, isHalfFilled } from '@/forms'
import { metaId } from '../../sample-server/metadata/ids'
import { enterAs, makeAnew, reachable, spokenName, startApp, wait } from './company'
import { phone } from './phone'

const { PRESSES = 400, SEED = 1, WHO = 'bold', LOG } = process.env
const note = (text: string) => LOG && appendFileSync(`${LOG}.${Platform.OS}`, `${text}\n`)
let seed = Number(SEED)
const random = () => {
  seed = (seed * 48_271) % 2_147_483_647
  return seed / 2_147_483_647
}
const oneOf = <Item,>(items: Item[]) => items[Math.floor(random() * items.length)]

const isAndroid = Platform.OS === 'android'
const title = () => screen.queryAllByRole('heading').map(spokenName).filter(Boolean)[0] ?? ''
const leaves = /Гарах|гарах|^Нэвтрэх$/
const forms = ['purchase', 'task', 'visit'].map((name) => metaId(`form ${name}.insert`))
const file = {
  uri: 'file:///b.jpg',
  mimeType: 'image/jpeg',
  fileSize: 9,
  size: 9,
  fileName: 'b.jpg',
  name: 'b.jpg',
  base64: 'aQ==',
}
const answers = [0, 1, undefined, { assets: [file], canceled: false }, new Error('The phone could not do it')]
// On Android the root goes with it.
jest.spyOn(BackHandler, 'exitApp').mockImplementation(() => void makeAnew())

const pressed = new Map<string, number>()
const faults = new Map<string, string>()
let way: string[] = []
const go = (step: string) => {
  way = [...way.slice(-3), step]
  note(`  ${step}`)
}
const fault = (text: string) => {
  if (!faults.has(text)) note(`FAULT ${text}`)
  faults.set(text, way.join(' > '))
}

/** A form that was half filled still is, unless the user was asked. */
const losingNothing = async (step: string, happen: () => unknown) => {
  go(`(${step} in ${phone.windows().at(-1) || title()})`)
  const hadWork = isHalfFilled('all')
  await happen()
  await wait(1500)
  const isAsked = phone.windows().some((name) => /^message/.test(name))
  if (hadWork && !isAsked && !isHalfFilled('all')) fault(`what was typed is lost: ${step}`)
}

const happenings: [share: number, isPossible: () => boolean, happen: () => unknown][] = [
  [0.03, () => true, () => losingNothing('away and back', () => void phone.rest())],
  [0.02, () => isAndroid, () => losingNothing('a new root', makeAnew)],
  [0.06, () => isAndroid, () => losingNothing('the back button', phone.back)],
  [
    0.01,
    () => true,
    () => {
      const isOpen = GlobPopupModal.isShow()
      go(isOpen ? '(the server takes its form back)' : '(the server orders a form)')
      if (isOpen) GlobPopupModal.hide()
      else GlobPopupModal.show(oneOf(forms))
    },
  ],
]

const buttons = () =>
  reachable(({ props }) => props.onClick && !props.accessibilityState?.disabled)
    .map((node) => ({ node, name: spokenName(node) }))
    .filter(({ name }) => !leaves.test(name))

const pressSomething = async () => {
  const open = phone.windows().at(-1)
  const where = open ?? title()
  const box = oneOf(reachable(({ type, props }) => type === 'TextInput' && props.onChangeText && !props.value))
  if (box && random() < 0.5) await fireEvent.changeText(box, '5')
  const all = buttons()
  // A keyboard or a calendar has more buttons than anybody needs to press.
  const close = open && all.length > 14 && random() < 0.4 && all.find(({ name }) => /^Хаах/.test(name))
  const rated = all.map((button) => ({
    ...button,
    rate: 3 * (pressed.get(`${where}: ${button.name}`) ?? 0) + random(),
  }))
  const next = close || rated.sort((one, other) => one.rate - other.rate)[0]
  if (!next) return
  const step = `${where}: ${next.name}`
  pressed.set(step, (pressed.get(step) ?? 0) + 1)
  go(step)
  await fireEvent.press(next.node)
  await wait(1300)
}

const startAfresh = async () => {
  await screen.unmount()
  await wait(700)
  phone.reset()
  phone.allows = () => random() < 0.6
  await startApp()
}

test('a walk through the app meets no window that hangs, vanishes or covers another one, and loses nothing', async () => {
  await startApp()
  phone.allows = () => random() < 0.6
  let waited = 0
  for (let steps = 0; steps < Number(PRESSES); steps++) {
    if (phone.faults().length) {
      for (const each of phone.faults()) fault(each)
      await startAfresh()
    } else if (phone.isOwn()) {
      go(`(the user in ${phone.windows().at(-1)})`)
      void phone.user(oneOf(answers))
      await wait(900)
    } else if (!phone.windows().length && screen.queryByLabelText('Нэвтрэх нэр')) await enterAs(WHO)
    else if (!buttons().length) {
      await wait(2000)
      if (++waited < 30) continue
      fault(`nothing can be pressed for a minute: ${currentRouteName()} ${title()} ${phone.windows()}`)
      await startAfresh()
    } else {
      const chance = random()
      let share = 0
      const happening = happenings.find(([own]) => chance < (share += own))
      await (happening?.[1]() ? happening[2]() : pressSomething())
    }
    waited = 0
  }
  note(`${pressed.size} buttons`)
  expect(Object.fromEntries(faults)).toEqual({})
}, 36_000_000)
