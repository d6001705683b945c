import { useEffect, useRef } from 'react'
import { Platform, StyleSheet, type TextInputInstance, type TextInputKeyPressEvent, View } from 'react-native'
import { onFocusAsked, usePlace } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import { CloseButton, Icon, Press, palette, Spinner, space, TextField, Txt, touch } from '@/core/ui'
import { commentsOf, sendComment } from '../../comments/comments'
import { formOf } from '../../session'
import { pageGutter, pageWidth } from '../FormPage'

/** The box to write in, as it is found to give it the focus. */
export const commentBox = 'comment-input'

/** In a box of several lines browsers take Enter for a line break. Shift and Enter still is one. */
const onEnter = (done: () => void) => (event: TextInputKeyPressEvent) => {
  const { key, shiftKey, isComposing } = event.nativeEvent as unknown as KeyboardEvent
  if (key !== 'Enter' || shiftKey || isComposing) return
  event.preventDefault()
  done()
}

/** Where a comment is written. It is there while the comments are, and stands above the keyboard. */
export const CommentInput = () => {
  useLanguage()
  const form = formOf(usePlace().config())
  const comments = commentsOf(form)
  const { draft, answered, sending, threads } = comments.use()
  const box = useRef<TextInputInstance>(null)
  useEffect(() => onFocusAsked(commentBox, () => box.current?.focus()), [])
  if (!threads) return null
  const send = () => void sendComment(form)
  return (
    <View style={styles.bar}>
      <View style={styles.content}>
        {answered ? (
          <View style={styles.answered}>
            <View style={styles.quote}>
              <Txt kind="small" numberOfLines={1}>{`${translate('Replying to: ')}${answered.username ?? ''}`}</Txt>
              <Txt kind="small" numberOfLines={1} style={{ color: palette.soft }}>
                {answered.commenttext}
              </Txt>
            </View>
            <CloseButton onPress={() => comments.change({ answered: undefined })} />
          </View>
        ) : null}
        <TextField
          ref={box}
          testID={commentBox}
          multiline
          accessibilityLabel={translate('leaveComment')}
          placeholder={sending?.draft ?? translate('leaveComment')}
          returnKeyType="go"
          style={styles.input}
          value={draft}
          onChangeText={(text) => comments.change({ draft: text })}
          onSubmitEditing={send}
          onKeyPress={Platform.OS === 'web' ? onEnter(send) : undefined}
          right={
            <Press label={translate('send')} disabled={!!sending || !draft.trim()} style={styles.send} onPress={send}>
              {sending ? (
                <Spinner size="small" delay={0} />
              ) : (
                <Icon name="paper-plane" size={18} color={palette.soft} />
              )}
            </Press>
          }
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { backgroundColor: palette.card, borderTopWidth: StyleSheet.hairlineWidth, borderColor: palette.line },
  content: {
    width: '100%',
    maxWidth: pageWidth,
    alignSelf: 'center',
    gap: space.xs,
    paddingHorizontal: pageGutter,
    paddingVertical: space.s,
  },
  answered: { flexDirection: 'row', alignItems: 'center' },
  quote: { flex: 1 },
  input: { maxHeight: 120 },
  send: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
})
