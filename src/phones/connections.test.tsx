import { fireEvent, screen } from '@testing-library/react-native'
import { fileUploadServer } from '@/core/request'
import { GlobPopupModal } from '@/forms'
import { sendChange } from '@/session/change'
import { metaId } from '../../sample-server/metadata/ids'
import { enterAs, press, reachable, spokenName, startApp, wait } from './company'
import { phone } from './phone'

let address = ''
beforeEach(async () => {
  phone.reset()
  address = (await startApp()).address
  await enterAs()
})

/** How often the server has got a command. Not to be asked between a pause and what follows it: that would wake a connection. */
const received = async (name: string) => {
  const requests: { command: string }[] = await (await fetch(`${address}/sample/requests`)).json()
  return requests.filter(({ command }) => command === name).length
}

const file = { uri: 'file:///a.pdf', type: 'application/pdf', name: 'a.pdf' }

/** What the user does before going on. */
const pauses = {
  'a while of reading': () => wait(7000),
  'a while elsewhere': async () => {
    void phone.rest()
    await wait(1000)
  },
}

describe.each(Object.entries(pauses))('after %s', (_, pause) => {
  test('the next press opens a form', async () => {
    await pause()
    await press('Чөлөө хүсэх')
    await wait(2000)
    expect(screen.getByLabelText('Шалтгаан')).toBeTruthy()
  })

  test('a form is saved, once', async () => {
    GlobPopupModal.show(metaId('form task.insert'))
    await wait(4000)
    for (const box of reachable(({ type, props }) => type === 'TextInput' && props.onChangeText && !props.value))
      await fireEvent.changeText(box, 'Бараа тоолох')
    const before = await received('TASK_001')
    await pause()
    await fireEvent.press(reachable(({ props }) => props.onClick).find((node) => /Хадгалах/.test(spokenName(node))))
    await wait(4000)
    expect(screen.getByText('Ажил хадгалагдлаа')).toBeTruthy()
    expect(await received('TASK_001')).toBe(before + 1)
  })

  test('a file is stored, once', async () => {
    await fileUploadServer(file)
    const before = await received('FileServlet')
    await pause()
    expect(await fileUploadServer(file)).toMatchObject({ response: { status: 'success' } })
    expect(await received('FileServlet')).toBe(before + 1)
  })
})

test.each([
  ['TASK_001', () => sendChange('TASK_001', { name: 'Бараа тоолох' })],
  ['FileServlet', () => fileUploadServer(file).catch(() => {})],
])('%s is not sent again when its answer is lost', async (command, change) => {
  const before = await received(command)
  const faults = [{ command, cut: true, after: true, times: 1 }]
  await fetch(`${address}/sample/faults`, { method: 'POST', body: JSON.stringify(faults) })
  await change()
  expect(await received(command)).toBe(before + 1)
})
