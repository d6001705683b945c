import type { TextStyle } from 'react-native'

/** A style record. TextStyle also covers boxes and pictures, so one type serves every slot style. */
export type Look = TextStyle
export type Flag = '0' | '1'
export type Side = 'top' | 'left' | 'body' | 'right' | 'bottom' | 'background'
export type Size = number | `${number}%`

interface Point {
  x: number
  y: number
}

/** Looks and behaviour of a lookup drawn as a box or as tabs. */
export interface LookupStyle {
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
