import { useContext, useEffect, useRef, useState } from 'react'
import {
  type HostInstance,
  ScrollView,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native'
import { usePlace, useWatched } from '@/controls/field'
import { Choice } from '@/controls/input'
import { Colors } from '@/core/config'
import { followed } from '@/core/followed'
import { translate, useLanguage } from '@/core/language'
import { fontPixel } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import {
  Icon,
  OpenerContext,
  palette,
  radius,
  readable,
  space,
  Txt,
  textOn,
  touch,
  useAfterDraft,
  useInSight,
} from '@/core/ui'
import { checkTypeAndTranslate, isOn, readPath } from '@/core/values'
import { getWidgetMenu, type TabStyle } from '@/themes'
import { runFormHandler } from '../../handlers'
import { onReveal } from '../../missing'
import { groupPath, rowsOf } from '../../rowGroup'
import { type FormSession, formOf } from '../../session'
import { selectTab } from '../../tabs'
import { PageContext } from '../page'
import { tabbedGroups } from './groupsOf'
import { ProcessDtl } from './ProcessDtl'

interface TabProps {
  group: FieldMeta
  active: boolean
  style: TabStyle
  onPress: () => void
}

const titleOf = ({ tabname }: FieldMeta) => String(checkTypeAndTranslate(tabname, translate))

/** A tab drawn as an icon above its name. */
export const IconTextTab = ({ group, active, style, onPress }: TabProps) => {
  const { iconName = group.iconname, color } = group.jsonConfig ?? {}
  const box = active ? style.activeIconContainerStyle : style.inActiveIconContainerStyle
  const fill = color && { backgroundColor: active ? color : (box?.backgroundColor ?? `${color}33`) }
  return (
    <Choice
      role="tab"
      on={active}
      style={[styles.iconTab, active ? style.activeContainerStyle : style.inActiveContainerStyle]}
      onPress={onPress}
    >
      <View style={[styles.icon, box, fill]}>
        <Icon
          name={iconName}
          size={fontPixel(29)}
          color={active ? (color ? textOn(color) : readable(Colors.DEFAULT_COLOR)) : color || palette.faint}
          style={active ? style.activeIconStyle : style.inActiveIconStyle}
        />
      </View>
      <Txt
        style={[
          styles.iconTitle,
          active && { color: readable(Colors.DEFAULT_COLOR) },
          active ? style.activeTextStyle : style.inActiveTextStyle,
          color && { color: readable(color) },
        ]}
      >
        {titleOf(group)}
      </Txt>
    </Choice>
  )
}

const TextTab = ({ group, active, style, onPress }: TabProps) => {
  const preset = getWidgetMenu('1')
  const count = useWatched((place) => rowsOf(readPath(place.record(), groupPath(group))).length)
  const frame: StyleProp<ViewStyle> = active
    ? [preset.activeContainerStyle, style.activeContainerStyle]
    : [preset.inActiveContainerStyle, style.inActiveContainerStyle]
  const text: StyleProp<TextStyle> = active
    ? [preset.activeTextStyle, style.activeTextStyle]
    : [preset.inActiveTextStyle, style.inActiveTextStyle]
  return (
    <Choice role="tab" on={active} style={[styles.tab, frame, styles.noMargin]} onPress={onPress}>
      {group.iconname ? <Icon name={group.iconname} size={14} style={text} /> : null}
      <Txt allowFontScaling={false} style={text}>
        {titleOf(group)}
      </Txt>
      {count ? (
        <Txt kind="small" allowFontScaling={false} style={styles.count}>
          {count}
        </Txt>
      ) : null}
    </Choice>
  )
}

/** A script can take a tab's press over. */
const press = (form: FormSession, group: FieldMeta) => {
  const handler = readPath(form.expression, `${String(group.parampath).toLowerCase()}.tabfunction`)
  if (typeof handler === 'function') void form.inTurn(() => runFormHandler(form, handler))
  else selectTab(form, group)
}

/** The tabs of a form's groups, and the open one's content. Scripts can open another. */
export const GetTabs = () => {
  useLanguage()
  const config = usePlace().config()
  const form = formOf(config)
  const page = useContext(PageContext)
  const bar = useRef<HostInstance>(null)
  const { chosen, paths } = useWatched((place) => ({
    chosen: form.now.processSelectedTab as number,
    paths: tabbedGroups(config, place.expression())
      .map(({ paramrealpath }) => paramrealpath)
      .join(),
  }))
  const groups = tabbedGroups(config, form.expression)
  const wanted = groups.find(({ tabIndex }) => tabIndex === chosen)
  // A script can open another tab while somebody writes, or chooses, in this one.
  const [windows] = useState(() => followed(0))
  const open = useAfterDraft(wanted, windows.use() > 0)
  const { strip, entry } = useInSight(groups.findIndex(({ tabIndex }) => tabIndex === chosen))
  useEffect(() => {
    if (!wanted && groups.length) selectTab(form, groups[0])
  }, [wanted, paths])
  useEffect(() => {
    const ends = groups.map((group) =>
      onReveal(form, groupPath(group), () => {
        selectTab(form, group)
        page.reveal(bar.current)
      }),
    )
    return () => ends.forEach((end) => void end())
  }, [paths])

  const style: TabStyle = config.widget?.tabStyle ?? {}
  const Tab = style.type === 'iconTextTab' ? IconTextTab : TextTab
  return (
    <View ref={bar}>
      <View style={[styles.bar, style.containerStyle]}>
        <ScrollView
          {...strip}
          bounces={false}
          role="tablist"
          contentContainerStyle={[styles.strip, style.tabContainerStyle]}
        >
          {groups.map((group, index) => (
            <View
              key={group.paramrealpath}
              {...entry(index)}
              style={[!isOn(style.customWidth) && styles.cell, style.tabItemStyle]}
            >
              <Tab group={group} active={group === open} style={style} onPress={() => press(form, group)} />
            </View>
          ))}
        </ScrollView>
      </View>
      <OpenerContext value={windows}>{open ? <ProcessDtl key={open.paramrealpath} item={open} /> : null}</OpenerContext>
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: palette.line, backgroundColor: palette.card },
  strip: { flexGrow: 1, alignItems: 'center' },
  cell: { flexGrow: 1 },
  tab: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
  },
  noMargin: { marginTop: 0 },
  count: {
    minWidth: 20,
    textAlign: 'center',
    paddingHorizontal: 6,
    borderRadius: radius.round,
    overflow: 'hidden',
    backgroundColor: palette.line,
    color: palette.soft,
  },
  iconTab: { alignItems: 'center', padding: space.s, minWidth: touch },
  icon: { alignItems: 'center', justifyContent: 'center', padding: space.s, borderRadius: radius.m },
  iconTitle: { marginTop: space.s, textAlign: 'center' },
})
