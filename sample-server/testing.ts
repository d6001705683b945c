import type { ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'

type Dict = Record<string, any>

/** How the server misbehaves for a command. */
interface Fault {
  /** Name of the command, "FileServlet" or "getPhysicalFile"; every command when "*" or absent. */
  command?: string
  /** Only for calls with this among their parameters, such as the id of a list. */
  about?: string
  /** Milliseconds before the answer. */
  delay?: number
  /** The answer waits until the faults are set anew. */
  held?: boolean
  /** Answers with this HTTP status and this text instead. */
  status?: number
  body?: string
  /** Refuses the command. */
  error?: { text: string; code?: string }
  /** Drops the connection. */
  cut?: boolean
  /** The command is carried out all the same; only its answer suffers. */
  after?: boolean
  /** How often, before the fault is forgotten. Always when absent. */
  times?: number
}

const secret = /password/i
const masked = (value: any): any => {
  if (!value || typeof value !== 'object') return value
  const members = Object.entries(value).map(([name, inner]) => [name, secret.test(name) ? '***' : masked(inner)])
  return Array.isArray(value) ? value.map(masked) : Object.fromEntries(members)
}

export const openTesting = () => {
  let faults: (Fault & { released?: Promise<void> })[] = []
  let release = () => {}
  let requests: Dict[] = []
  return {
    setFaults(list: Fault[]) {
      release()
      const released = new Promise<void>((resolve) => (release = resolve))
      faults = list.map((fault) => ({ ...fault, released: fault.held ? released : undefined }))
    },
    requests: () => requests,
    forget() {
      requests = []
    },
    note(path: string, request: Dict) {
      requests = [...requests.slice(-499), { path, ...masked(request) }]
    },
    /** The fault that a command meets now, if any. */
    take(command: string, parameters: Dict = {}) {
      const fault = faults.find(
        (one) =>
          (!one.command || one.command === '*' || one.command === command) &&
          (!one.about || Object.values(parameters).includes(one.about)),
      )
      if (fault?.times !== undefined && --fault.times <= 0) faults = faults.filter((one) => one !== fault)
      return fault
    },
  }
}

/** Lets the fault happen; false when the ordinary answer is still to be sent. */
export const misbehave = async (fault: Fault & { released?: Promise<void> }, response: ServerResponse) => {
  await fault.released
  if (fault.delay) await wait(fault.delay)
  if (fault.cut) {
    response.destroy()
    return true
  }
  if (fault.status === undefined && fault.body === undefined) return false
  response.writeHead(fault.status ?? 200, { 'Content-Type': 'text/html; charset=utf-8' }).end(fault.body ?? '')
  return true
}
