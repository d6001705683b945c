import type { Server } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import type { Value } from './definitions.ts'

type Dict = Record<string, any>
export type Channel = ReturnType<typeof openChannel>

/** The push channel: open apps of signed-in users, each with a web socket, by the user's id. */
export const openChannel = () => {
  const apps = new Map<string, Set<WebSocket>>()
  const languages = new Map<string, string>()
  const sockets = new WebSocketServer({ noServer: true })
  const send = (socket: WebSocket, frame: Dict) => socket.send(JSON.stringify(frame))

  const join = (socket: WebSocket, userid: string) => {
    const own = apps.get(userid) ?? new Set()
    apps.set(userid, own.add(socket))
    socket.on('error', () => socket.close())
    socket.on('close', () => {
      own.delete(socket)
      if (!own.size) apps.delete(userid)
    })
    // Apps get more than they listen to.
    send(socket, { type: 'connectionId', data: { id: userid } })
    send(socket, { type: 'connections', data: [...apps.keys()] })
  }

  return {
    listen(server: Server) {
      server.on('upgrade', (request, socket, head) => {
        const { pathname, searchParams } = new URL(request.url ?? '/', 'http://localhost')
        const userid = searchParams.get('userid')
        if (!pathname.endsWith('/wsapp/') || !userid) return socket.destroy()
        sockets.handleUpgrade(request, socket, head, (opened) => join(opened, userid))
      })
    },
    users: () => [...apps.keys()],
    /** The language in which a user, a device or a session asked last: notices come in it. */
    noteLanguage: (who: Value, language: string) => void languages.set(String(who), language),
    languageOf: (who?: Value) => languages.get(String(who)) ?? 'mn',
    /** "call_process", "hide_popup" or "notification", with what belongs to it. */
    tell(userid: Value, data: Dict) {
      for (const socket of apps.get(String(userid)) ?? []) send(socket, { type: 'api_send_one_user', data })
    },
    close() {
      for (const own of apps.values()) for (const socket of own) socket.terminate()
    },
  }
}
