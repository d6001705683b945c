import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue, screenValues } from '@/core/globValue'
import { installHosts } from '@/core/hosts'
import { installEffects } from '@/core/request'
import { clearUserInfo, sessionConnected, setUserInfo } from '@/core/sessionUser'
import { endSession } from './end'
import { noteUser } from './lastUser'
import { runNotification, takeNotice } from './notifications'
import { installPushOrders, openPushSocket } from './pushChannel'
import { commandServer, refusal, success, until } from './testServer'

const signedIn = (id: string) => {
  setUserInfo({ id, sessionid: 's', name: 'Болд & Ко' })
  sessionConnected()
}

describe('a pressed notice', () => {
  let server: Awaited<ReturnType<typeof commandServer>>
  const open = jest.fn()
  const reportError = jest.fn()
  const show = jest.spyOn(CustomAlert, 'show')
  const message = { data: { notId: '5', notUserId: '6', id: '7', fullMessage: 'Text' } }
  beforeAll(async () => {
    server = await commandServer()
    url.serverUrl = `${server.origin}/runJsonz`
    installHosts({ navigator: { open } as never })
    installEffects({ reportError, stopLoaders: () => {}, sessionLost: () => {} })
  })
  afterAll(() => server.close())
  beforeEach(() => {
    server.answers.OMS_NOTIFICATION_GET_LIST_004 = success({ processmetadataid: '99' })
    server.answers.readNtfNotification_002 = success(null)
    jest.clearAllMocks()
    clearUserInfo()
    noteUser({ id: '1' })
  })

  test('opens its record at once for who is signed in', async () => {
    signedIn('1')
    globValue.selectDataViewItemValue = { id: 'pressed before' }
    let left: unknown
    open.mockImplementationOnce(() => {
      left = screenValues().selectDataViewItemValue
    })
    await runNotification(message)
    expect(open).toHaveBeenCalledWith(expect.objectContaining({ actionmetadataid: '99', id: '7' }), { id: '7' })
    expect([left, globValue.selectDataViewItemValue]).toEqual([{ id: 'pressed before' }, { id: '7' }])
    expect(takeNotice()).toBeUndefined()
  })

  test.each([
    ['1', true],
    ['2', false],
  ])('waits for the user to whom it was sent, and for him only once (user %s)', async (id, isMeant) => {
    await runNotification(message)
    expect(open).not.toHaveBeenCalled()
    signedIn(id)
    expect(takeNotice()?.item?.id).toBe(isMeant ? '7' : undefined)
    expect(takeNotice()).toBeUndefined()
  })

  test.each([
    ['has not come', true],
    ['has been seen', undefined],
  ])('is there after the next sign-in when the session has ended before: its record %s', async (_, isLoading) => {
    signedIn('1')
    await runNotification(message)
    globValue.runNextScreen = isLoading
    endSession('lost')
    signedIn('1')
    expect(takeNotice()?.item?.id).toBe(isLoading && '7')
  })

  test('opens nothing when the server refuses its record; a refused receipt is told, and the rest goes on', async () => {
    signedIn('1')
    server.answers.OMS_NOTIFICATION_GET_LIST_004 = refusal('Busy')
    await runNotification(message)
    expect([open.mock.calls, show.mock.calls, reportError.mock.calls]).toEqual([[], [], []])
    server.answers.OMS_NOTIFICATION_GET_LIST_004 = success([{ processmetadataid: '99' }])
    server.answers.readNtfNotification_002 = refusal('Full')
    await runNotification(message)
    expect(open).toHaveBeenCalledTimes(1)
    await until(() => reportError.mock.calls.length)
    expect(reportError.mock.calls[0][0]).toBe('Full')
  })

  test('without a record shows its text, also after the session before has ended', async () => {
    await runNotification({ data: { fullMessage: 'Text' } })
    endSession('lost')
    signedIn('1')
    expect(takeNotice()).toMatchObject({ onlyAlert: '1', data: { fullMessage: 'Text' } })
    server.answers.OMS_NOTIFICATION_GET_LIST_004 = success(null)
    await runNotification(message)
    expect(show).toHaveBeenCalledWith(expect.objectContaining({ message: 'Text' }))
  })
})

describe('the push channel', () => {
  class Socket {
    static all: Socket[] = []
    readonly address: string
    sent: string[] = []
    closed = false
    onopen?: () => void
    onclose?: () => void
    onmessage?: (event: { data: string }) => void
    constructor(address: string) {
      this.address = address
      Socket.all.push(this)
    }
    send = (text: string) => void this.sent.push(text)
    close = () => {
      this.closed = true
    }
  }
  const orders = { openForm: jest.fn(), closeForm: jest.fn(), notice: jest.fn() }
  const real = globalThis.WebSocket
  beforeAll(() => {
    jest.useFakeTimers()
    globalThis.WebSocket = Socket as never
    url.pushUrl = 'wss://push'
    installPushOrders(orders)
  })
  afterAll(() => {
    jest.useRealTimers()
    globalThis.WebSocket = real
    url.pushUrl = ''
  })
  beforeEach(() => {
    Socket.all = []
    jest.clearAllMocks()
    globValue.customerConfig = { isusemobilechat: '1' }
    signedIn('1')
  })
  afterEach(() => endSession('lost'))

  test('is one for a user, and none without one', () => {
    clearUserInfo()
    openPushSocket()
    expect(Socket.all).toEqual([])
    signedIn('1')
    openPushSocket()
    openPushSocket()
    const address = `wss://push/wsapp/?room=10&userid=1&name=${encodeURIComponent('Болд & Ко')}`
    expect(Socket.all).toMatchObject([
      { address, closed: true },
      { address, closed: false },
    ])
    globValue.customerConfig = { isusemobilechat: '0' }
    openPushSocket()
    expect([Socket.all.length, Socket.all[1].closed]).toEqual([2, true])
  })

  test('comes back after a loss with growing pauses, until the session ends', () => {
    openPushSocket()
    const pauses = Array.from({ length: 3 }, () => {
      const before = Socket.all.length
      Socket.all.at(-1)!.onclose!()
      let waited = 0
      for (; Socket.all.length === before; waited += 100) jest.advanceTimersByTime(100)
      return waited
    })
    expect(pauses[2]).toBeGreaterThan(pauses[0])
    const last = Socket.all.at(-1)!
    endSession('lost')
    expect(last.closed).toBe(true)
    last.onclose!()
    jest.advanceTimersByTime(200_000)
    expect(Socket.all.at(-1)).toBe(last)
  })

  test('takes the orders that it knows, and nothing else', () => {
    openPushSocket()
    const [socket] = Socket.all
    socket.onopen!()
    expect(JSON.parse(socket.sent[0])).toEqual({ type: 'login', data: { hasAudioDevice: true, hasVideoDevice: true } })
    const say = (data: unknown, type = 'api_send_one_user') =>
      socket.onmessage!({ data: JSON.stringify({ type, data }) })
    for (const data of [null, [], 'text', { type: 'call_process' }, { type: 'other' }]) say(data)
    say({ type: 'hide_popup' }, 'chat_message')
    socket.onmessage!({ data: 'no JSON' })
    expect(orders.openForm).not.toHaveBeenCalled()
    expect(orders.closeForm).not.toHaveBeenCalled()
    say({ type: 'call_process', processId: '5', isClose: '0' })
    say({ type: 'hide_popup' })
    expect(orders.openForm).toHaveBeenCalledWith({ processId: '5', isClose: '0' })
    expect(orders.closeForm).toHaveBeenCalledTimes(1)
  })
})
