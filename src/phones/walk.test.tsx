// Walks through the whole app by chance, what was pressed least first, and fails with what went wrong and the way there.
//   PRESSES=5000 SEED=2 WHO=bayar LOG=walk.txt npx jest --selectProjects iPhone -- walk
import { appendFileSync } from 'node:fs'
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { GlobPopupModal } from '@/forms'
import { AppRoot } from '@/shell/AppRoot'
import { metaId } from '../../sample-server/metadata/ids'
import { nameOf, reachable, signIn, startApp, wait } from './company'
import { phone } from './phone'

const { PRESSES = 400, SEED = 1, WHO = 'bold', LOG } = process.env
const note = (text: string) => LOG && appendFileSync(`${LOG}.${Platform.OS}`, `${text}\n`)
let seed = Number(SEED)
const random = () => {
  seed = (seed * 48_271) % 2_147_483_647
  return seed / 2_147_483_647
}
const oneOf = <Item,>(items: Item[]) => items[Math.floor(random() * items.length)]

const title = () => screen.queryAllByRole('heading').map(nameOf).filter(Boolean)[0] ?? ''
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

test('a walk through the app meets no window that hangs, vanishes or covers another one', async () => {
  const pressed = new Map<string, number>()
  const faults = new Map<string, string>()
  let way: string[] = []
  const go = (step: string) => {
    way = [...way.slice(-3), step]
    note(`  ${step}`)
  }
  await startApp()
  for (let steps = 0; steps < Number(PRESSES); steps++) {
    const open = phone.windows().at(-1) ?? ''
    if (phone.faults().length) {
      for (const fault of phone.faults()) {
        if (!faults.has(fault)) note(`FAULT ${fault}`)
        faults.set(fault, way.join(' > '))
      }
      await screen.unmount()
      await wait(700)
      phone.reset()
      await render(<AppRoot />)
      await wait(3000)
    } else if (phone.isOwn()) {
      go(`(the user in ${open})`)
      void phone.user(oneOf([0, 1, undefined, { assets: [file], canceled: false }]))
      await wait(900)
    } else if (!open && screen.queryByLabelText('Нэвтрэх нэр')) await signIn(WHO)
    else {
      const where = open || title()
      const buttons = reachable(({ props }) => props.onClick && !props.accessibilityState?.disabled)
        .map((node) => ({ node, name: nameOf(node) }))
        .filter(({ name }) => !leaves.test(name))
      const box = oneOf(reachable(({ type, props }) => type === 'TextInput' && props.onChangeText && !props.value))
      if (box && random() < 0.5) await fireEvent.changeText(box, '5')
      if (random() < 0.01) {
        const isOpen = GlobPopupModal.isShow()
        go(isOpen ? '(the server takes its form back)' : '(the server orders a form)')
        if (isOpen) GlobPopupModal.hide()
        else GlobPopupModal.show(oneOf(forms))
      }
      // A keyboard or a calendar has more buttons than anybody needs to press.
      const close = open && buttons.length > 14 && random() < 0.4 && buttons.find(({ name }) => /^Хаах/.test(name))
      const rated = buttons.map((button) => ({
        ...button,
        rate: 3 * (pressed.get(`${where}: ${button.name}`) ?? 0) + random(),
      }))
      const next = close || rated.sort((one, other) => one.rate - other.rate)[0]
      if (next) {
        const step = `${where}: ${next.name}`
        pressed.set(step, (pressed.get(step) ?? 0) + 1)
        go(step)
        await fireEvent.press(next.node)
      }
      await wait(1300)
    }
  }
  note(`${pressed.size} buttons`)
  expect(Object.fromEntries(faults)).toEqual({})
}, 36_000_000)
