import { useEffect } from 'react'
// biome-ignore lint/style/noRestrictedImports: They are fetched only.
import { Image, Platform, View } from 'react-native'
import { Colors } from '../config'
import { translate } from '../language'
import { Button } from '../ui/Button'
import { Icon } from '../ui/Icon'
import { palette } from '../ui/look'
import { pictures } from '../ui/pictures'
import { TextField } from '../ui/TextField'
import { keptValue, useKept } from '../ui/useKept'
import { hideAlert } from './alertState'
import type { AlertOptions } from './CustomAlert'
import { Buttons, Card, DialogMessage, DialogPicture, dialogText, Heading, WhileIdle } from './parts'

const half = { flex: 1 }
/** A remark is read in full while it is written. */
const remark = { maxHeight: 132 }

const good = ['success', 'баярлалаа', 'congrats']

const alertPicture = (title: unknown, message: unknown) => {
  if (message === 'success' || good.includes(String(title).toLowerCase())) return pictures['success.png']
  return title === 'Мэдэгдэл' ? pictures['bell.jpg'] : pictures['error.png']
}

/** A browser fetches a picture when it is first shown, which is too late when the message is that there is no connection. */
export const fetchAlertPictures = () => {
  for (const name of ['error.png', 'ask.png', 'success.png'] as const) {
    const { uri } = pictures[name] as { uri?: string }
    if (uri) Image.prefetch(uri).catch(() => {})
  }
}

export const AlertBody = ({ message, messageTitle, iconName, color, handler }: AlertOptions) => {
  // However it is closed, the user has read it.
  useEffect(() => () => void handler?.(), [])
  return (
    <Card>
      {iconName && iconName !== 'none' ? (
        <Icon name={iconName} size={80} color={color || Colors.mobileSuccessMessageColor || Colors.DEFAULT_COLOR} />
      ) : (
        <DialogPicture source={alertPicture(messageTitle, message)} />
      )}
      {messageTitle === 'success' ? null : <Heading text={dialogText(messageTitle)} />}
      <DialogMessage html text={message} />
      <Buttons>
        <Button autoFocus style={half} title={translate('close')} onPress={hideAlert} />
      </Buttons>
    </Card>
  )
}

const usualAnswers = (exit?: boolean) => ({ no: 'back', yes: exit ? 'exit' : 'yes' })

export const ConfirmDialogBody = ({
  message,
  messageTitle,
  color,
  exit,
  answers = usualAnswers(exit),
  careful = false,
  advised = 'yes',
  handler,
}: AlertOptions) => (
  <WhileIdle>
    <Card>
      <DialogPicture source={pictures[exit ? 'exit.png' : 'ask.png']} />
      <Heading text={dialogText(messageTitle)} color={color} />
      <DialogMessage text={message} />
      <Buttons>
        <Button
          kind={advised === 'no' ? 'primary' : 'secondary'}
          autoFocus={careful}
          style={half}
          title={translate(answers.no)}
          onPress={hideAlert}
        />
        <Button
          kind={advised === 'yes' ? 'primary' : 'secondary'}
          autoFocus={!careful}
          style={half}
          title={translate(answers.yes)}
          onPress={() => handler?.()}
        />
      </Buttons>
    </Card>
  </WhileIdle>
)

/** Who goes on with a remark writes behind it. A browser would begin in front of it. */
const goToEnd = (box: unknown) => {
  const field = box as HTMLTextAreaElement | null
  if (Platform.OS === 'web') field?.setSelectionRange(field.value.length, field.value.length)
}

/** `shown`: this question, which outlives the root that draws it. */
export const InputDialogBody = ({ shown, ...options }: AlertOptions & { shown: object }) => {
  const { message, messageTitle, color, config, onText, handler } = options
  const [text, setText] = useKept<string>(shown, 'text', config?.text ?? '')
  const note = (typed: string) => {
    setText(typed)
    onText?.(typed)
  }
  // The last letters can come together with the press, before they are drawn.
  const typed = () => keptValue(shown, 'text', text).now()
  const answer = (accepted: boolean, answered: string) => {
    hideAlert()
    handler?.(accepted, answered)
  }
  return (
    <Card>
      <DialogPicture source={pictures['inputModalDesctription.png']} />
      <DialogMessage html text={messageTitle} style={{ color: palette.ink }} />
      <Heading text={dialogText(message)} color={color || Colors.TEXT_COLOR} />
      <View style={{ alignSelf: 'stretch' }}>
        <TextField
          ref={goToEnd}
          autoFocus
          multiline
          // Enter begins a new line: a decision that is half explained must not go out with it.
          blurOnSubmit={false}
          style={remark}
          accessibilityLabel={dialogText(message)}
          value={text}
          onChangeText={note}
        />
      </View>
      <Buttons>
        <Button kind="secondary" style={half} title={translate('close')} onPress={() => answer(false, '')} />
        <Button
          style={half}
          title={dialogText(config?.donebuttonname || 'accept')}
          onPress={() => answer(true, typed())}
        />
      </Buttons>
    </Card>
  )
}
