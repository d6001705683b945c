import { memo } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { RenderComponent } from '@/controls/display'
import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { navigator } from '@/core/hosts'
import { translate, useLanguage } from '@/core/language'
import type { MenuItem, ScreenLoad } from '@/core/types'
import { Button, ErrorState, Guard, gutter, LoadingState, palette, space, Txt } from '@/core/ui'
import { isEmpty, isOn } from '@/core/values'
import { headerActions } from '@/dataview'
import { OpenPage, workspaceOf } from './openPage'
import type { OpenSections, SectionState } from './openSections'
import type { TitleButton } from './sections'
import { WorkspaceTabBar } from './TabBar'
import type { TabSet } from './tabs'
import { useCounts } from './useCounts'

const targetOf = ({
  actionmetadataid,
  actionmetatypeid,
  indicatorId,
  indicatorType,
}: TitleButton): MenuItem | undefined => {
  if (!isEmpty(actionmetadataid) && !isEmpty(actionmetatypeid)) return { actionmetadataid, actionmetatypeid }
  if (isEmpty(indicatorId) || isEmpty(indicatorType)) return undefined
  return indicatorType === 'crud'
    ? {
        actionmetatypeid: TYPE.DATASTANDART_PROCESS,
        actionmetadataid: indicatorId,
        indicatorid: indicatorId,
        config: { indicatorid: 'crud' },
        methodname: 'process',
      }
    : {
        actionmetatypeid: TYPE.BUSINESS_GLOSSARY,
        actionmetadataid: indicatorId,
        srcindicatorid: indicatorId,
        actiontype: 'dataStandart',
      }
}

/** Where the sections hold one customer's rows, so does the whole list. */
const openFurther = (target: MenuItem, page: OpenSections) => {
  const isList = String(target.actionmetatypeid) === TYPE.DATAVIEW
  navigator.open({ ...target, ...(isList && page instanceof OpenPage && workspaceOf(page.menu)) })
}

/** The section's name, and at its end what leads further or adds to it. */
const TitleRow = ({ page, section: { title, button, load } }: Pick<Props, 'page' | 'section'>) => {
  if (!title) return null
  const target = button && targetOf(button)
  const [first] = load?.config.ProcessHeaderBtn ? headerActions(load.config as never) : []
  const { widget, dvTitle } = load?.config ?? {}
  // Some lists show their own name: the same one needs not stand there twice.
  if (!button && !first && isOn(widget?.titleShow) && translate(dvTitle) === title) return null
  return (
    <View style={styles.title}>
      <Txt kind="heading" role="heading" numberOfLines={2} style={[styles.name, load?.config.widget?.layoutTitleStyle]}>
        {title}
      </Txt>
      {button?.label && target ? (
        <Button kind="quiet" style={styles.further} title={button.label} onPress={() => openFurther(target, page)} />
      ) : first && !button ? (
        <Button
          kind="quiet"
          style={styles.further}
          icon={first.icon}
          title={first.label}
          onPress={() => first.run({})}
        />
      ) : null}
    </View>
  )
}

interface Props {
  page: OpenSections
  /** Its place on the page. */
  index: number
  section: SectionState
  /** The page's own look. */
  background?: ViewStyle
}

/** The tabs of a workspace that stands on a page. */
const Tabs = ({ page, index, load, pressed }: Omit<Props, 'section'> & { load: ScreenLoad; pressed?: number }) => {
  const tabs = load.menus as TabSet | undefined
  useCounts(load.config, tabs, (menus) => page.recount(index, menus))
  return (
    <WorkspaceTabBar
      tabs={tabs}
      active={pressed ?? tabs?.active ?? 0}
      mainConfig={load.config}
      onPress={(_, tab) => page.openTab(index, tab)}
    />
  )
}

/** One section of a page. What it cannot do, it says in its own place. It is drawn anew only when itself has changed. */
export const PageSection = memo(({ page, index, section, background }: Props) => {
  useLanguage()
  const { phase, load, attributes, title, reason } = section
  const failure = () => <ErrorState text={reason || load?.config.failedText} onRetry={() => page.retry(index)} />
  const isPlain = load?.config.mobiletheme === 'BP_theme30'
  return (
    <View
      role={title ? 'region' : undefined}
      aria-label={title || undefined}
      aria-busy={phase === 'loading' || undefined}
      style={background}
      onFocus={() => page.use(index)}
      onStartShouldSetResponderCapture={() => {
        page.use(index)
        return false
      }}
    >
      {load ? <Tabs page={page} index={index} load={load} pressed={section.pressedTab} /> : null}
      <View style={isPlain ? undefined : (attributes.style as ViewStyle)}>
        <TitleRow page={page} section={section} />
        {phase === 'failed' || (phase === 'shown' && load?.config.isFailedTab) ? (
          failure()
        ) : phase === 'shown' && load ? (
          <Guard key={load.config.metadataid} instead={failure}>
            <RenderComponent
              config={load.config}
              value={load.data}
              aggregateData={load.aggregateData}
              expression={load.expression}
              screenKey={load.actionmetadataid}
              height="auto"
            />
          </Guard>
        ) : (
          <View style={styles.waiting}>
            <LoadingState />
          </View>
        )}
      </View>
    </View>
  )
})

const styles = StyleSheet.create({
  title: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 44,
    paddingHorizontal: gutter,
    paddingTop: space.s,
  },
  name: { flex: 1 },
  // It ends where the cards below it do.
  further: { paddingHorizontal: 0, justifyContent: 'flex-end' },
  waiting: { minHeight: 120, backgroundColor: palette.ground },
})
