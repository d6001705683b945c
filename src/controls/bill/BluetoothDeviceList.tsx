import { ScrollView, StyleSheet, View } from 'react-native'
import { translate } from '@/core/language'
import { gutter, Icon, Press, palette, Sheet, Spinner, space, Txt, touch } from '@/core/ui'
import type { LabelPrinter } from '@/platform/labelPrinters'

export interface FoundPrinters {
  paired: LabelPrinter[]
  found: LabelPrinter[]
}
interface Props extends FoundPrinters {
  loading: boolean
  onChoose: (printer: LabelPrinter) => void
  onClose: () => void
}

/** Printers by name; one without a name could not be told from others. */
const Devices = ({ devices, onChoose }: { devices: LabelPrinter[]; onChoose: Props['onChoose'] }) =>
  devices
    .filter(({ name }) => name)
    .map((device) => (
      <Press key={device.address} label={device.name} style={styles.row} onPress={() => onChoose(device)}>
        <Icon name="print" size={16} />
        <Txt>{device.name}</Txt>
      </Press>
    ))

export const BluetoothDeviceList = ({ paired, found, loading, onChoose, onClose }: Props) => (
  <Sheet title={translate('choosePrinter')} onClose={onClose}>
    <ScrollView style={styles.list}>
      <Txt kind="label">{translate('Paired devices')}</Txt>
      <Devices devices={paired} onChoose={onChoose} />
      <View style={styles.title}>
        <Txt kind="label">{translate('Available devices')}</Txt>
        {loading ? <Spinner /> : null}
      </View>
      <Devices devices={found} onChoose={onChoose} />
    </ScrollView>
  </Sheet>
)

const styles = StyleSheet.create({
  list: { paddingHorizontal: gutter, minHeight: 240 },
  title: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginTop: space.l, minHeight: touch },
  row: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    borderBottomWidth: 1,
    borderColor: palette.line,
  },
})
