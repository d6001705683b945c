import { useMemo } from 'react'
import { ScrollView, View } from 'react-native'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { isOn } from '@/core/values'
import { type ListProps, RenderListItemComponent } from '@/dataview'
import { listColumns } from '@/dataview/list/columns'
import { gutterOf } from '@/dataview/list/FlatListC'
import { rowPlan } from '@/dataview/list/rowPlan'
import { saveButton } from '../../save/pipeline'
import { formOf } from '../../session'
import { Pager } from '../Pager'

/** Rows one per page. The last page's button saves the form. */
export const DetailRowsSlider = (props: ListProps) => {
  const { mainConfig, config, widget, rows, host, expression, fitted } = props
  const columns = useMemo(() => listColumns(widget, config, mainConfig), [widget, config, mainConfig])
  const plan = useMemo(() => rowPlan(columns, mainConfig), [columns, mainConfig])
  const draw = (index: number) => (
    <View style={{ paddingHorizontal: gutterOf(widget) }}>
      <RenderListItemComponent
        mainConfig={mainConfig}
        widget={widget}
        itemConfig={columns}
        plan={plan}
        value={rows[index]}
        index={index}
        place="only"
        host={host}
        expression={expression}
      />
    </View>
  )
  const pager = (
    <Pager
      count={rows.length}
      draw={draw}
      first={globValue.rowsSliderActiveIndex}
      onPage={(index) => {
        globValue.rowsSliderActiveIndex = index
      }}
      end={
        mainConfig.actiontype === 'view' || isOn(mainConfig.isDataView)
          ? undefined
          : { title: translate('end'), onPress: () => void saveButton(formOf(mainConfig)) }
      }
    />
  )
  if (fitted) return pager
  return <ScrollView contentContainerStyle={{ paddingTop: widget.bodyStyle?.paddingTop }}>{pager}</ScrollView>
}
