import { useEffect, useLayoutEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import { followed } from '@/core/followed'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, ExpressionState, ScreenConfig } from '@/core/types'
import {
  AboveKeyboard,
  Button,
  EmptyState,
  ErrorState,
  FailureBar,
  isInTextBox,
  isLow,
  OpenerContext,
  palette,
  radius,
  Spinner,
  shadow,
  space,
  Txt,
  useLate,
} from '@/core/ui'
import { asList, isEmpty, isGiven, isOn } from '@/core/values'
import { appState } from '@/platform/appState'
import { onComingBack } from '@/platform/comingBack'
import { getBackgroundColor, sideways, templateNamed, useTemplates, type WidgetTemplate } from '@/themes'
import { areSeveralTicked, checkItemDataView } from '../buttons'
import { isNarrowed } from '../criteria'
import { type ListSession, type ListState, sessionOf } from '../listSession'
import { onRefreshDataViewData, retryList } from '../openDataView'
import type { DataViewConfig } from '../types'
import { CarouselList } from './CarouselList'
import { CriteriaSubHeader } from './CriteriaSubHeader'
import { comesWhole, isCalendarKind, isTimeTable, listKind } from './DetailListSwitch'
import { dataViewHost } from './dataViewHost'
import { FooterFields } from './FooterFields'
import { GridList } from './GridList'
import { HeaderButtons, headerActions } from './HeaderButtons'
import type { ListHost, ListPaging } from './host'
import { actionsForTicked, ListActionStrip } from './ListActionStrip'
import { areCards, ListWidthProvider, useRoomFor } from './listWidth'
import { RenderGroup } from './RenderGroup'

interface Props {
  config: ScreenConfig
  value: any
  aggregateData?: Dict
  expression?: ExpressionState
  height?: number | 'auto'
  /** The group for which rows are offered here: the list itself then stays as it is. */
  host?: ListHost
}

const nothing: ListState = { rows: [], topic: 0 }
const never = () => () => {}
const useSession = (session: ListSession | undefined) =>
  useSyncExternalStore(session?.subscribe ?? never, session?.now ?? (() => nothing), session?.now ?? (() => nothing))

/** Of a timer: a longer time would be none at all. */
const longest = 2 ** 31 - 1

/** Asks again every so many seconds, if the list wants that, while somebody looks at it. */
const useRefreshTimer = (session: ListSession | undefined) => {
  const seconds = Number(session?.config.GroupLink?.refreshtimer)
  useEffect(() => {
    if (!session || !(seconds > 0) || !loginUserInfo) return
    const timer = setInterval(
      () => {
        if (appState() === 'active' && !session.state.loading) void session.refresh(false, true)
      },
      Math.min(seconds * 1000, longest),
    )
    return () => clearInterval(timer)
  }, [session, seconds])
}

/** The list's template, with what its metadata has to say about the whole list. */
const templateOf = ({ widget = templateNamed('DVtheme113'), jsonConfig }: DataViewConfig): WidgetTemplate => {
  const { listStyle, config } = jsonConfig ?? {}
  const own = listStyle ? { ...widget, bodyStyle: { ...widget.bodyStyle, ...listStyle } } : widget
  if (isEmpty(config?.horizontal) || isGiven(config.horizontal) === !!widget.horizontal) return own
  return widget.horizontal ? { ...own, horizontal: false } : sideways(own)
}

/** The name of the list above it, where its template shows that. */
const Title = ({ config }: { config: DataViewConfig }) => {
  const { titleShow, dvTitleContainerStyle, titleStyle, titleTextStyle } = config.widget ?? {}
  if (String(titleShow) !== '1' || isEmpty(config.dvTitle)) return null
  return (
    <View style={[{ backgroundColor: getBackgroundColor(config) }, (dvTitleContainerStyle ?? titleStyle) as ViewStyle]}>
      <Txt kind="heading" style={titleTextStyle}>
        {translate(config.dvTitle)}
      </Txt>
    </View>
  )
}

/** Over rows that are being asked for again. */
const Busy = () =>
  useLate() ? (
    <View style={styles.busy}>
      <Spinner size="small" delay={0} label={translate('wait')} />
    </View>
  ) : null

