import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native'
import { useWatched } from '@/controls/field'
import { RenderButton } from '@/controls/input'
import { Fonts } from '@/core/config'
import { navigator } from '@/core/hosts'
import { useLanguage } from '@/core/language'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { Press, palette, radius, solid, space, Txt, textOn, touch } from '@/core/ui'
import { asList, colourIn, isEmpty, isOn } from '@/core/values'
import { type WfmStatus, wfmStatusSetModel } from '@/dataview'
import { formOf } from '../session'
import { ProcessFloatButton, useFloats } from './FloatButton'
import { pageGutter, pageWidth } from './FormPage'
import { foot } from './foot'
import { type FormParts, templateOf } from './formParts'
import { useUncovered } from './useUncovered'

/** Where the record stands: in the list below, or in one that was a part of the page below. */
const listOf = (config: ScreenConfig): ScreenConfig | undefined => {
  const { ismain, metadataid: id } = formOf(config).opening?.item ?? {}
  const below = navigator.screenBelow()?.mainConfig
  return !isOn(ismain) || isEmpty(id) || String(below?.metadataid) === String(id) ? below : { metadataid: id }
}

/** The statuses that the record can take next. */
const WorkflowStrip = ({ statuses, config }: { statuses: WfmStatus[]; config: ScreenConfig }) => (
  <ScrollView
    horizontal
    keyboardShouldPersistTaps="handled"
    showsHorizontalScrollIndicator={false}
    style={styles.strip}
    contentContainerStyle={styles.statuses}
  >
    {statuses.map((status, index) => {
      const backgroundColor = solid(colourIn(status.wfmstatuscolor) ?? palette.soft)
      return (
        <Press
          key={status.wfmstatusid ?? index}
          style={[styles.status, { backgroundColor }]}
          onPress={() => wfmStatusSetModel(status, undefined, listOf(config), formOf(config).opening?.pressed)}
        >
          <Txt allowFontScaling={false} style={[styles.statusName, { color: textOn(backgroundColor) }]}>
            {status.wfmstatusname}
          </Txt>
        </Press>
      )
    })}
  </ScrollView>
)

const renamed = (button: FieldMeta, name: unknown): FieldMeta =>
  isEmpty(name) ? button : { ...button, labelname: String(name) }

interface Props {
  config: ScreenConfig
  parts: FormParts
  style?: ViewStyle
}

/** What can be done with the whole record. It stays in reach. */
export const FormFoot = ({ config, parts, style }: Props) => {
  useLanguage()
  const names = useWatched((place) => {
    const { saveBtnHide, saveBtnName, savePrintBtnName } = place.expression() ?? {}
    return { hides: isOn(saveBtnHide), saveBtnName, savePrintBtnName }
  })
  const isUncovered = useUncovered(formOf(config))
  const floats = useFloats(config, parts.floating)
  const statuses = asList<WfmStatus>(useWatched(() => config.workFlowBtns))
  const isSaved = !isOn(config.isDataView) && !!parts.save && config.actiontype !== 'view'
  const buttons = isSaved
    ? [
        !names.hides && renamed(parts.save!, names.saveBtnName),
        !isEmpty(config.templatemetadataid) && parts.print && renamed(parts.print, names.savePrintBtnName),
      ].filter((button): button is FieldMeta => !!button)
    : []
  const float = floats.length ? (
    <ProcessFloatButton floats={floats} isAlone={!buttons.length && !statuses.length} />
  ) : null
  if (!statuses.length && !buttons.length) return float
  const containers = [config.widget, templateOf(config), config.jsonConfig].map(
    (each) => each?.saveButtonContainerStyle,
  )
  return (
    <View style={style}>
      {statuses.length ? <WorkflowStrip config={config} statuses={statuses} /> : null}
      {buttons.length || float ? (
        <View style={[foot.row, ...containers]}>
          {float}
          {buttons.map((button) => (
            <View key={button.paramrealpath} pointerEvents={isUncovered ? 'none' : 'auto'} style={styles.button}>
              <RenderButton item={button} />
            </View>
          ))}
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  strip: { width: '100%', maxWidth: pageWidth, alignSelf: 'center' },
  statuses: { flexGrow: 1, gap: space.s, paddingHorizontal: pageGutter, paddingVertical: space.s },
  status: { minHeight: touch, justifyContent: 'center', paddingHorizontal: space.l, borderRadius: radius.round },
  statusName: { fontFamily: Fonts.nunitoBold },
  button: { flex: 1, alignItems: 'center' },
})
