import type { Sending } from '@/platform/sendForm'
import { postFile, type UploadFile } from '@/platform/upload'
import { url } from '../config'
import { loginUserInfo } from '../sessionUser'
import type { ServerResponse } from '../types'
import { readAnswer } from '../values'
import { RequestFailure } from './failure'
import { loseSession } from './send'

const servlet = () => url.serverUrl.replace('RestWS/runJsonz', 'FileServlet').replace('RestWS/runJson', 'FileServlet')

const readOrFail = (text: string) => {
  try {
    return readAnswer(text)
  } catch {
    throw new RequestFailure('unreadable')
  }
}

/** Stores a file on the server; the answer names it in `files`. The caller tells the user how it went. */
export const fileUploadServer = async (file: UploadFile, sending?: Sending): Promise<ServerResponse> => {
  const sessionId = loginUserInfo?.sessionid
  if (!sessionId) throw new RequestFailure('sessionLost')
  const text = await postFile(servlet(), file, { sessionId }, sending).catch(() => {
    throw new RequestFailure('unreachable')
  })
  const answer = readOrFail(text)
  const { status, code, text: reason } = answer.response ?? answer
  return status === 'error' && code === 'session_unregistred' ? loseSession(sessionId, reason) : answer
}