/** The next rows of a list that does not say how far down its user is: a refresh brings all of them again. */
const showNext = async (session: ListSession) => {
  await session.loadNext()
  session.place.last = session.state.rows.length - 1
}

/** On a page of sections nobody scrolls to the end of a list: the next rows come when they are asked for. */
const NextRows = ({ session, state }: { session: ListSession; state: ListState }) => {
  if (!state.hasMore || !state.rows.length) return null
  return (
    <Button
      kind="quiet"
      icon={state.endsEarly ? 'redo' : 'chevron-down'}
      title={translate(state.endsEarly ? 'retry' : 'nextRows')}
      busy={state.loading === 'next'}
      onPress={() => showNext(session)}
    />
  )
}

/** The new value once nobody is at the filters any more: in another place they begin anew, closed and without what was typed. */
const useOnceLeft = <Value,>(value: Value, isOpen: boolean): Value => {
  const [shown, setShown] = useState(value)
  useLayoutEffect(() => {
    if (isOpen || value === shown) return
    const look = () => {
      if (!isInTextBox()) setShown(value)
    }
    look()
    const timer = setInterval(look, 300)
    return () => clearInterval(timer)
  }, [value, shown, isOpen])
  return shown
}

/** A list as a screen: its filters and sums, its rows, and what can be done with them. */
export const DataViewScreen = ({ config: screen, value, aggregateData, expression, height, host: given }: Props) => {
  const language = useLanguage()
  const config = screen as DataViewConfig
  useTemplates(screen)
  const session = sessionOf(screen)
  const state = useSession(session)
  const host = useMemo(() => given ?? dataViewHost(screen, expression), [given, screen, expression, language])
  useRefreshTimer(given ? undefined : session)
  useEffect(() => session?.resume(), [session])
  useEffect(() => (session && !given ? onComingBack(session.followDay) : undefined), [session, given])
  const ownRows = session && !given && host.tick ? state.rows : undefined
  useEffect(() => {
    if (ownRows) checkItemDataView(ownRows)
  }, [ownRows])
  useEffect(() => {
    // Others publish rows too: a basket that was changed on the next screen, a script.
    if (globValue.mainConfig === screen && Array.isArray(value)) session?.adopt(value)
  }, [value])

  const limit = Number(screen.layoutConfig?.dataLimit)
  const handed = useMemo(() => asList<Dict>(value), [value])
  const all = session ? state.rows : handed
  const rows = useMemo(() => (limit > 0 ? all.slice(0, limit) : all), [all, limit])
  const fitted = height === 'auto'
  const widget = useMemo(() => templateOf(config), [config, config.widget])
  const Kind = listKind(screen, widget)
  const isCalendar = !!Kind && isCalendarKind(Kind)
  useEffect(() => {
    if (session) session.comesWhole = comesWhole(Kind)
  }, [session, Kind])
  const room = useRoomFor(fitted ? undefined : Kind === GridList ? 1 : !Kind && areCards(widget) ? 2 : undefined)
  const [isPanelOpen, openPanel] = useState(false)
  // A filter can have a list to choose from, or a calendar.
  const [windows] = useState(() => followed(0))
  const isFilterOpen = windows.use() > 0 || isPanelOpen
  // What stands above the rows then scrolls away with them.
  const scrollsHead = useOnceLeft(isLow(useWindowDimensions()), isFilterOpen) && !fitted && !Kind
  const isSideways = !!(widget.horizontal || widget.rowCount) || Kind === CarouselList
  // After a save the rows are still those of before.
  const isBusy = state.loading === 'new' || state.loading === 'again'
  const paging: ListPaging | undefined = session && {
    next: () => {
      if (!(limit > 0)) void (isSideways ? showNext(session) : session.loadNext())
    },
    refresh: () => void onRefreshDataViewData(screen),
    // One that asks for all its rows goes on after whatever is being asked, unless that was not answered.
    isLoadingNext: comesWhole(Kind) ? !!state.loading : state.loading === 'next',
    endsEarly: state.endsEarly || (comesWhole(Kind) && state.failed),
    position: session.place,
    topic: state.topic,
  }
  const hasNextButton = fitted && session && !(limit > 0) && !isSideways && !comesWhole(Kind)
  // What it lacks would pass for days without anything.
  const isPartial = state.endsEarly && comesWhole(Kind)
  const totals = <FooterFields config={config} value={session ? state.aggregate : aggregateData} />
  const side = config.jsonConfig?.config?.footerSide
  const title = (
    <>
      <Title config={config} />
      {side === 'top' ? totals : null}
    </>
  )
  const isBelowFilters = widget.footerSide === 'subHeader'
  const actions = fitted || !session || given ? [] : headerActions(config)
  // Sections of a page have no filters, but what is picked for a form on it lies over the page.
  const isSection = isOn(globValue.layout) && !given
  // Over the same corner: where there are none, several ticked rows leave the list its own.
  const forTicked = ownRows && areSeveralTicked(ownRows) ? actionsForTicked(config) : []
  const narrowed = isNarrowed(config) || !!session?.range
  // Where there is nothing yet, the way to the first row stands in its place. A calendar stands there all the same.
  const isBare = !isCalendar && !rows.length && !state.failed && !narrowed
  const first = actions.length === 1 && isBare ? actions[0] : undefined
  const empty = (
    // Who has searched hears it.
    <View
      aria-live={narrowed ? 'polite' : undefined}
      style={[!fitted && styles.empty, widget.emptyDataStyle as ViewStyle]}
    >
      {state.failed ? (
        <ErrorState onRetry={paging?.refresh} />
      ) : (
        <EmptyState icon={narrowed ? 'search' : undefined} text={config.Style?.msgnorecordfound || 'noData'}>
          {first ? <Button icon={first.icon} title={first.label} onPress={() => first.run({})} /> : null}
        </EmptyState>
      )}
    </View>
  )
  const head = (
    <>
      {isBelowFilters ? null : title}
      {session && !isSection ? (
        <OpenerContext value={windows}>
          <CriteriaSubHeader
            config={screen}
            expression={expression}
            // A calendar begins at its very top.
            fitted={fitted || scrollsHead || isCalendar}
            open={isPanelOpen}
            setOpen={openPanel}
          />
        </OpenerContext>
      ) : null}
      {isBelowFilters ? title : null}
    </>
  )
  const list = (
    <View style={fitted ? undefined : styles.screen}>
      {scrollsHead ? null : head}
      {isPartial || (state.failed && (rows.length || isTimeTable(Kind))) ? (
        <View style={styles.failure}>
          <FailureBar onRetry={isPartial ? paging?.next : session && (() => void retryList(session))} />
        </View>
      ) : null}
      <View aria-busy={isBusy || undefined} style={fitted ? undefined : styles.screen}>
        {first || forTicked.length ? null : <HeaderButtons actions={actions} />}
        {forTicked.length ? <ListActionStrip config={config} actions={forTicked} /> : null}
        <RenderGroup
          key={language}
          mainConfig={screen}
          config={config.ShowColumn ?? []}
          widget={widget}
          rows={rows}
          host={host}
          expression={expression}
          fitted={fitted}
          above={scrollsHead ? head : undefined}
          // What comes once it is scrolled to, or all at once, is no matter where only a few are wanted.
          paging={limit > 0 ? undefined : paging}
          empty={empty}
        />
        {hasNextButton ? <NextRows session={session} state={state} /> : null}
        {isBusy ? <Busy /> : null}
      </View>
      {side === 'bottom' ? totals : null}
    </View>
  )
  // Who hands in the host has the list on a page that makes room for the keyboard itself.
  const isWithin = fitted || !!given
  return <ListWidthProvider value={room}>{isWithin ? list : <AboveKeyboard>{list}</AboveKeyboard>}</ListWidthProvider>
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  empty: { minHeight: 360 },
  busy: {
    position: 'absolute',
    top: space.m,
    alignSelf: 'center',
    padding: space.s,
    borderRadius: radius.round,
    backgroundColor: palette.card,
    pointerEvents: 'none',
    ...shadow.raised,
  },
  // It covers the room below the filters, which cover the room above the first row.
  failure: { zIndex: 2 },
})
