import { useRef, useState } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CustomAlert, showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import { Button, barInk, ErrorState, gutter, Header, Icon, palette, space } from '@/core/ui'
import { type LabelPrinter, labelPrinters, printPicture } from '@/platform/labelPrinters'
import { Pic } from '@/platform/Pic'
import { BluetoothDeviceList, type FoundPrinters } from './BluetoothDeviceList'

/** What a printer or the system itself objects to says little to users: a sentence for them comes first. */
const tell = (error: unknown) => {
  const reason = (error as Error)?.message || 'notPrinted'
  const known = translate(reason)
  const message = known === reason ? `${translate('notPrinted')}\n${reason}` : known
  CustomAlert.show({ type: 'alert', messageTitle: 'error', message })
}

const none: FoundPrinters = { paired: [], found: [] }

const BillView = ({ image, onClose }: { image: string; onClose: () => void }) => {
  const { height } = useWindowDimensions()
  const { bottom } = useSafeAreaInsets()
  const [choosing, setChoosing] = useState(false)
  const [printers, setPrinters] = useState(none)
  const [busy, setBusy] = useState(false)
  const [broken, setBroken] = useState(false)
  const printing = useRef(false)
  const address = `data:image/png;base64,${image}`

  /** Whatever comes of it, the wheel stops and a failure is told. */
  const work = async (run: () => Promise<void>) => {
    setBusy(true)
    try {
      await run()
    } catch (error) {
      tell(error)
    } finally {
      setBusy(false)
    }
  }

  const print = () =>
    work(async () => {
      if (printPicture) return printPicture(address)
      setChoosing(true)
      const paired = await labelPrinters!.enable()
      setPrinters({ paired, found: [] })
      const found = await labelPrinters!.scan()
      setPrinters({ paired, found: found.filter((one) => !paired.some((other) => other.address === one.address)) })
    })

  const printOn = async ({ address }: LabelPrinter) => {
    // Somebody who presses again does not want two bills.
    if (printing.current) return
    printing.current = true
    await work(async () => {
      await labelPrinters!.connect(address)
      await labelPrinters!.print(address, image)
      setChoosing(false)
      onClose()
      showToast(translate('success'))
    })
    printing.current = false
  }

  return (
    <View style={styles.window}>
      <Header title="printBill" renderLeft={() => <Icon name="arrow-left" color={barInk()} />} onPressLeft={onClose} />
      {broken ? (
        <ErrorState text="billBroken" />
      ) : (
        <ScrollView style={styles.page} contentContainerStyle={styles.content}>
          <Pic
            alt={translate('printBill')}
            source={{ uri: address }}
            resizeMode="contain"
            style={[styles.picture, { height: height * 0.8 }]}
            onError={() => setBroken(true)}
          />
        </ScrollView>
      )}
      <View style={[styles.foot, { paddingBottom: bottom + space.m }]}>
        <Button icon="print" title={translate('print')} busy={busy} disabled={broken} onPress={print} />
      </View>
      {choosing ? (
        <BluetoothDeviceList {...printers} loading={busy} onChoose={printOn} onClose={() => setChoosing(false)} />
      ) : null}
    </View>
  )
}
export default BillView

const styles = StyleSheet.create({
  window: { flex: 1, backgroundColor: palette.ground },
  page: { flex: 1 },
  content: { padding: gutter },
  picture: { width: '100%' },
  foot: { paddingHorizontal: gutter, paddingTop: space.m, backgroundColor: palette.card },
})
