import type { TextStyle } from 'react-native'

/** A style record. TextStyle also covers boxes and pictures, so one type serves every slot style. */
export type Look = TextStyle
type Flag = '0' | '1'
export type Side = 'top' | 'left' | 'body' | 'right' | 'bottom' | 'background'
type Size = number | `${number}%`

interface Point {
  x: number
  y: number
}

/** Looks and behaviour of a lookup drawn as a box or as tabs. */
interface LookupStyle {
  mainStyle?: Look
  containerStyle?: Look
  style?: Look
  activeStyle?: Look
  inActiveStyle?: Look
  textStyle?: Look
  activeTextStyle?: Look
  inActiveTextStyle?: Look
  dropDownIconContainerStyle?: Look
  activeDropDownIconStyle?: Look
  inActiveDropDownIconStyle?: Look
  pressType?: 'dropDown'
  presstype?: 'check'
  labelnameshow?: Flag
}

/** The keys of a slot that some control reads. */
export interface TemplateField {
  /** The field whose `themepositionno` equals it takes the slot. */
  position?: string
  datatype?: string
  rendertype?: string
  lookuptype?: string
  diagramtype?: string
  /** "file": the slot is for picture columns. "fingerPrint": the switch belongs to fingerprint sign-in. */
  type?: 'file' | 'fingerPrint'
  name?: 'wfmstatuscolor'
  isshow?: Flag
  // place
  side?: Side
  /** How many body cells share the line. */
  rowItemCount?: number
  /** "auto" is as wide as the text. */
  itemWidth?: Size | 'auto'
  itemHeight?: number
  /** Per cent of a form's width. */
  columnwidth?: `${number}`
  randomHeight?: { evenItemHeight: number; oddItemHeight: number }
  hideShowArea?: Side
  showArrowIcon?: Flag
  // content
  /** Dictionary key or text in place of an empty value; forms also store it. */
  defaultdata?: string
  labelname?: string
  label?: string
  title?: string
  count?: string
  prefix?: string
  postfix?: string
  texttype?: 'currency'
  valueLength?: number
  iconname?: string
  defaultIconName?: string
  rightIconName?: string
  rightIcon?: boolean
  icon?: string
  iconColor?: string
  iconSize?: number
  /** Picture in place of a missing one. */
  errorimage?: string
  resizeMode?: 'cover' | 'contain' | 'stretch'
  gradientColors?: readonly string[]
  gradientStart?: Point
  gradientEnd?: Point
  backgroundImageGradient?: Flag
  // flags
  labelnameshow?: Flag
  /** The field's name stands before its text, which says nothing by itself. */
  isNamed?: boolean
  /** False: the value is only shown, also where it may be changed. */
  editable?: boolean
  labelshow?: Flag
  labelShow?: Flag
  labelNameShow?: Flag
  placeholderlabel?: Flag
  downshow?: Flag
  showIcon?: Flag
  showDots?: Flag
  emptyDataHide?: boolean
  /** The text takes the row's colour. */
  rowcolor?: Flag
  /** White, or dark where the row's colour, on which it stands, is a light one. */
  onRowColour?: boolean
  /** Alpha digits behind the status colour of a badge. */
  statusBodyTransparent?: string
  valueStatusColor?: boolean
  onPressImage?: Flag
  /** A press picks files ("1") or takes a photo ("2"). */
  chooseimage?: '1' | '2'
  pressable?: Flag
  onPress?: 'open-call' | 'open-email' | 'open-web'
  buttontype?: 'addrow' | 'changeState'
  customActionButton?: boolean
  openCallButton?: boolean
  openContactButton?: boolean
  copyButton?: Flag
  isGradient?: Flag
  mapGradient?: boolean
  calendarIconShow?: Flag
  multiLine?: boolean
  secureTextEntry?: boolean
  keyboardType?: string
  placeholderTextColor?: string
  numberPickerCount?: number
  letterPickerCount?: number
  // charts
  showPercent?: Flag
  strokeWidth?: number
  radius?: number
  width?: number
  height?: number
  // looks, by the element that they dress
  /** The cell around the control. */
  viewStyle?: Look
  /** The control's outer box. */
  mainStyle?: Look
  /** The box around the value. */
  containerStyle?: Look
  containerStyles?: Look
  /** The value: its text or picture. */
  style?: Look
  stylelabel?: Look
  labelStyle?: Look
  labelstyle?: Look
  inputLabelStyle?: Look
  valueStyle?: Look
  textStyle?: Look
  textContainerStyle?: Look
  titleStyle?: Look
  iconStyle?: Look
  iconContainer?: Look
  iconContainerStyle?: Look
  leftIconStyle?: Look
  rightIconStyle?: Look
  downIconContainerStyle?: Look
  placeholderStyle?: Look
  placeHolderStyle?: Look
  buttonStyle?: Look
  buttonContainerStyle?: Look
  buttonIconStyle?: Look
  inputStyle?: Look
  basketContainer?: Look
  chartContainerStyle?: Look
  lineStyle?: Look
  lineContainerStyle?: Look
  dateStyle?: Look
  monthStyle?: Look
  moreCountStyle?: Look
  lookupStyle?: LookupStyle
}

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
