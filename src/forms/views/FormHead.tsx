import { useContext } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { WayOut } from '@/controls/display'
import { useWatched } from '@/controls/field'
import { FontSize, Fonts } from '@/core/config'
import { navigator } from '@/core/hosts'
import { translate, useLanguage } from '@/core/language'
import { setHeight, setWidth } from '@/core/sizes'
import { useSlice } from '@/core/store'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { barInk, Gradient, Icon, Press, space, Txt, touch, usePageTitle } from '@/core/ui'
import { checkTypeAndTranslate } from '@/core/values'
import type { WidgetTemplate } from '@/themes'
import { formOf } from '../session'
import { bandSlot, coverSlot, lacks } from './band'
import { templateOf } from './formParts'
import { BesideContext } from './page'

const hidesTitleBar = ({ widget, methodWidget }: ScreenConfig) =>
  [widget, methodWidget].some((template) => String(template?.headerShow) === '0')

/** What stands above a form's fields in the place of the screen's title bar. A picture at their head leads back itself. */
type Head = 'title' | 'wayOut' | undefined
export const headOf = (config: ScreenConfig): Head => {
  const template = templateOf(config)
  if (template.customHeader) return 'title'
  const isLeft = hidesTitleBar(config) && formOf(config).values.isScreen
  return isLeft && !coverSlot(template) ? 'wayOut' : undefined
}

/** A band of colour behind the first fields begins above them, where such a head stands on it. */
export const headHeight = () => Math.max(touch, setHeight(7))

const Title = ({ config, customHeader }: { config: ScreenConfig } & Required<Pick<WidgetTemplate, 'customHeader'>>) => {
  useLanguage()
  const { headerTitle } = useSlice('headerReducerTitle')
  // The screen's title is not that of a form which is a part of a page.
  const own = (formOf(config).values.isScreen && headerTitle) || config.title
  const title = customHeader.title === 'configTitle' ? own : customHeader.title
  const color = barInk()
  const leadsBack = config.widget?.customHeader?.leftIcon === 'back'
  return (
    <>
      <Press
        label={translate('back')}
        disabled={!leadsBack}
        style={styles.back}
        onPress={leadsBack ? () => navigator.back({ byUser: true }) : undefined}
      >
        <Icon name="chevron-left" color={color} />
      </Press>
      <Txt role="heading" numberOfLines={1} style={[styles.title, { color }]}>
        {checkTypeAndTranslate(title, translate)}
      </Txt>
      <View style={styles.back} />
    </>
  )
}

interface Props {
  config: ScreenConfig
  head: Head
  /** What is drawn below it. */
  fields: FieldMeta[]
}

export const FormHead = ({ config, head, fields }: Props) => {
  const template = templateOf(config)
  // Else it lies behind the title, too.
  const isBare = useWatched((place) => lacks(bandSlot(template), fields, place))
  const marginHorizontal = -useContext(BesideContext)
  const { headerTitle } = useSlice('headerReducerTitle')
  // The title bar that would name the window is not there.
  usePageTitle(
    head && formOf(config).values.isScreen ? String(checkTypeAndTranslate(headerTitle ?? '', translate)) : '',
  )
  if (!head) return null
  const { customHeader, customHeaderContainerStyle } = template
  return (
    <View style={[styles.head, { marginHorizontal, minHeight: headHeight() }, customHeaderContainerStyle as ViewStyle]}>
      {isBare ? <Gradient style={StyleSheet.absoluteFill} /> : null}
      {customHeader ? (
        <Title config={config} customHeader={customHeader} />
      ) : (
        <WayOut goesBack={!!navigator.screenBelow()} style={{ marginLeft: setWidth(2) - marginHorizontal }} />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', zIndex: 1 },
  back: { width: touch + space.s, height: touch, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, textAlign: 'center', fontFamily: Fonts.nunitoExtraBold, fontSize: FontSize[21] },
})
