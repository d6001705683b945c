import { url } from '@/core/config'
import { setLoginUserInfo } from '@/core/sessionUser'
import { sendOnce } from '@/platform/sendOnce'
import { sendChange } from '.'
import { commandServer, success } from './testServer'

jest.mock('@/platform/sendOnce', () => ({ sendOnce: jest.fn(jest.requireActual('@/platform/sendOnce').sendOnce) }))

test('a change that is asked for again before its answer is sent once; later it is another one', async () => {
  const server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  setLoginUserInfo({ sessionid: 's1', id: '7' })
  server.answers.ORDER_005 = success({ id: '1' })
  const twice = await Promise.all([sendChange('ORDER_005', { id: '1' }), sendChange('ORDER_005', { id: '1' })])
  expect(twice.map(({ answer }) => answer?.response.status)).toEqual(['success', 'success'])
  expect(server.sent).toHaveLength(1)
  // By the way on which nothing is sent again.
  expect(sendOnce).toHaveBeenCalledTimes(1)
  await Promise.all([sendChange('ORDER_005', { id: '1' }), sendChange('ORDER_005', { id: '2' })])
  expect(server.sent).toHaveLength(3)
  server.close()
})
