import { Dimensions } from 'react-native'

// Layout values are given for a window of this size; larger and smaller windows scale them, within reason:
// a tablet gets somewhat larger texts, not twice the size.
const design = { width: 390, height: 844 }
const within = (factor: number) => Math.min(1.2, Math.max(0.85, factor))

let sides = 0
/** What a phone that is held sideways takes for itself at its sides. */
export const leaveSides = (width: number) => {
  sides = width
}

const window = () => {
  const { width, height } = Dimensions.get('window')
  return width > 0 ? { width: width - sides, height } : design
}

/** Lines of text, cards and boxes wider than this are hard to read across: larger windows show them in the middle. */
export const pageWidth = 760
/** A name and its value further apart than this are not read as one line. */
export const pairWidth = 420
/** Cards, and sections of a page, stand side by side where the window has room for two of them. */
export const wideWidth = 1160
export const isWide = (windowWidth: number) => windowWidth >= 1000
/** A phone on its side has room for little more than what somebody reads there. */
export const isLow = ({ width, height }: { width: number; height: number }) => width > height && height < 480
/** The width of a page, which is the window's as long as that is no wider than people can read. */
export const getWidth = () => Math.min(pageWidth, window().width)
export const getHeight = () => window().height
/** So many per cent of a page's width. */
export const setWidth = (percent: number | string) => (getWidth() * Number.parseFloat(String(percent))) / 100
/** So many per cent of the window's height. */
export const setHeight = (percent: number | string) => (getHeight() * Number.parseFloat(String(percent))) / 100
export const widthPixel = (size: number) => Math.round(size * within(getWidth() / design.width))
export const heightPixel = (size: number) => Math.round(size * within(getHeight() / design.height))
export const fontPixel = (size: number) => Math.round(size * Math.min(1.1, within(getWidth() / design.width)) * 2) / 2

/** Of bars along an edge: a share of the window's height, as long as that suits a finger and what stands in them. */
export const barHeight = (least: number) => Math.min(64, Math.max(least, setHeight(7)))
/** Height of the bottom bar; screen bodies leave it free. */
export const BOTTOM_TAB_HEIGHT = barHeight(56)
