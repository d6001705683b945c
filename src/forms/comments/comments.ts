import { askDelete, CustomAlert, LoaderModal, showToast, whileWaiting } from '@/core/dialogs'
import { followed } from '@/core/followed'
import { translate } from '@/core/language'
import { serverData } from '@/core/request'
import type { CommentRecord } from '@/core/types'
import { asList, firstRecord, isBlank, isOn } from '@/core/values'
import { type ChangeEnd, sendChange } from '@/session'
import { type FormSession, forEachForm } from '../session'

/** What somebody has to say, and the comment that it answers. */
interface Remark {
  draft: string
  answered?: CommentRecord
}

interface State extends Remark {
  /** Nothing until the server has answered. */
  list?: CommentRecord[]
  /** When that was asked for, by the form's clock. */
  asOf: number
  failed?: boolean
  /** On its way to the server. What is being written meanwhile is another one, also where it says the same. */
  sending?: Remark
  /** The comment that was sent last: its writer wants to see it. */
  sent?: string
  /** What was there before a comment that may have arrived: nobody has seen it among the others, nor missed it there. */
  before?: Set<unknown>
  /**
   * How often the thread is on the screen, and with it the box to write in: twice when its user is back while the first page
   * still slides away.
   */
  threads: number
}

/** What has been said about the form's record, and what the user is about to say. */
export const commentsOf = forEachForm(() => followed<State>({ draft: '', asOf: 0, threads: 0 }))

/** Whether the server still lacks something that the user has written. */
export const hasUnsentComment = (form: FormSession) => {
  const { sending, draft } = commentsOf(form).now()
  return !!sending || !!draft.trim()
}

/** What did not get there is the user's to send again, before whatever has been written since. */
const takeBack = (form: FormSession, { draft, answered }: Remark) => {
  const comments = commentsOf(form)
  const since = comments.now()
  const between = /^(\s|$)/.test(since.draft) ? '' : '\n'
  comments.change({ sending: undefined, draft: draft + between + since.draft, answered: since.answered ?? answered })
}

const byDate = (one: CommentRecord, other: CommentRecord) =>
  String(one.createddate) < String(other.createddate) ? -1 : String(one.createddate) > String(other.createddate) ? 1 : 0

/** Comments with their answers, oldest first. An answer whose comment is gone stands by itself. */
export const threadOf = (list: CommentRecord[]): { comment: CommentRecord; answers: CommentRecord[] }[] => {
  const sorted = [...list].sort(byDate)
  const ids = new Set(sorted.map(({ id }) => String(id)))
  const answersOf = (id: unknown) =>
    sorted.filter(({ parentid }) => !isBlank(parentid) && String(parentid) === String(id))
  return sorted
    .filter(({ parentid }) => isBlank(parentid) || !ids.has(String(parentid)))
    .map((comment) => ({ comment, answers: answersOf(comment.id) }))
}

/** Reads what was said about the record. */
export const getComments = async (form: FormSession, recordId: unknown = form.data?.id): Promise<void> => {
  const { config } = form
  const comments = commentsOf(form)
  if (!isOn(config.isaddoncomment) || isBlank(config.refmetagroupid) || isBlank(recordId)) {
    comments.change({ list: [] })
    return
  }
  const asked = { filterStructureId: config.refmetagroupid, filterRecordId: recordId }
  const asOf = form.values.turns.tick(true)
  const { response } = (await serverData('getComment_004', asked, '', { quiet: true }).catch(() => undefined)) ?? {}
  // What is shown was asked for later: a comment that was sent meanwhile is in there.
  if (asOf < comments.now().asOf) return
  if (response?.status !== 'success') {
    comments.change({ failed: true })
    return
  }
  form.now.commentData = response.result
  comments.change({ list: asList<CommentRecord>(firstRecord(response.result)?.ecmcommentdtl), asOf, failed: false })
}

/**
 * Sends what was written; gives whether nothing is left to send. What the server does not get is there to be sent again; what
 * is said about a new record waits until that is saved.
 */
export const sendComment = async (form: FormSession, recordId: unknown = form.data?.id): Promise<boolean> => {
  const { config } = form
  const comments = commentsOf(form)
  const { draft, answered, sending, list, before } = comments.now()
  if (sending || !draft.trim()) return !sending
  if (isBlank(recordId)) {
    showToast(translate('commentWaits'))
    return false
  }
  const remark = { draft, answered }
  comments.change({ sending: remark, draft: '', answered: undefined })
  const comment = { refStructureId: config.refmetagroupid, recordId, commentText: draft }
  const answer = answered && { isReply: '1', parentid: answered.id }
  const known = before ?? new Set(list?.map(({ id }) => id))
  // Whether a comment whose answer was lost has arrived can be seen among the others.
  const find = async () => {
    await getComments(form, recordId)
    return comments
      .now()
      .list?.findLast(({ id, commenttext }) => !known.has(id) && String(commenttext).trim() === draft.trim())
  }
  let arrived = before && (await find())
  if (before && comments.now().failed) {
    // As long as nobody can look, it is not sent a second time.
    showToast(translate('serverUnreachable'))
    takeBack(form, remark)
    return false
  }
  let unsay = () => {}
  // "May be saved or not" would be said of a decision that waits for the comment. That can go again: it is looked for before.
  const tell = (reason: string, isLost = false) => {
    const shown = CustomAlert.show({ type: 'alert', messageTitle: 'error', message: isLost ? 'serverSilent' : reason })
    unsay = shown.cancel
    return shown
  }
  const end: ChangeEnd = arrived ? {} : await sendChange('clEcmCommentDv_001', { ...comment, ...answer }, { tell })
  if (end.answer || end.isLost) arrived = await find()
  const isSent = !!end.answer || !!arrived
  comments.change({ before: isSent ? undefined : end.isLost ? known : before })
  if (isSent) {
    unsay()
    comments.change({ sending: undefined, sent: arrived?.id })
  } else takeBack(form, remark)
  return isSent
}

export const deleteComment = (form: FormSession, { id, commenttext = '' }: CommentRecord) => {
  const remove = async () => {
    LoaderModal.show()
    const { answer, isLost } = await sendChange('clEcmCommentDv_005', { id })
    if (answer && commentsOf(form).now().answered?.id === id) commentsOf(form).change({ answered: undefined })
    // Until then it is still there.
    if (answer || isLost) await whileWaiting(() => getComments(form))
    else LoaderModal.hide()
  }
  askDelete(commenttext.length > 80 ? `${commenttext.slice(0, 80)}…` : commenttext, 'sureDelete', remove)
}
