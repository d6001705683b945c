import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { pictureSource } from '@/core/files'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { gutter, Html, Icon, palette, readable, space, Txt } from '@/core/ui'
import { checkHtml, isEmpty, withTags } from '@/core/values'
import { Pic } from '@/platform/Pic'
import { Choice } from '../choice/Choice'
import { TickBox } from '../choice/TickBox'
import { choiceName } from './choice'

/** Rows of the server may carry markup; most are plain texts. */
const RowText = ({ text, small }: { text: string; small?: boolean }) =>
  checkHtml(text) ? (
    <Html html={withTags(text)} />
  ) : (
    <Txt kind={small ? 'small' : 'body'} allowFontScaling={false}>
      {text}
    </Txt>
  )

const Picture = ({ path }: { path: unknown }) => {
  const source = pictureSource(path)
  return source ? <Pic source={source} style={styles.picture} /> : null
}

interface Props {
  id: string
  /** None: the row that takes the choice back. */
  row: Dict | null
  field: FieldMeta
  several: boolean
  on: boolean
  /** Where the arrow keys are. */
  marked: boolean
  onPress: () => void
}

export const ChoiceRow = ({ id, row, field, several, on, marked, onPress }: Props) => (
  <Choice
    role="option"
    nativeID={id}
    on={on}
    tabIndex={-1}
    style={[styles.row, marked && [styles.marked, { boxShadow: `inset 3px 0 0 ${Colors.DEFAULT_COLOR}` }]]}
    onPress={onPress}
  >
    {several ? <TickBox on={on} /> : null}
    {row && !isEmpty(row.profilephoto) ? <Picture path={row.profilephoto} /> : null}
    <View style={styles.texts}>
      {row ? (
        <>
          <RowText text={String(choiceName(row, field))} />
          {isEmpty(row.code) ? null : <RowText small text={String(row.code)} />}
        </>
      ) : (
        <Txt allowFontScaling={false} style={{ color: palette.soft }}>
          {translate('choose')}
        </Txt>
      )}
    </View>
    {on && !several && row ? <Icon name="check" size={15} color={readable(Colors.DEFAULT_COLOR)} /> : null}
  </Choice>
)

const styles = StyleSheet.create({
  row: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: gutter,
    paddingVertical: space.s,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: palette.line,
  },
  marked: { backgroundColor: palette.ground },
  texts: { flex: 1 },
  picture: { width: 36, height: 36, borderRadius: 18, backgroundColor: palette.ground },
})
