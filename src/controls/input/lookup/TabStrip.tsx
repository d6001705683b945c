import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { ScrollView, StyleSheet, type TextStyle, View } from 'react-native'
import { Colors, FontSize, Fonts } from '@/core/config'
import { globValue, setValues } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import {
  Button,
  Icon,
  legible,
  onTint,
  palette,
  radius,
  readable,
  solid,
  space,
  Txt,
  textOn,
  touch,
  useInSight,
} from '@/core/ui'
import { colourIn, isEmpty, isGiven, isOn } from '@/core/values'
import {
  type ControlProps,
  FieldLabel,
  type FieldPlace,
  fieldLabel,
  fieldPath,
  fieldTestID,
  toEdges,
  useFieldState,
  usePlace,
  useWatched,
} from '../../field'
import { Choice } from '../choice/Choice'
import { glance } from '../choice/useToggle'
import { choiceName, choiceValue, chooseRow, chosenRows, isFilterOnly, isMulti } from './choice'
import { RangeTab } from './RangeTab'
import { useLookupRows } from './useLookupRows'

interface Tab {
  row: Dict
  item: FieldMeta
  on: boolean
  name: string
}

interface Kind {
  strip?: TextStyle
  tab: (tab: Tab) => TextStyle
  /** In place of the name. */
  content?: (tab: Tab) => ReactNode
  text: (tab: Tab) => TextStyle
  /** The last tab narrows the list to a range of days. */
  range?: boolean
  /** Whether the field's name stands above the strip. */
  titled: (item: FieldMeta) => boolean
}

const accent = () => Colors.DEFAULT_COLOR
const lookupStyle = (item: FieldMeta): Dict => item.lookupStyle ?? {}
const pill = ({ on }: Tab): TextStyle => ({
  borderRadius: radius.round,
  borderWidth: 1,
  borderColor: on ? solid(accent()) : palette.edge,
  backgroundColor: on ? solid(accent()) : palette.card,
})
const pillText = ({ on }: Pick<Tab, 'on' | 'item'>): TextStyle => ({ color: on ? textOn(accent()) : palette.ink })
const button = (tab: Tab): TextStyle => ({ ...pill(tab), ...tab.item.jsonConfig?.itemStyle })
const buttonText = (tab: Tab): TextStyle => ({ ...pillText(tab), ...tab.item.jsonConfig?.itemTextStyle })
/** Templates that style the choices do so from the plain text on. */
const isStyled = (item: FieldMeta) => {
  const { style, activeStyle, inActiveStyle, presstype } = lookupStyle(item)
  return !!(style || activeStyle || inActiveStyle || presstype)
}

const textTab = (tab: Tab): TextStyle => {
  const { on, row, item } = tab
  const colour = colourIn(row.viewcolor)
  if (!isStyled(item)) return { ...pill(tab), ...(colour && !on && { backgroundColor: colour }) }
  const { style, activeStyle, inActiveStyle, presstype } = lookupStyle(item)
  return {
    borderBottomWidth: presstype === 'check' ? 0 : 2,
    borderBottomColor: on ? accent() : 'transparent',
    ...style,
    ...(colour && { backgroundColor: colour }),
    ...(on ? activeStyle : inActiveStyle),
  }
}

/** Lookups that show all their rows side by side. */
const stripKinds = {
  text: {
    tab: textTab,
    text: (tab) => {
      const { on, item, row } = tab
      const { textStyle, activeTextStyle, inActiveTextStyle } = lookupStyle(item)
      const plain = isStyled(item) ? { color: on ? readable(accent()) : palette.soft } : pillText(tab)
      const style = { ...plain, ...textStyle, ...(on ? activeTextStyle : inActiveTextStyle) }
      // Choices such as colours have grounds of their own, dark ones too.
      return colourIn(row.viewcolor)
        ? { ...style, color: legible(style.color, String(textTab(tab).backgroundColor)) }
        : style
    },
    titled: (item) => isOn(lookupStyle(item).labelnameshow),
  },
  icon: {
    tab: ({ on }) => ({
      minWidth: 92,
      paddingVertical: space.m,
      gap: space.s,
      borderRadius: radius.m,
      backgroundColor: on ? `${accent()}30` : palette.ground,
    }),
    content: ({ row, on, name }) => (
      <>
        <Icon name={row.icon || 'empty-set'} size={26} color={on ? onTint(accent()) : palette.soft} />
        <Txt kind="label" allowFontScaling={false} style={{ color: on ? onTint(accent()) : palette.soft }}>
          {name}
        </Txt>
      </>
    ),
    text: () => ({}),
    titled: () => false,
  },
  button: {
    tab: button,
    text: buttonText,
    range: true,
    titled: (item) => isOn(item.jsonConfig?.showFilterTitle),
  },
  dynamic: {
    strip: { backgroundColor: palette.ground, paddingVertical: space.s },
    tab: button,
    text: buttonText,
    range: true,
    titled: () => false,
  },
  status: {
    tab: () => ({ gap: space.xs }),
    content: ({ row, name }) => {
      const colour = colourIn(row.wfmstatuscolor)
      return (
        <>
          <View style={[styles.count, { backgroundColor: colour ? `${colour}20` : '#fff' }]}>
            <Txt kind="heading" allowFontScaling={false} style={{ color: onTint(colour ?? palette.ink) }}>
              {row.attcnt}
            </Txt>
          </View>
          <Txt kind="small" allowFontScaling={false}>
            {name}
          </Txt>
        </>
      )
    },
    text: () => ({}),
    titled: () => false,
  },
} satisfies Record<string, Kind>

