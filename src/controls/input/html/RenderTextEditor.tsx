/*
 * Picks the writing or the reading view of a formatted text field, and ties the editor page to the
 * record. Text goes to EditorPage as html with a count, and each change comes back through write,
 * which puts it into the record. Two refs tell the user's own typing from changes made elsewhere,
 * so that only the latter are shown anew. A page that is opened again calls latest, which reads
 * the record afresh, as html does not follow the typing.
 */
import { memo, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { imageAddress, writableMarkup } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import { setHeight } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { lazyPart, noteKey, palette, radius, readable, space, useTyping } from '@/core/ui'
import { writePath } from '@/core/values'
import {
  type ControlProps,
  FieldLabel,
  type FieldState,
  fieldLabel,
  fieldTestID,
  readField,
  useComplaint,
  useFieldState,
  usePlace,
  useWatched,
} from '../../field'
import { editorWords } from './editorActions'
import { RenderWebView } from './RenderWebView'

const EditorPage = lazyPart(() => import('./EditorPage'))

const Editor = ({ item, state }: { item: FieldMeta; state: FieldState }) => {
  useLanguage()
  const place = usePlace()
  const complaint = useComplaint()
  const typing = useTyping()
  /** The text that the page has. */
  const has = useRef<string>(undefined)
  // Goes up only for text that did not come from this editor. With A put there, B typed and A put
  // there again, the text is A both times, but times goes from 1 to 2, and that makes EditorPage
  // show it again.
  const put = useRef({ text: '', times: 0 })
  // What others put into the field takes the place of what stands there, also where they have put the same there before.
  const { text, times } = useWatched((own) => {
    const text = String(readField(own, item) ?? '')
    // On the first run has is undefined, so even an empty field counts as put there once.
    if (text !== has.current) put.current = { text, times: put.current.times + 1 }
    has.current = text
    return put.current
  })
  const label = fieldLabel(item) || translate('context')
  // No script follows a text while it is written; the record has it whenever it is saved.
  const write = async (html: string) => {
    noteKey()
    // This has to come before writePath: a watcher that then reads the field finds the same text
    // and leaves put alone. Otherwise the typed text would be shown anew and the cursor thrown to
    // the end.
    has.current = html
    writePath(place.record(), place.pathOf(item), html)
    place.noteTyped?.(item)
  }
  return (
    <View testID={fieldTestID(place, item)} {...complaint} style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} state={state} style={item.inputLabelStyle} />
      <View style={[styles.editor, { height: Math.max(380, setHeight(50)) }]}>
        <EditorPage
          times={times}
          html={writableMarkup(text)}
          pictures={imageAddress('')}
          label={label}
          placeholder={label}
          words={Object.fromEntries(editorWords.map((name) => [name, translate(`editor.${name}`)]))}
          accent={readable(Colors.DEFAULT_COLOR)}
          font={Fonts.nunito}
          onChange={write}
          latest={async () => writableMarkup(String(readField(place, item) ?? ''))}
          onFocus={async () => typing.enter()}
          onBlur={async () => typing.leave()}
          dom={{ scrollEnabled: false, style: StyleSheet.absoluteFill }}
        />
      </View>
    </View>
  )
}

/** A formatted text, for writing. */
export const RenderTextEditor = memo((props: ControlProps) => {
  const state = useFieldState(props.item)
  return state.editable ? <Editor item={props.item} state={state} /> : <RenderWebView {...props} />
})

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  editor: { borderWidth: 1, borderColor: palette.edge, borderRadius: radius.m, overflow: 'hidden' },
})
