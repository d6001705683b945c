import { StyleSheet, View } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { Button, Icon, Press, palette, radius, Spinner, shadow, space, Txt } from '@/core/ui'

interface Props {
  keys: Dict[]
  busy: boolean
  onChoose: (keyId: unknown) => void
  onBack: () => void
}

/** Several keys: the user says as whom to work. */
export const UserKeys = ({ keys, busy, onChoose, onBack }: Props) => (
  <View style={styles.list}>
    {busy ? (
      <Spinner delay={0} style={styles.waiting} />
    ) : (
      keys.map((key, index) => (
        <Press key={index} testID={`row-${index}`} style={styles.card} onPress={() => onChoose(key.id)}>
          <View style={styles.grow}>
            <Txt style={styles.name}>{String(key.name ?? '')}</Txt>
            {key.code ? <Txt kind="label">{String(key.code)}</Txt> : null}
          </View>
          <Icon name="chevron-right" size={14} color={Colors.DEFAULT_COLOR} />
        </Press>
      ))
    )}
    <Button kind="quiet" disabled={busy} style={{ alignSelf: 'center' }} title={translate('back')} onPress={onBack} />
  </View>
)

const styles = StyleSheet.create({
  list: { gap: space.m },
  waiting: { height: 160 },
  card: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: palette.line,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    ...shadow.card,
  },
  grow: { flex: 1 },
  name: { fontFamily: Fonts.nunitoBold },
})
