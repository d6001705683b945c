import { askDelete, showToast } from '@/core/dialogs'
import { followed } from '@/core/followed'
import { translate } from '@/core/language'
import { serverData } from '@/core/request'
import type { CommentRecord, Dict } from '@/core/types'
import { asList, isBlank, isOn } from '@/core/values'
import { sendChange } from '@/session'
import type { FormSession } from '../session'

interface State {
  /** Nothing until the server has answered. */
  list?: CommentRecord[]
  failed?: boolean
  /** What is being written. */
  draft: string
  /** The comment that it answers. */
  answered?: CommentRecord
  sending?: boolean
  /** The comment that was sent last: its writer wants to see it. */
  sent?: string
  /** The thread is on the screen, and with it the box to write in. */
  isShown?: boolean
}

/** What has been said about the form's record, and what the user is about to say. */
export const newComments = () => followed<State>({ draft: '' })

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
export const getComments = async (form: FormSession): Promise<void> => {
  const { config, data, comments } = form
  if (!isOn(config.isaddoncomment) || isBlank(config.refmetagroupid) || isBlank(data?.id)) {
    comments.change({ list: [] })
    return
  }
  const asked = { filterStructureId: config.refmetagroupid, filterRecordId: data.id }
  const { response } = (await serverData('getComment_004', asked, '', { quiet: true }).catch(() => undefined)) ?? {}
  if (response?.status !== 'success') {
    comments.change({ failed: true })
    return
  }
  form.now.commentData = response.result
  comments.change({ list: asList<CommentRecord>((response.result as Dict | null)?.ecmcommentdtl), failed: false })
}

/**
 * Sends what was written; gives whether nothing is left to send. Until the server has it, it stays where it is: with a new
 * record, until that is saved.
 */
export const sendComment = async (form: FormSession, recordId: unknown = form.data?.id): Promise<boolean> => {
  const { config, comments } = form
  const { draft, answered, sending } = comments.now()
  if (sending || !draft.trim()) return !sending
  if (isBlank(recordId)) {
    showToast(translate('commentWaits'))
    return false
  }
  comments.change({ sending: true })
  const comment = { refStructureId: config.refmetagroupid, recordId, commentText: draft }
  const answer = answered && { isReply: '1', parentid: answered.id }
  const known = new Set(comments.now().list?.map(({ id }) => id))
  const { answer: saved, isLost } = await sendChange('clEcmCommentDv_001', { ...comment, ...answer })
  // Whether a comment whose answer was lost has arrived can be seen among the others.
  if (saved || isLost) await getComments(form)
  const arrived = comments
    .now()
    .list?.findLast(({ id, commenttext }) => !known.has(id) && String(commenttext).trim() === draft.trim())
  if (!saved && !arrived) {
    comments.change({ sending: false })
    return false
  }
  // The user may have gone on writing.
  const now = comments.now()
  const rest = now.draft.startsWith(draft) ? now.draft.slice(draft.length) : now.draft
  comments.change({
    sending: false,
    draft: rest,
    answered: now.answered === answered ? undefined : now.answered,
    sent: arrived?.id,
  })
  return true
}

export const deleteComment = (form: FormSession, { id, commenttext = '' }: CommentRecord) => {
  const remove = async () => {
    const { answer, isLost } = await sendChange('clEcmCommentDv_005', { id })
    if (isLost) await getComments(form)
    if (!answer) return
    if (form.comments.now().answered?.id === id) form.comments.change({ answered: undefined })
    await getComments(form)
  }
  askDelete(commenttext.length > 80 ? `${commenttext.slice(0, 80)}…` : commenttext, 'sureDelete', remove)
}
