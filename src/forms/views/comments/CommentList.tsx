import { memo, useContext, useEffect, useId, useRef, useState } from 'react'
import { type HostInstance, StyleSheet, View } from 'react-native'
import { focusField, usePlace } from '@/controls/field'
import { pictureSource } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import { activeUserKeyId } from '@/core/sessionUser'
import type { CommentRecord, Dict } from '@/core/types'
import { FailureBar, Press, palette, pictures, radius, Spinner, space, Txt, touch } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { commentsOf, deleteComment, getComments, threadOf } from '../../comments/comments'
import { type FormSession, formOf } from '../../session'
import { pageGutter } from '../FormPage'
import { PageContext } from '../page'
import { commentBox } from './CommentInput'

/** So many answers are shown at first. */
const fewest = 2

interface CommentProps {
  form: FormSession
  comment: CommentRecord
  isAnswer?: boolean
  /** The user has just written it. */
  isSent: boolean
}

const Comment = ({ form, comment, isAnswer, isSent }: CommentProps) => {
  const page = useContext(PageContext)
  const view = useRef<HostInstance>(null)
  // Others have the same buttons.
  const said = useId()
  useEffect(() => {
    if (!isSent) return
    page.reveal(view.current)
    // Not again when the user comes back to the comments.
    commentsOf(form).change({ sent: undefined })
  }, [isSent])
  const { username, commenttext, createddate, createduserid, profilephoto } = comment
  const isOwn = createduserid !== undefined && String(createduserid) === String(activeUserKeyId())
  return (
    <View ref={view} style={[styles.comment, isAnswer && styles.answer]}>
      <Pic alt="" source={pictureSource(profilephoto) ?? pictures['tolvarinv2_local_user.png']} style={styles.person} />
      <View style={styles.said}>
        <View nativeID={said} style={styles.bubble}>
          <Txt style={styles.name}>{username}</Txt>
          <Txt selectable>{commenttext}</Txt>
        </View>
        <View style={styles.below}>
          <Txt kind="small">{createddate}</Txt>
          {isAnswer ? null : (
            <Press
              aria-describedby={said}
              style={styles.button}
              onPress={() => {
                commentsOf(form).change({ answered: comment })
                focusField(commentBox)
              }}
            >
              <Txt kind="small" style={styles.action}>
                {translate('reply')}
              </Txt>
            </Press>
          )}
          {isOwn ? (
            <Press aria-describedby={said} style={styles.button} onPress={() => deleteComment(form, comment)}>
              <Txt kind="small" style={styles.action}>
                {translate('delete')}
              </Txt>
            </Press>
          ) : null}
        </View>
      </View>
    </View>
  )
}

interface ThreadProps {
  form: FormSession
  list: CommentRecord[]
  sent?: string
  widget?: Dict
}

/** All comments. They are drawn again when there are others, and not with each letter of the one that is being written. */
const Thread = memo(({ form, list, sent, widget }: ThreadProps) => {
  useLanguage()
  const [expanded, setExpanded] = useState<string>()
  useEffect(() => {
    const answered = list.find(({ id }) => id === sent)?.parentid
    if (answered) setExpanded(String(answered))
  }, [sent])
  const thread = threadOf(list)
  // The room that a template gives to comments; more of them scroll with the page.
  const { height: minHeight, style } = widget?.commentStyle ?? {}
  return (
    <View style={[styles.thread, { minHeight }, style]}>
      {thread.length ? null : (
        <Txt kind="small" style={styles.empty}>
          {translate('commentRules')}
        </Txt>
      )}
      {thread.map(({ comment, answers }) => {
        const isWhole = answers.length <= fewest || expanded === String(comment.id)
        return (
          <View key={comment.id}>
            <Comment form={form} comment={comment} isSent={sent === comment.id} />
            {isWhole ? null : (
              <Press style={styles.more} onPress={() => setExpanded(String(comment.id))}>
                <Txt kind="small" style={styles.action}>
                  {translate('earlierComments').replace('%', String(answers.length - fewest))}
                </Txt>
              </Press>
            )}
            {(isWhole ? answers : answers.slice(0, fewest)).map((answer) => (
              <Comment key={answer.id} form={form} comment={answer} isAnswer isSent={sent === answer.id} />
            ))}
          </View>
        )
      })}
    </View>
  )
})

/** What was said about the form's record. */
export const CommentList = () => {
  const config = usePlace().config()
  const form = formOf(config)
  const comments = commentsOf(form)
  const { list, failed, sent } = comments.use()
  useEffect(() => {
    const count = (by: number) => comments.change({ threads: comments.now().threads + by })
    count(1)
    void getComments(form)
    return () => count(-1)
  }, [])
  if (failed) return <FailureBar onRetry={() => getComments(form)} />
  if (!list) return <Spinner />
  return <Thread {...{ form, list, sent }} widget={config.widget} />
}

const styles = StyleSheet.create({
  thread: { gap: space.m, paddingHorizontal: pageGutter, paddingVertical: space.m },
  empty: { textAlign: 'center', color: palette.soft, paddingVertical: space.l },
  comment: { flexDirection: 'row', gap: space.s },
  answer: { marginLeft: 48, marginTop: space.s },
  person: { width: 40, height: 40, borderRadius: 20, backgroundColor: palette.ground },
  said: { flex: 1, gap: space.xs },
  bubble: { alignSelf: 'flex-start', padding: space.m, borderRadius: radius.m, backgroundColor: palette.ground },
  name: { fontWeight: '700' },
  button: { minWidth: touch, minHeight: touch, justifyContent: 'center' },
  below: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingLeft: space.m },
  action: { fontWeight: '700', color: palette.soft },
  more: { marginLeft: 48, minHeight: 44, justifyContent: 'center' },
})
