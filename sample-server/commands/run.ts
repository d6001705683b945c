import { inLanguage } from '../company/english.ts'
import { Refusal } from '../protocol/answers.ts'
import { billCommands } from './bills.ts'
import type { Call, Commands, Dict } from './call.ts'
import { directoryCommands } from './directory.ts'
import { indicatorCommands } from './indicators.ts'
import { menuCommands } from './menus.ts'
import { metadataCommands } from './metadata.ts'
import { noticeCommands } from './notices.ts'
import { pageCommands } from './pages.ts'
import { runFormCommand } from './records.ts'
import { remarkCommands } from './remarks.ts'
import { rowCommands } from './rows.ts'
import { sessionCommands } from './session.ts'
import type { Session, Sessions } from './sessions.ts'
import { workflowCommands } from './workflow.ts'

const commands: Commands = {
  ...sessionCommands,
  ...menuCommands,
  ...metadataCommands,
  ...pageCommands,
  ...rowCommands,
  ...directoryCommands,
  ...workflowCommands,
  ...remarkCommands,
  ...indicatorCommands,
  ...noticeCommands,
  ...billCommands,
}

/** The session that calls before sign-in carry; a build of the client can be given another. */
const builtInSession = process.env.EXPO_PUBLIC_SESSION_ID || '65178215-7896-4513-8e26-896df9cb36ad'
export const isKnownSession = (id: string, sessions: Sessions) => id === builtInSession || !!sessions.find(id)

/** The user of an app that works without sign-in: they may look at what the company shows to everybody. */
const guest: Session | undefined =
  process.env.EXPO_PUBLIC_WITHOUT_SIGN_IN === '1'
    ? { id: '', userid: null, key: { sees: 'products news', edits: '' } }
    : undefined

export const sessionLost = () =>
  new Refusal('Таны холболтын хугацаа дууссан байна. Дахин нэвтэрнэ үү.', 'session_unregistred')

export const refusalAnswer = ({ message, code }: Refusal, language = 'mn'): Dict => ({
  status: 'error',
  text: inLanguage(message, language),
  ...(code && { code }),
})

export type Request = Dict & { command: string; parameters: Dict }

/** The request record of an envelope, or a refusal that says what is wrong with it. */
export const checkEnvelope = (body: unknown): Request => {
  const request = (body as Dict | null)?.request
  if (!request || typeof request !== 'object') throw new Refusal('Хүсэлтийн бүтэц буруу: "request" алга')
  if (typeof request.command !== 'string' || !request.command)
    throw new Refusal('Хүсэлтийн бүтэц буруу: "command" алга')
  if (request.parameters === null || typeof request.parameters !== 'object') request.parameters = {}
  return request
}

export const runCommand = (
  request: Request,
  place: Pick<Call, 'model' | 'store' | 'sessions' | 'files' | 'channel' | 'origin' | 'tenant'>,
): Dict => {
  const { command, parameters } = request
  // One command of the protocol spells the member with a capital letter.
  const sessionId = String((command === 'connectClient' ? request.sessionId : request.sessionid) ?? '')
  const known = commands[command]
  const atHome = sessionId === '' || sessionId === builtInSession
  const session = atHome ? guest : place.sessions.find(sessionId)
  // Signing in names no language: it is the one in which the device has asked before.
  const device = request.userinfo?.useragent
  const language = String(request.languagecode ?? place.channel.languageOf(device ?? session?.userid))
  const call: Call = {
    ...place,
    command,
    parameters,
    session,
    sessionId,
    language,
  }
  place.store.speak(call.language)
  if (request.languagecode)
    for (const who of [session?.userid, sessionId, device]) if (who) place.channel.noteLanguage(who, language)
  try {
    if (!atHome && !session) throw sessionLost()
    if (known && known.for !== 'everybody' && !session)
      throw sessionId ? new Refusal('Системд нэвтэрнэ үү') : sessionLost()
    if (known?.for === 'user' && !session!.key) throw new Refusal('Салбараа сонгоно уу')
    const reply = known ? known.run(call) : runFormCommand(call)
    if (!reply) throw new Refusal(`"${command}" команд олдсонгүй`)
    return { status: 'success', ...reply }
  } catch (error) {
    if (error instanceof Refusal) return refusalAnswer(error, call.language)
    console.error(command, error)
    return refusalAnswer(new Refusal('Серверт алдаа гарлаа'), language)
  }
}