const groupOf = { tab: 'tablist', radio: 'radiogroup', checkbox: 'group' } as const
/** What narrows a list is a row of tabs over it; elsewhere it is a choice like any other. */
const roleIn = (place: FieldPlace, item: FieldMeta) => {
  if (place.kind === 'criteria' || isGiven(item.jsonConfig?.isFilterField)) return 'tab'
  return isMulti(item) ? 'checkbox' : 'radio'
}

export const TabStrip = ({ item, kind: name }: ControlProps & { kind: keyof typeof stripKinds }) => {
  useLanguage()
  const kind: Kind = stripKinds[name]
  const place = usePlace()
  const role = roleIn(place, item)
  const fieldState = useFieldState(item)
  const { editable } = fieldState
  const { rows, state, list } = useLookupRows(item)
  const path = fieldPath(item)
  const chosen = useWatched((place) => JSON.stringify(chosenRows(place, item).map(({ id }) => String(id))))
  const ids: string[] = JSON.parse(chosen)
  const hasRange = useWatched((place) => !!place.chosenRange?.())
  const [pressed, setPressed] = useState<string>(globValue.activeTabIndex?.[path])
  const shown = rows.filter((row) => !isEmpty(choiceName(row, item)) && !isEmpty(choiceValue(row, item)))
  const isChosen = (row: Dict, index: number) =>
    isFilterOnly(place, item) ? pressed === path + index : ids.includes(String(choiceValue(row, item)))
  // Chosen days count in place of the tab.
  const daysCount = !!kind.range && hasRange
  const { strip, entry, scrollTo } = useInSight(daysCount ? -1 : shown.findIndex(isChosen))
  // Where the user had scrolled to travels with the screen, so that going back finds it.
  const restore = () => {
    // What counts now is in sight: the days stand at the end.
    if (daysCount) strip.ref.current?.scrollToEnd({ animated: false })
    else scrollTo(globValue.scrollPosition?.[path] ?? 0)
  }

  const drawn = useRef({ chosen, at: Number.NEGATIVE_INFINITY })
  useLayoutEffect(() => {
    if (drawn.current.chosen !== chosen) drawn.current = { chosen, at: performance.now() }
  }, [chosen])
  const last = useRef({ index: -1, at: 0 })
  const press = (row: Dict, index: number, on: boolean) => {
    const { index: before, at: then } = last.current
    const at = performance.now()
    last.current = { index, at }
    // The second half of a double press would take the choice back.
    if (before === index && at - then < glance) return
    // So would who was about to choose what a script has just chosen.
    if (on && !isMulti(item) && at - drawn.current.at < glance) return
    globValue.activeTabIndex = { ...globValue.activeTabIndex, [path]: path + index }
    setPressed(path + index)
    setValues({ filterStartDate: undefined, filterEndDate: undefined })
    // One of several is given back alone.
    void chooseRow(place, item, on && !isMulti(item) ? null : row)
  }
  if (!shown.length && kind.range && !state.failure) return null
  const { outside, inside } = toEdges(place, item)
  return (
    <View style={[styles.field, item.mainStyle]} testID={fieldTestID(place, item)}>
      {kind.titled(item) ? <FieldLabel field={item} state={fieldState} style={item.labelStyle} /> : null}
      <ScrollView
        {...strip}
        onScroll={(event) => {
          strip.onScroll(event)
          globValue.scrollPosition = { ...globValue.scrollPosition, [path]: event.nativeEvent.contentOffset.x }
        }}
        onContentSizeChange={restore}
        role={groupOf[role]}
        aria-label={fieldLabel(item)}
        style={[outside, kind.strip, item.jsonConfig?.containerStyle, lookupStyle(item).containerStyle]}
        contentContainerStyle={[styles.strip, inside]}
      >
        {shown.map((row, index) => {
          const on = isChosen(row, index) && !daysCount
          const tab = { row, item, on, name: translate(choiceName(row, item)) }
          const opensBelow = lookupStyle(item).pressType === 'dropDown'
          const checked = on && lookupStyle(item).presstype === 'check'
          return (
            <Choice
              key={String(choiceValue(row, item))}
              {...entry(index)}
              role={role}
              on={on}
              hitSlop={2}
              locked={!editable}
              style={[styles.tab, opensBelow && styles.line, kind.tab(tab), !editable && styles.locked]}
              onPress={() => press(row, index, on)}
            >
              {kind.content?.(tab) ?? (
                <Txt allowFontScaling={false} style={[styles.name, kind.text(tab)]}>
                  {tab.name}
                </Txt>
              )}
              {opensBelow ? <Icon name="chevron-down" size={10} color={kind.text(tab).color as string} /> : null}
              {checked ? (
                <View style={[styles.check, { backgroundColor: colourIn(row.viewcolor) ?? accent() }]}>
                  <Icon name="check" size={9} color={textOn(colourIn(row.viewcolor) ?? accent())} />
                </View>
              ) : null}
            </Choice>
          )
        })}
        {state.failure && !shown.length && !place.hasFailed?.() ? (
          <Button kind="quiet" icon="redo" title={translate('retry')} onPress={list.retry} />
        ) : null}
        {kind.range && shown.length ? <RangeTab item={item} /> : null}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  strip: { gap: space.s, alignItems: 'center' },
  name: { fontFamily: Fonts.nunitoMedium, fontSize: FontSize[14] },
  tab: {
    minHeight: touch,
    minWidth: touch,
    paddingHorizontal: space.m + 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  line: { flexDirection: 'row', gap: space.xs },
  locked: { opacity: 0.75 },
  check: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 16,
    height: 16,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { minWidth: 44, height: 44, borderRadius: radius.m, alignItems: 'center', justifyContent: 'center' },
})
