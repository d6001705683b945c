import { gunzipSync, gzipSync } from 'node:zlib'

type Dict = Record<string, any>

/** Rows of an answer: what stands under whole-number keys. */
export const rowsOf = (result: Dict): Dict[] =>
  Object.entries(result ?? {}).flatMap(([key, row]) => (/^\d+$/.test(key) ? [row] : []))

/** Speaks to the server as the app does, for tests that need no app. */
export const testClient = (address: () => string) => {
  let sessionid: string | undefined = ''
  const send = async (request: Dict): Promise<Dict> => {
    const body = gzipSync(JSON.stringify({ request })).toString('base64')
    // The server ends an idle connection after a while, which may be just when the next request is on its way.
    const options = { method: 'POST', body, headers: { connection: 'close' } }
    const answer = await (await fetch(`${address()}/erp-services/RestWS/runJsonz`, options)).text()
    return JSON.parse(gunzipSync(Buffer.from(answer, 'base64')).toString('utf8')).response
  }
  const call = (command: string, parameters: Dict = {}, more: Dict = {}) =>
    send({ languagecode: 'mn', command, ismobile: '1', parameters, zip: '1', sessionid, ...more })
  const page = (systemmetagroupid: string, criteria: Dict = {}, offset = 1, sortcolumnnames: Dict = {}) =>
    call('PL_MDVIEW_004', {
      systemmetagroupid,
      criteria,
      paging: { sortcolumnnames, offset, pageSize: 50 },
      pagingWithoutAggregate: '1',
    })
  /** Signs in and, with a place among the user's keys, starts to work there. */
  const signIn = async (username: string, password = `${username}123`, key: number | null = 0) => {
    const login = await send({ command: 'login', ismobile: '1', zip: '1', parameters: { username, password } })
    sessionid = login.result?.sessionid
    const userKeyId = login.result?.userkeys?.[key ?? -1]?.id
    if (userKeyId) await send({ zip: '1', command: 'connectClient', sessionId: sessionid, parameters: { userKeyId } })
    return login
  }
  return { send, call, page, signIn }
}
