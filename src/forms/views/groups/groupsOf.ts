import type { ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isBlank, isOn } from '@/core/values'
import { checkIsShow } from '@/expressions'
import { groupAround } from '../../rowGroup'

/** The groups of the form itself: those within a row are shown with the row. */
export const ownGroups = (config: ScreenConfig): FieldMeta[] =>
  asList<FieldMeta>(config.groupNames).filter((group) => !groupAround(config, group))

/** Those of them that no script has hidden. */
export const shownGroups = (config: ScreenConfig, expression: ExpressionState = {}): FieldMeta[] =>
  ownGroups(config).filter((group) => checkIsShow(group, expression))

/** The groups that share the tab bar, each tab name once. */
export const tabbedGroups = (config: ScreenConfig, expression: ExpressionState = {}): FieldMeta[] => {
  const names = new Set<unknown>()
  return shownGroups(config, expression).filter((group) => {
    if (isBlank(group.tabname) || names.has(group.tabname)) return false
    names.add(group.tabname)
    return true
  })
}

type Presenter = 'carousel' | 'exam' | 'page' | 'tabs' | 'place' | undefined

/** How a group is shown where its field stands. One tabbed group has the tab bar for all of them. */
export const presenterOf = (group: FieldMeta, config: ScreenConfig, expression: ExpressionState = {}): Presenter => {
  const { widget = {} } = config
  // A carousel or page shows all groups: once, where the first one stands.
  const isFirst = shownGroups(config, expression)[0]?.paramrealpath === group.paramrealpath
  if (isOn(widget.isRowsSlide)) return isFirst ? 'carousel' : undefined
  if (isOn(widget.sliderRows)) return 'exam'
  if (widget.dtlType === 'onePage') return isFirst ? 'page' : undefined
  if (!isOn(group.isshow) || group.paramrealpath === 'topmenu' || !checkIsShow(group, expression)) return undefined
  if (isBlank(group.tabname)) return 'place'
  return tabbedGroups(config, expression)[0]?.paramrealpath === group.paramrealpath ? 'tabs' : undefined
}
