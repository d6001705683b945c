import { memo, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { imageAddress, writableMarkup } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import { setHeight } from '@/core/sizes'
import { later, noteKey, palette, radius, readable, space, useTyping } from '@/core/ui'
import { writePath } from '@/core/values'
import {
  type ControlProps,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  useComplaint,
  useFieldState,
  useFieldValue,
  usePlace,
} from '../../field'
import { editorWords } from './editorActions'
import { RenderWebView } from './RenderWebView'

const EditorPage = later(() => import('./EditorPage'))

/** A formatted text, for writing. */
export const RenderTextEditor = memo((props: ControlProps) => {
  const { item } = props
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const complaint = useComplaint()
  const typing = useTyping()
  const value = String(useFieldValue(item) ?? '')
  const written = useRef<string>(undefined)
  const opened = useRef({ value, times: 0 })
  // What others put into the field takes the place of what stands there; the editor's own text comes back to it as well.
  if (value !== opened.current.value && value !== written.current) {
    opened.current = { value, times: opened.current.times + 1 }
    written.current = undefined
  }
  if (!state.editable) return <RenderWebView {...props} />
  const label = fieldLabel(item) || translate('context')
  // No script follows a text while it is written; the record has it whenever it is saved.
  const write = async (html: string) => {
    noteKey()
    written.current = html
    writePath(place.record(), place.pathOf(item), html)
    place.noteTyped?.(item)
  }
  return (
    <View testID={fieldTestID(place, item)} {...complaint} style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} state={state} style={item.inputLabelStyle} />
      <View style={[styles.editor, { height: Math.max(380, setHeight(50)) }]}>
        <EditorPage
          times={opened.current.times}
          html={writableMarkup(opened.current.value)}
          pictures={imageAddress('')}
          label={label}
          placeholder={label}
          words={Object.fromEntries(editorWords.map((name) => [name, translate(`editor.${name}`)]))}
          accent={readable(Colors.DEFAULT_COLOR)}
          font={Fonts.nunito}
          onChange={write}
          onFocus={async () => typing.enter()}
          onBlur={async () => typing.leave()}
          dom={{ scrollEnabled: false, style: StyleSheet.absoluteFill }}
        />
      </View>
    </View>
  )
})

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  editor: { borderWidth: 1, borderColor: palette.edge, borderRadius: radius.m, overflow: 'hidden' },
})
