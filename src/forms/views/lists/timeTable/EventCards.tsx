import { FlatList, StyleSheet, View } from 'react-native'
import { fieldLabel } from '@/controls/field'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { gutter, Icon, Press, palette, radius, Sheet, space, Txt } from '@/core/ui'
import { type EventColumns, eventText, type TimedEvent, timeRange } from './events'

interface Props {
  title: string
  events: TimedEvent[]
  columns: EventColumns
  onClose: () => void
}

const Line = ({ icon, name, value }: { icon?: string; name: string; value: string }) => (
  <View style={styles.line}>
    {icon ? <Icon name={icon} size={14} color={palette.soft} /> : null}
    <Txt style={styles.text}>
      {name}: {value}
    </Txt>
  </View>
)

/** What there is to know about some events. A press on one of them closes it again. */
export const EventCards = ({ title, events, columns, onClose }: Props) => {
  const { more, who } = columns
  return (
    <Sheet title={title} onClose={onClose}>
      <FlatList
        data={events}
        keyExtractor={({ row }, index) => String(row.id ?? index)}
        contentContainerStyle={styles.cards}
        renderItem={({ item: event }) => (
          <Press style={[styles.card, { borderLeftColor: event.color }]} onPress={onClose}>
            <Txt kind="heading">{event.title}</Txt>
            {more
              .filter((column): column is FieldMeta => !!column)
              .map((column) => (
                <Line key={column.id} name={fieldLabel(column)} value={eventText(event.row, column)} />
              ))}
            <Line icon="clock" name={translate('eventTime')} value={timeRange(event)} />
            {who ? (
              <Line
                icon={String(who.iconname || 'users').replace(/^fa-/, '')}
                name={fieldLabel(who)}
                value={eventText(event.row, who)}
              />
            ) : null}
          </Press>
        )}
      />
    </Sheet>
  )
}

const styles = StyleSheet.create({
  cards: { paddingHorizontal: gutter, paddingBottom: space.m, gap: space.m },
  card: {
    gap: space.xs,
    padding: space.m,
    borderLeftWidth: 4,
    borderRadius: radius.m,
    backgroundColor: palette.ground,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  text: { flex: 1, color: palette.soft },
})
