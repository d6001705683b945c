import { Colors } from '../config'
import { pictureSource } from '../files/imageSource'
import { translate } from '../language'
import { Button } from '../ui/Button'
import { palette } from '../ui/look'
import { pictures } from '../ui/pictures'
import { hideAlert } from './alertState'
import { Buttons, Card, DialogMessage, DialogPicture, Heading, WhileIdle } from './parts'

/** A function to call, or the name of one that the open screen's expressions declare. */
export type ExpressionAction = ((...none: []) => unknown) | string

interface Props {
  type?: 'error' | 'warning' | (string & {})
  title?: unknown
  message?: unknown
  yesFunctionName?: ExpressionAction
  noFunctionName?: ExpressionAction
  image?: unknown
  cancelButtonName?: string
  doneButtonname?: string
}

let runDeclared: (name: string) => unknown = () => {}
/** The expression engine tells how a declared function is run by its name. */
export const registerDeclaredFunctions = (run: typeof runDeclared) => {
  runDeclared = run
}

/** A question that a script asks. Its texts are shown as they come. */
export const DialogExpression = ({ type, title, message, image, ...rest }: Props) => {
  const { yesFunctionName, noFunctionName, cancelButtonName, doneButtonname } = rest
  const color = type === 'error' ? Colors.RED : type === 'warning' ? '#fcd700' : Colors.DEFAULT_COLOR
  const press = (action?: ExpressionAction) => () => {
    // First away with this question: the answer may ask the next one.
    hideAlert()
    if (typeof action === 'function') action()
    else if (action) runDeclared(action)
  }
  const picture = pictureSource(image)
  return (
    <WhileIdle>
      <Card>
        <DialogPicture source={picture ?? pictures['ask.png']} size={picture && 80} />
        <Heading text={translate(String(title ?? ''))} />
        <DialogMessage text={message} style={{ color: palette.ink }} />
        <Buttons>
          <Button
            kind="secondary"
            style={{ flex: 1 }}
            title={translate(cancelButtonName || 'no')}
            onPress={press(noFunctionName)}
          />
          <Button
            autoFocus
            style={{ flex: 1 }}
            color={color}
            title={translate(doneButtonname || 'yes')}
            onPress={press(yesFunctionName)}
          />
        </Buttons>
      </Card>
    </WhileIdle>
  )
}
