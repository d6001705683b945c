import { CustomAlert } from '@/core/dialogs'
import { sameWork } from '@/core/order'
import { failureKind, serverData, type Target } from '@/core/request'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, ServerResponse } from '@/core/types'
import { isOnline } from '@/platform/network'

export interface ChangeEnd {
  /** There when the server has confirmed the change. */
  answer?: ServerResponse
  /** The change may have been made or not. */
  isLost?: boolean
  /** The server has refused it. A colleague may have been quicker: what is shown of the record can be old. */
  isRefused?: boolean
}

const refuse = (message: string, lasting = false) =>
  CustomAlert.show({ type: 'alert', messageTitle: 'error', message, lasting })

export interface ChangeOptions {
  /** Says what is known of a change that was not confirmed, where the caller has more to add. */
  tell?: typeof refuse
  target?: Target
}

const send = async (
  command: string,
  parameters: Dict,
  { tell = refuse, target }: ChangeOptions,
): Promise<ChangeEnd> => {
  if (!(await isOnline())) {
    tell('notSavedOffline')
    return {}
  }
  let answer: ServerResponse | undefined
  try {
    answer = await serverData(command, parameters, target, { quiet: true, once: true })
  } catch (error) {
    // The user is at the sign-in screen, and has been told why.
    if (failureKind(error) === 'sessionLost') return {}
  }
  const { status, text } = answer?.response ?? {}
  if (status === 'success') return { answer }
  // A refusal without a reason is one all the same.
  if (text || status === 'error') {
    tell(text || 'requestError')
    return { isRefused: true }
  }
  // The list that is loaded anew to show what has become of the change can fail, too.
  tell('saveAnswerLost', true)
  return { isLost: true }
}

const changes = sameWork<string, ChangeEnd>()

/**
 * Sends a command that changes records, once: nothing is sent again by itself, nor when the user presses again before the
 * answer, as is possible when a message has taken the loading sign away. Unless the server has confirmed the change, the
 * user is told what is known of it.
 */
export const sendChange = (command: string, parameters: Dict, options: ChangeOptions = {}): Promise<ChangeEnd> =>
  changes.run(JSON.stringify([loginUserInfo?.sessionid, command, parameters]), () => send(command, parameters, options))
