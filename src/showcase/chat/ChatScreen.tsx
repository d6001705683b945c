import { useRef, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { AudioRecordModal } from '@/controls/media'
import { SoundRow } from '@/controls/media/SoundRow'
import { Colors, Fonts, url } from '@/core/config'
import { OpenCamera } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord } from '@/core/types'
import { AboveKeyboard, gutter, Icon, Press, palette, radius, space, TextField, Txt, textOn, touch } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { type ChatMessage, samples } from './messages'

const two = (value: number) => String(value).padStart(2, '0')
const sound = `${url.imageUrl}storage/uploads/samples/note-1.mp3`

const ReceivedMessageBubble = ({ message }: { message: ChatMessage }) => (
  <View style={styles.received}>
    {message.senderProfile ? <Pic source={{ uri: message.senderProfile }} style={styles.sender} /> : null}
    <View style={styles.grown}>
      <View style={styles.when}>
        <Txt kind="small">{translate(message.dayBefore)}</Txt>
        <Txt kind="small" style={styles.date}>
          {message.dateTime}
        </Txt>
      </View>
      <View style={[styles.bubble, message.color ? { borderLeftWidth: 3, borderLeftColor: message.color } : undefined]}>
        <Txt style={styles.content}>{message.content}</Txt>
        {message.coworkerProfile ? <Pic source={{ uri: message.coworkerProfile }} style={styles.coworker} /> : null}
      </View>
    </View>
  </View>
)

const OwnMessageBubble = ({ message }: { message: ChatMessage }) => (
  <View style={styles.own}>
    <Txt kind="small">{message.time}</Txt>
    <View style={[styles.bubble, styles.ownBubble]}>
      {message.pictures?.length ? (
        <View style={styles.pictures}>
          {message.pictures.map((uri) => (
            <Pic key={uri} source={{ uri }} style={styles.sent} />
          ))}
        </View>
      ) : null}
      {message.sound ? <SoundRow id="sent" address={message.sound} /> : null}
      {message.content ? <Txt style={styles.content}>{message.content}</Txt> : null}
    </View>
  </View>
)

const AudioMessageBubble = () => (
  <View style={[styles.bubble, styles.sound]}>
    <SoundRow id="chat" address={sound} />
  </View>
)

const Message = ({ message }: { message: ChatMessage }) => {
  if (String(message.user) !== '0') return <OwnMessageBubble message={message} />
  return message.content === 'music' ? <AudioMessageBubble /> : <ReceivedMessageBubble message={message} />
}

const IconButton = ({ icon, label, onPress }: { icon: string; label: string; onPress: () => void }) => (
  <Press label={translate(label)} style={styles.button} onPress={onPress}>
    <Icon name={icon} size={18} color={palette.soft} />
  </Press>
)

/** A chat on the device alone: what is written here goes nowhere, and is gone with the screen. */
const ChatScreen = () => {
  const [messages, setMessages] = useState(samples)
  const [text, setText] = useState('')
  const [pictures, setPictures] = useState<AttachmentRecord[]>([])
  const list = useRef<React.ComponentRef<typeof ScrollView>>(null)
  useLanguage()
  const add = (message: Partial<ChatMessage>) => {
    const now = new Date()
    const time = `${now.getHours()}:${two(now.getMinutes())}`
    setMessages((before) => [...before, { user: '1', time, content: '', ...message }])
  }
  const send = () => {
    add({ content: text, pictures: pictures.map(({ path }) => String(path)) })
    setText('')
    setPictures([])
  }
  const takePicture = async () => {
    const picture = await OpenCamera()
    if (picture) setPictures((before) => [...before, picture])
  }
  const record = () => AudioRecordModal.show(({ path }) => add({ sound: path }))
  return (
    <View style={styles.page}>
      <AboveKeyboard>
        <ScrollView
          ref={list}
          showsVerticalScrollIndicator={false}
          style={styles.grown}
          contentContainerStyle={styles.messages}
          onContentSizeChange={() => list.current?.scrollToEnd({ animated: false })}
        >
          {messages.map((message, index) => (
            <Message key={index} message={message} />
          ))}
        </ScrollView>
        {pictures.length ? (
          <View style={styles.strip}>
            {pictures.map((picture) => (
              <View key={picture.path}>
                <Pic source={{ uri: picture.path }} style={styles.taken} />
                <Press
                  label={translate('delete')}
                  style={styles.remove}
                  onPress={() => setPictures((before) => before.filter((each) => each !== picture))}
                >
                  <View style={styles.cross}>
                    <Icon name="times" size={11} color="#fff" />
                  </View>
                </Press>
              </View>
            ))}
          </View>
        ) : null}
        <View style={styles.bar}>
          <View style={styles.grown}>
            <TextField
              multiline
              accessibilityLabel={translate('writeMessage')}
              placeholder={translate('writeMessage')}
              boxStyle={styles.box}
              style={styles.input}
              value={text}
              onChangeText={setText}
            />
          </View>
          {text || pictures.length ? (
            <Press
              label={translate('send')}
              style={[styles.button, { backgroundColor: Colors.DEFAULT_COLOR }]}
              onPress={send}
            >
              <Icon name="paper-plane" size={18} color={textOn(Colors.DEFAULT_COLOR)} />
            </Press>
          ) : (
            <>
              <IconButton icon="microphone" label="recordAudio" onPress={record} />
              <IconButton icon="camera" label="takePhoto" onPress={takePicture} />
            </>
          )}
        </View>
      </AboveKeyboard>
    </View>
  )
}
export default ChatScreen

const picture = 60
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.ground },
  grown: { flex: 1 },
  messages: {
    flexGrow: 1,
    justifyContent: 'flex-end',
    gap: space.l,
    paddingHorizontal: gutter,
    paddingVertical: space.l,
  },
  received: { flexDirection: 'row', gap: space.m },
  sender: { width: 40, height: 40, borderRadius: 20 },
  when: { flexDirection: 'row', gap: space.l, marginBottom: space.xs },
  date: { color: palette.warning, fontFamily: Fonts.nunitoMedium },
  bubble: { padding: space.m, borderRadius: radius.m, backgroundColor: palette.card, gap: space.s },
  content: { fontFamily: Fonts.nunitoMedium },
  coworker: { width: 30, height: 30, borderRadius: 15 },
  own: { alignItems: 'flex-end', gap: space.xs },
  ownBubble: { maxWidth: '84%', backgroundColor: '#E7EFFA' },
  sound: { marginLeft: 52, width: '72%', padding: space.xs },
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  sent: { width: 120, height: 120, borderRadius: radius.s },
  strip: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m, paddingHorizontal: gutter, paddingBottom: space.s },
  taken: { width: picture, height: picture, borderRadius: radius.s },
  remove: {
    position: 'absolute',
    top: -14,
    right: -14,
    width: touch,
    height: touch,
    alignItems: 'center',
    justifyContent: 'center',
  },
  cross: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.shade,
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: space.xs,
    paddingHorizontal: gutter,
    paddingVertical: space.s,
  },
  box: { borderRadius: 20, borderWidth: 0, backgroundColor: palette.card },
  input: { maxHeight: 150 },
  button: { width: touch, height: touch, borderRadius: touch / 2, alignItems: 'center', justifyContent: 'center' },
})
