import { type ComponentType, useLayoutEffect, useState } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { Colors } from '@/core/config'
import { globFunctions, globValue } from '@/core/globValue'
import type { Dict, ScreenConfig } from '@/core/types'
import { Icon, Press, palette, radius, shadow, space, Txt } from '@/core/ui'
import { asList, isBlank, isOn } from '@/core/values'
import { rowMethods } from '@/dataview'
import { getBackgroundColor } from '@/themes'
import { type BodyProps, engines } from './engines'
import { MenuCards } from './MenuGrid'

/** What draws a screen: the first that fits its config. */
const renderers: { fits: (config: ScreenConfig, value: any) => boolean; body: () => ComponentType<BodyProps> }[] = [
  { fits: ({ islayoutChart }) => isOn(islayoutChart), body: () => engines.LayoutChart },
  { fits: ({ menuCards }) => menuCards === 'plain', body: () => MenuCards },
  {
    fits: ({ isDataView }, value) => isOn(isDataView) && value?.Service_Status !== 'error',
    body: () => engines.DataViewScreen,
  },
  { fits: ({ chat }) => isOn(chat), body: () => engines.Chat },
  { fits: ({ dashBoard }) => isOn(dashBoard), body: () => engines.Dashboard },
  { fits: ({ chart }) => isOn(chart), body: () => engines.Chart },
  { fits: () => true, body: () => engines.FormScreen },
]

export const RenderComponent = (props: BodyProps) => {
  const { config, value, height } = props
  if (isBlank(config)) return null
  const limit = Number(config.layoutConfig?.dataLimit)
  const shown = limit > 0 && Array.isArray(value) ? value.slice(0, limit) : value
  const inPage = isOn(globValue.layout) || !!globValue.rowsRelationPage
  const room = height ?? (inPage ? 'auto' : undefined)
  const Body = renderers.find(({ fits }) => fits(config, value))!.body()
  return (
    <View
      style={[{ backgroundColor: getBackgroundColor(config) }, room === undefined ? styles.fill : { height: room }]}
    >
      <Body {...props} value={shown} height={room} />
    </View>
  )
}

/** What can be done with several ticked rows at once. The list shows and hides it; the Tab key comes to it before the rows. */
export const ListActionStrip = ({ config }: { config: ScreenConfig }) => {
  const [shown, setShown] = useState(false)
  const { width } = useWindowDimensions()
  useLayoutEffect(() => {
    globFunctions.setListActionBtnShow = setShown
  }, [])
  const actions = shown ? (rowMethods(config) ?? asList<Dict>(config.ProcessDtlBtns)) : []
  if (!actions.length) return null
  return (
    <View pointerEvents="box-none" style={styles.strip}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} style={[styles.actions, { maxWidth: width * 0.8 }]}>
        {actions.map((action, index) => (
          <Press key={index} style={styles.action} onPress={() => engines.SelectDataViewItemBtn?.(action)}>
            <View style={[styles.disc, { backgroundColor: Colors.DEFAULT_COLOR }]}>
              {action.iconname ? <Icon name={action.iconname} color={palette.card} /> : null}
            </View>
            <Txt kind="small" numberOfLines={2} style={styles.actionName}>
              {action.processname || action.labelname || action.name}
            </Txt>
          </Press>
        ))}
      </ScrollView>
    </View>
  )
}

export const ScreenBody = (props: BodyProps) => (
  <View style={props.height === undefined && styles.fill}>
    <ListActionStrip config={props.config} />
    <RenderComponent {...props} />
  </View>
)

const styles = StyleSheet.create({
  fill: { flex: 1 },
  strip: { position: 'absolute', zIndex: 1, left: 0, right: 0, bottom: space.xl, alignItems: 'center' },
  actions: { flexGrow: 0, borderRadius: radius.l, backgroundColor: palette.card, ...shadow.raised },
  action: { width: 84, alignItems: 'center', gap: space.xs, paddingVertical: space.s },
  disc: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
  },
  actionName: { textAlign: 'center', color: palette.ink },
})
