// What others of the company do while the user works: they send notices, some about records that are gone by the time
// somebody looks, and open forms over the user's screen.
import { metaId } from '../sample-server/metadata/ids.ts'
import { rowsOf, testClient } from '../sample-server/testClient.ts'

export const openColleagues = async (address) => {
  const client = testClient(() => address)
  const { result: user } = await client.signIn('bold')
  const send = (what) =>
    fetch(`${address}/send`, { method: 'POST', body: new URLSearchParams({ user: user.id, ...what }) })
  const deeds = {
    'sent a notice': () => send({ do: 'notice', text: 'Хурал 10:00 цагт' }),
    'opened a form over the screen': () => send({ do: 'open', form: 'task.insert' }),
    'closed that form again': () => send({ do: 'close' }),
    'asked for leave': () => ask(),
    'asked for leave and took it back': async () => client.call('LEAVE_005', { id: (await ask()).result.id }),
  }
  const ask = async () => {
    const { result: own } = await client.signIn('tuya')
    const kinds = await client.page(metaId('choices of leavekind'))
    return client.call('LEAVE_001', {
      employeeid: own.employeeid,
      kindid: rowsOf(kinds.result)[0].id,
      startdate: '2030-05-06',
      enddate: '2030-05-07',
      reason: 'Сургуулийн баяр',
      approverid: user.employeeid,
    })
  }
  return deeds
}
