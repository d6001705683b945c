import { useLayoutEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'
import { PlaceContext } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { AboveKeyboard, Button, Txt } from '@/core/ui'
import { DataViewScreen } from '@/dataview'
import { sessionOf } from '@/dataview/listSession'
import { fieldPlaceAround } from '../../places'
import { leaveAddRows } from '../../rows/leaveRows'
import { countChosen, ownRowFor } from '../../rows/pickList'
import type { FormSession } from '../../session'
import { useGroupRows } from '../../useGroupRows'
import { foot } from '../foot'
import { pickHost } from '../rowHosts'

interface Props {
  form: FormSession
  group: FieldMeta
  config: ScreenConfig
}

const Body = ({ form, group, config }: Props) => {
  useLanguage()
  const host = useMemo(() => pickHost(form, group), [form, group])
  const session = sessionOf(config)!
  const listed = useSyncExternalStore(session.subscribe, session.now, session.now).rows
  const own = useGroupRows(group)
  // The form's group says what is ticked; the list only shows it.
  useLayoutEffect(() => {
    const marked = listed.map((row) => {
      const isPicked = !!ownRowFor(form, row, group)
      return isPicked === (row.checkType === true) ? row : { ...row, checkType: isPicked }
    })
    if (marked.some((row, index) => row !== listed[index])) session.adopt(marked)
  }, [listed, own])
  return (
    <AboveKeyboard>
      <View style={styles.screen}>
        {/* The way out comes before the rows: the Tab key may never see their end. */}
        <View style={[foot.bar, styles.bar]}>
          <View style={foot.row}>
            <Txt kind="heading" style={styles.count}>
              {translate('chosenRows')}: {countChosen(form, group)}
            </Txt>
            <Button title={translate('done')} style={styles.button} onPress={() => void leaveAddRows(form, group)} />
          </View>
        </View>
        <DataViewScreen config={config} value={listed} host={host} />
      </View>
    </AboveKeyboard>
  )
}

export const PickList = (props: Props) => {
  const [place] = useState(() => fieldPlaceAround(props.form, props.group))
  return (
    <PlaceContext.Provider value={place}>
      <Body {...props} />
    </PlaceContext.Provider>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: 'column-reverse' },
  bar: { zIndex: 1 },
  count: { flex: 1 },
  button: { minWidth: 130 },
})
