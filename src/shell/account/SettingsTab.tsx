import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { Choice } from '@/controls/input/choice/Choice'
import { SwitchTrack } from '@/controls/input/choice/TickBox'
import { translate } from '@/core/language'
import { space, Txt, touch } from '@/core/ui'
import { forgetFingerPrint, isFingerPrintKept } from '@/session'
import { enrolCard } from '../signIn/biometrics'

export const SettingsTab = () => {
  const [on, setOn] = useState(false)
  // What the device's safe holds, not what was pressed.
  const look = () => isFingerPrintKept().then(setOn, () => setOn(false))
  useEffect(() => {
    void look()
  }, [])
  const toggle = async () => {
    setOn(!on)
    await (on ? forgetFingerPrint() : enrolCard()).catch(() => {})
    await look()
  }
  return (
    <Choice role="switch" on={on} label={translate('loginFingerPrint')} style={styles.row} onPress={toggle}>
      <Txt style={styles.label}>{translate('loginFingerPrint')}</Txt>
      <SwitchTrack on={on} />
    </Choice>
  )
}

const styles = StyleSheet.create({
  row: { minHeight: touch + space.m, flexDirection: 'row', alignItems: 'center', gap: space.m },
  label: { flex: 1 },
})
