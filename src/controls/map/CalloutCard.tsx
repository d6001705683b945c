import { ScrollView, StyleSheet, View } from 'react-native'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { Button, CloseButton, Icon, Layer, palette, radius, shadow, space, Txt } from '@/core/ui'
import { getIconName } from '@/core/values'
import { textInRow } from '../display/text/shownText'
import { fieldLabel } from '../field/FieldLabel'
import { isAttendance } from './markers'

interface Props {
  record: Dict
  fields: FieldMeta[]
  onOpen?: () => void
  onClose: () => void
}

/** A field of the card and what the record has in it, by its place in the template. */
export const cardTexts = (record: Dict, fields: FieldMeta[]) => {
  const at = (position: string) => fields.findLast((field) => String(field.themepositionno) === position)
  const text = (field: FieldMeta | undefined) => (field ? textInRow(record, field) : '')
  const [first, ...others] = ['1', '2', '3', '4'].map(at)
  const icons = [first?.iconname, others[1]?.iconname, others[2]?.iconname]
  const title = text(first) || String(record.coordinatename ?? (isAttendance(record) ? record.title : undefined) ?? '')
  const lines = others.map((field, index) => ({
    icon: getIconName(icons[index]) ?? ['map-marker-alt', 'building', 'user'][index],
    color: ['#6069E2', '#FF6C63', '#39B8BE'][index],
    label: field ? fieldLabel(field) : '',
    text: text(field),
  }))
  return { title, lines: lines.filter((line) => line.text) }
}

/** What a marker stands for, and the way to the whole record. */
export const CalloutCard = ({ record, fields, onOpen, onClose }: Props) => {
  const { title, lines } = cardTexts(record, fields)
  return (
    <Layer shade="rgba(0, 0, 0, 0.4)" label={title} onClose={onClose}>
      <View style={styles.card}>
        <View style={styles.head}>
          <Txt kind="heading" style={styles.title}>
            {title}
          </Txt>
          <CloseButton onPress={onClose} />
        </View>
        {lines.length ? (
          <ScrollView style={styles.lines} contentContainerStyle={styles.apart}>
            {lines.map(({ icon, color, label, text }) => (
              <View key={color} style={styles.line}>
                <View style={[styles.square, { backgroundColor: color }]}>
                  <Icon name={icon} size={14} color="#fff" />
                </View>
                <View style={styles.texts}>
                  {label ? <Txt kind="small">{label}</Txt> : null}
                  <Txt>{text}</Txt>
                </View>
              </View>
            ))}
          </ScrollView>
        ) : null}
        {onOpen ? <Button kind="secondary" title={translate('seeDetails')} onPress={onOpen} /> : null}
      </View>
    </Layer>
  )
}

const styles = StyleSheet.create({
  card: {
    width: 300,
    maxWidth: '100%',
    flexShrink: 1,
    gap: space.m,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
  head: { flexDirection: 'row', alignItems: 'center', marginTop: -space.s, marginRight: -space.s },
  title: { flex: 1 },
  lines: { flexGrow: 0 },
  apart: { gap: space.m },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  square: { width: 30, height: 30, borderRadius: radius.s, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1 },
})
