import type { ReactElement } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Pic } from '@/platform/Pic'
import { globValue } from '../globValue'
import { translate } from '../language'
import { isCurrentTicket, screenTicket } from '../screenTicket'
import { AppStore, setMainData, setRenderCriteria, useSlice } from '../store'
import type { Dict, FieldMeta, ScreenConfig } from '../types'
import { Header } from '../ui/Header'
import { Icon } from '../ui/Icon'
import { Layer } from '../ui/Layer'
import { barInk, gutter, pageWidth, palette, radius, space } from '../ui/look'
import { Press } from '../ui/Press'
import { CloseButton, Sheet } from '../ui/Sheet'
import { Txt } from '../ui/Txt'
import { alertState } from './alertState'
import { appDialog } from './appDialog'
import { CustomAlert } from './CustomAlert'
import { LoaderModal } from './LoaderModal'

interface ScreenContent {
  config?: ScreenConfig
  data?: any
}
interface Options {
  /** What the choice is about. */
  title?: string
  configAndData?: ScreenContent
  dtlConfig?: FieldMeta
  /** Of the form that the rows belong to. */
  mainConfig?: ScreenConfig
  /** The member of a row that names it. */
  displayField?: string
  select?: (row: Dict, index: number, extra: unknown) => unknown
  extra?: unknown
}
interface Content extends Options {
  list: Dict[]
  kind?: string
}

/** What rooms above draw inside the window. */
interface Views {
  /** A screen's body, as on the screen itself. */
  screen: (content: ScreenContent) => ReactElement | null
  /** The rows of a row group. */
  rows: (content: Pick<Content, 'configAndData' | 'dtlConfig' | 'mainConfig'>) => ReactElement | null
}
let views: Views = { screen: () => null, rows: () => null }
export const registerWidgetViews = (registered: Partial<Views>) => {
  views = { ...views, ...registered }
}

const state = appDialog<Content>()
let last: Content | undefined
/** Lets what was open go first. */
const pause = 500

const show = (list?: Dict[] | null, kind?: string, options?: Options) => {
  if (!state.isMounted()) return
  last = { list: list ?? [], kind, ...options }
  CustomAlert.hide()
  LoaderModal.hide()
  state.close()
  const ticket = screenTicket()
  // Who has gone to another record meanwhile would choose for that. What is only to be read stays, as after a save.
  const open = () => last && (!last.select || isCurrentTicket(ticket)) && state.open(last)
  // A message that has come meanwhile would be buried.
  setTimeout(() => alertState.whenClosed(open), pause)
}

/** The screen below draws again what was changed in the window. */
const hide = () => {
  if (!state.isMounted()) return
  AppStore.dispatch(setMainData('', globValue.data))
  AppStore.dispatch(setRenderCriteria())
  state.close()
}

/** Another record comes: whoever chose now would choose for that. */
const dropChoice = () => {
  if (state.current()?.select) state.close()
}

const Choices = ({ list, displayField = '', select, extra }: Content) => (
  <ScrollView>
    {list.map((row, index) => (
      <Press
        key={index}
        testID={`row-${index}`}
        style={styles.choice}
        onPress={() => {
          select?.(row, index, extra)
          hide()
        }}
      >
        <Txt kind="heading">{String(row[displayField] ?? '')}</Txt>
      </Press>
    ))}
  </ScrollView>
)

const Banks = ({ list }: Content) => (
  <ScrollView contentContainerStyle={styles.banks}>
    {list.map((bank, index) => (
      <View key={index} testID={`row-${index}`} style={styles.bank}>
        <Pic source={{ uri: String(bank.logo ?? '') }} style={styles.logo} alt="" />
        <Txt kind="heading">{String(bank.name ?? '')}</Txt>
      </View>
    ))}
  </ScrollView>
)

/** Every page has its way back in sight: an iPhone has no other. */
const Page = ({ children }: { children: ReactElement | null }) => {
  const insets = useSafeAreaInsets()
  const { headerTitle } = useSlice('headerReducerTitle')
  return (
    <Layer place="full" label={headerTitle} onClose={hide}>
      <View style={[styles.page, { paddingTop: insets.top }]}>
        <Header title={headerTitle} renderLeft={() => <Icon name="arrow-left" color={barInk()} />} onPressLeft={hide} />
        {children}
      </View>
    </Layer>
  )
}

const PopUp = ({ configAndData }: Content) => {
  const { width, height } = useWindowDimensions()
  const { headerTitle } = useSlice('headerReducerTitle')
  return (
    <Layer label={headerTitle} onClose={hide}>
      <View style={[styles.popUp, { width: Math.min(pageWidth, width * 0.9) }]}>
        <View style={styles.corner}>
          <CloseButton onPress={hide} />
        </View>
        <View style={{ height: height * 0.5 }}>{views.screen(configAndData ?? {})}</View>
      </View>
    </Layer>
  )
}

const Host = () => {
  const content = state.useContent()
  // Titles and rows follow the store while the window is open.
  useSlice('headerReducerTitle')
  useSlice('dataReducer')
  if (!content) return null
  const { kind, configAndData, title } = content
  if (kind === 'workflow') {
    return (
      <Sheet title={title || translate('choose')} lines={3} onClose={hide}>
        <Choices {...content} />
      </Sheet>
    )
  }
  if (kind === 'popup') return <PopUp {...content} />
  return (
    <Page>
      {kind === 'qpay' ? (
        <Banks {...content} />
      ) : kind === 'other' ? (
        views.screen(configAndData ?? {})
      ) : (
        views.rows(content)
      )}
    </Page>
  )
}

/** Short choices and secondary views over the open screen. */
export const WidgetModal = Object.assign(Host, {
  show,
  hide,
  dropChoice,
  isVisible: () => !!state.current(),
  reOpen: () => last && state.open(last),
})

const styles = StyleSheet.create({
  page: { flex: 1 },
  choice: {
    minHeight: 52,
    justifyContent: 'center',
    paddingHorizontal: gutter,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
  },
  banks: { padding: space.l, gap: space.s },
  bank: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.m,
    borderWidth: 1,
    borderColor: palette.line,
    borderRadius: radius.m,
  },
  logo: { width: 40, height: 40, borderRadius: radius.s },
  popUp: { borderRadius: radius.l, backgroundColor: palette.card, overflow: 'hidden' },
  corner: { alignItems: 'flex-end' },
})
