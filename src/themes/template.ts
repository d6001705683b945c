import type { Flag, Look, LookupStyle, Size, TemplateField } from '@/core/templateField'

export type { Look, Side, TemplateField } from '@/core/templateField'

/** The keys of a template that some renderer reads. */
export interface WidgetTemplate {
  type?: 'list' | 'grid' | 'carousel' | 'map' | 'chart' | 'calendar' | 'busSeat' | 'timeTable' | 'multiFile'
  showFields?: readonly TemplateField[]
  /** Looks by kind of field, for the fields that no slot names. */
  defaultFieldView?: readonly TemplateField[]
  /**
   * Of a list for whatever columns there are: the look of the texts for which it has no slot. Buttons and files stay what
   * they are there, below the texts.
   */
  otherTexts?: TemplateField
  /** "0": only fields with a slot are drawn. */
  renderNoPositionFields?: Flag
  criterias?: readonly TemplateField[]
  dtlButtons?: readonly TemplateField[]
  /** Laid over the fields of a list's footer. */
  aggregateFieldStyle?: TemplateField
  /** Page of a list, body of a form; its background also colours the screen. */
  bodyStyle?: Look
  emptyDataStyle?: Look
  titleStyle?: Look
  // rows
  /** The card. With an `activeColor` it lights up under a press. */
  itemStyle?: Look & { activeColor?: string }
  firstItemStyle?: Look
  lastItemStyle?: Look
  /** "1": first and last row take their own style in place of `itemStyle`, not below it. */
  firstLastitemSeperateStyle?: Flag
  leftItemsStyle?: Look
  rightItemsStyle?: Look
  bottomItemsDirection?: 'col'
  bottomRowStyle?: Look
  bottomScrollContainer?: Look
  bottomSideStyle?: Look
  /** "0": the card keeps its colour, whatever the row's. */
  rowcolorBackground?: Flag
  /** Alpha digits behind the row's colour. */
  itembackgroundTransparentValue?: string
  backgroundImageGradient?: Flag
  hiddenItemStyle?: Look
  dtlButtonShow?: 'swipe'
  horizontal?: boolean
  /** Rows of this width are moved sideways as a whole, as a table is. */
  horizontalScroll?: number
  /** Children of a row open in place. */
  subWidget?: string
  minDataCount?: number
  maxDataCount?: number
  isDtlsDtlSlide?: Flag
  // grid
  colWidth?: Size
  colHeight?: Size
  rowCount?: number
  rowWidth?: number
  randomHeight?: { evenItemHeight: number; oddItemHeight: number; marginTop?: number }
  // carousel
  sliderWidth?: number
  itemWidth?: number
  itemHeight?: number
  loop?: Flag
  inactiveSlideScale?: number
  inactiveSlideOpacity?: number
  activeSlideAlignment?: 'start' | 'center'
  carouselLayout?: string
  paginationShow?: Flag
  dotStyle?: Look
  dotContainerStyle?: Look
  nextPrevButtonShow?: Flag
  setValueActiveIndex?: boolean
  // ring chart
  radius?: readonly string[]
  width?: number
  height?: number
  textShow?: Flag
  label?: { position: string }
  tooltip?: { position: string }
  // calendar
  calendarType?: 'gradientMonthWeek'
  calendarListDataOnly?: Flag
  // group frame and filters
  titleShow?: Flag
  dvTitleContainerStyle?: Look
  titleTextStyle?: Look
  footerSide?: 'subHeader'
  /** "1": the filters stand on the app's gradient; any other text hides them. */
  criteriaGradient?: Flag
  collapsible?: Flag
  filterInputType?: '2'
  filterGradient?: Flag
  lookupStyle?: LookupStyle
  // screen and form
  headerShow?: Flag
  headerGradient?: boolean
  headerStyle?: Look
  headerTitleStyle?: { color: string }
  headerRightIcon?: 'search' | 'qrcode'
  customHeader?: { title: string; leftIcon?: 'back' }
  customHeaderContainerStyle?: Look
  refreshOnBack?: Flag
  /** The whole form stands on the app's gradient, or on the picture of its first slot. */
  gradient?: boolean
  /** Its own fields stay in reach below the groups. */
  fieldsAtFoot?: boolean
  /** The fields up to this position stand on the band that the first slot draws. */
  bandUntil?: number
  saveButtonStyle?: {
    containerStyle?: Look
    textStyle?: Look
    labelname?: string
    label?: string
    rendertype?: 'slide'
  }
  saveButtonContainerStyle?: Look
  actionType?: 'view'
  // detail groups
  columnwidth?: `${number}`
  dtlStyle?: Look
  /** The box of each group, with its title: groups have dark texts, also on a dark page. */
  groupStyle?: Look
  marginLeft?: number
  paddingLeft?: number
  isCollapse?: Flag
  isRowsSlide?: Flag
  sliderRows?: Flag
  addonlist?: Flag
  /** "1": the button for another row carries the group's name. */
  addRowButtonTitleShow?: Flag
  addRowButtonContainerStyle?: Look
  addRowButtonTextStyle?: Look
  dtlTitleContainerStyle?: Look
  dtlType?: string
  dtlHeaderType?: string
  showFilterTop?: Flag
  topFilterStyle?: Look
  commentStyle?: { height?: number; style?: Look }
  fileStyle?: Look
  layoutTitleStyle?: Look
  tabStyle?: TabStyle
}

interface TabLooks {
  activeContainerStyle?: Look
  inActiveContainerStyle?: Look
  activeTextStyle?: Look
  inActiveTextStyle?: Look
  /** "1": each tab has the width of its own box style. */
  customWidth?: Flag
}

/** The tabs over a form's detail groups; laid over the preset that each tab carries. */
export interface TabStyle extends TabLooks {
  type?: 'iconTextTab'
  containerStyle?: Look
  tabContainerStyle?: Look
  tabItemStyle?: Look
  activeIconContainerStyle?: Look
  inActiveIconContainerStyle?: Look
  activeIconStyle?: Look
  inActiveIconStyle?: Look
}

/** A tab bar's look. It is spread into every tab record. */
export interface TabTemplate extends TabLooks {
  position: '1'
  datatype: 'text'
  rendertype: 'text'
  /** "1" on the first tab: the bar stands on the app's gradient, in the colours below. */
  isGradient?: Flag
  width?: 'auto'
  mainContainerStyle?: Look
  mainViewStyle?: Look
  gradientActiveTextColor?: string
  gradientInActiveTextColor?: string
  /** Ground of the tabs that are not active. */
  gradientActiveBackgroundColor?: string
}
