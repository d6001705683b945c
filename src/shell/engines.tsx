import '@/controls'
import type { ComponentType } from 'react'
import { CustomAlert } from '@/core/dialogs'
import type { CriteriaMap, Dict, ExpressionState, MenuItem, ScreenConfig, ScreenLoad } from '@/core/types'
import { EmptyState } from '@/core/ui'
import { DataViewScreen, refreshList, runDataView, SelectDataViewItemBtn } from '@/dataview'
import { FormScreen, refreshForm, runProcess } from '@/forms'

/** What a loader gives. It reports its own failures, and then gives nothing. */
export type Loaded = Promise<ScreenLoad | '' | undefined>
export type Defaults = CriteriaMap | Dict | undefined

/** What a screen body gets. It fills the room it is given, and scrolls inside of it. */
export interface BodyProps {
  config: ScreenConfig
  /** The rows of a list, or the record of a form. */
  value: any
  aggregateData?: Dict
  expression?: ExpressionState
  screenKey?: string
  /** "auto" in a page of sections: as high as its content, without a scroller of its own. */
  height?: number | 'auto'
}

const notYet = async () => {
  CustomAlert.show({ message: 'pageComing', messageTitle: 'warning' })
  return undefined
}
const NotYet: ComponentType<BodyProps> = () => <EmptyState icon="tools" text="pageComing" />

interface Engines {
  runDataView(item: MenuItem, json: Dict, from?: string, criteriaDefault?: Defaults): Loaded
  runProcess(item: MenuItem, json: Dict, from?: string, criteriaDefault?: Defaults): Loaded
  runGlossary(item: MenuItem, json: Dict, criteriaDefault?: Defaults): Loaded
  runSemantic(item: MenuItem): Loaded
  runCheckList(item: MenuItem, json: Dict, from?: string): Loaded
  runVelmorantDashBoard(item: MenuItem, json: Dict): Loaded
  runVelmorantChart(indicatorId: unknown): Promise<ScreenConfig | undefined>
  runWorkspace(item: MenuItem, json: Dict, criteriaDefault?: Defaults): Loaded
  runLayout(layoutId: unknown, json: Dict): Loaded

  DataViewScreen: ComponentType<BodyProps>
  FormScreen: ComponentType<BodyProps>
  Dashboard: ComponentType<BodyProps>
  Chart: ComponentType<BodyProps>
  LayoutChart: ComponentType<BodyProps>
  Chat: ComponentType<BodyProps>
  /** A menu screen made of sections; without it the menu screen shows tiles. */
  LayoutPage?: ComponentType<{ route: { params?: Dict } }>

  /** Loads the open list's rows again, with the criteria that it has. Publishes them itself. */
  refreshList?(config: ScreenConfig): Promise<unknown>
  /** The same for the open form's record. What the user has typed must survive it. */
  refreshForm?(config: ScreenConfig): Promise<unknown>
  /** Starts the periodic refresh of a list that asks for one. */
  dataViewSetTimer?(config: ScreenConfig): void
  /** Runs a method of the list on the ticked rows. */
  SelectDataViewItemBtn?(button: Dict): void
}

/** What lists, forms and charts bring to the shell, a line each. */
export const engines: Engines = {
  runDataView,
  runProcess,
  runGlossary: notYet,
  runSemantic: notYet,
  runCheckList: notYet,
  runVelmorantDashBoard: notYet,
  runVelmorantChart: notYet,
  runWorkspace: notYet,
  runLayout: notYet,
  DataViewScreen,
  refreshList,
  SelectDataViewItemBtn,
  FormScreen,
  Dashboard: NotYet,
  Chart: NotYet,
  LayoutChart: NotYet,
  Chat: NotYet,

  refreshForm,
}
