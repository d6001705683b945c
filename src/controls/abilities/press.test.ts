import { showToast } from '@/core/dialogs'
import { recordPlace } from '../field'
import { handleButtonPress } from './press'

jest.mock('@/core/dialogs', () => ({ ...jest.requireActual('@/core/dialogs'), showToast: jest.fn() }))

test.each([
  ['openCallButton', 'Утасны дугаар бүртгэгдээгүй байна'],
  ['openContactButton', 'Имэйл хаяг бүртгэгдээгүй байна'],
])('a press on %s tells what is not known of the person', async (button, message) => {
  await handleButtonPress(recordPlace({ firstname: 'Anu' }), { [button]: '1' })
  expect(showToast).toHaveBeenLastCalledWith(message)
})
