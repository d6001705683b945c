import { Colors } from '../config'
import { newScreenTicket } from '../screenTicket'
import { iconName } from './Icon'
import { barInk, deepened, legible, palette, solid, textOn } from './look'
import { isSecondPress } from './secondPress'

test.each([
  ['fa-users', 'users'],
  ['fa fa-bar-chart-o fa-lg', 'bar-chart-o'],
  ['icon-thumbs-up3', 'thumbs-up'],
  ['ios-alert-circle-outline', 'exclamation-circle'],
  ['constructor', 'folder'],
  ['', 'folder'],
  [null, 'folder'],
])('the icon of %j is %s', (name, icon) => {
  expect(iconName(name)).toBe(icon)
})

test('text on an accent colour can be read, whatever the company chose', () => {
  expect(['#377CD6', '#fcd700', '#fff', '#000', 'red'].map(textOn)).toEqual([
    '#FFFFFF',
    '#1F2933',
    '#1F2933',
    '#FFFFFF',
    '#FFFFFF',
  ])
})

test('a colour is measured in whatever way it is written, also when the app has made it of another', () => {
  expect(['yellow', 'rgb(252, 215, 0)', 'hsl(60, 80%, 60%)', 'rgb(31, 111, 92)'].map(textOn)).toEqual([
    '#1F2933',
    '#1F2933',
    '#1F2933',
    '#FFFFFF',
  ])
  expect(legible('rgb(50, 112, 193)', '#ffe9c7')).not.toBe('rgb(50, 112, 193)')
  expect(legible('rgb(50, 112, 193)', 'green')).toBe('#FFFFFF')
})

const light = (color: string) => {
  const channels = color.startsWith('#')
    ? color.match(/[\da-f]{2}/gi)!.map((part) => Number.parseInt(part, 16))
    : color.match(/\d+/g)!.map(Number)
  const [red, green, blue] = channels.map((part) => (part <= 10 ? part / 3295 : ((part / 255 + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
const contrast = (one: string, other: string) => {
  const [dim, bright] = [light(one), light(other)].sort((a, b) => a - b)
  return (bright + 0.05) / (dim + 0.05)
}

test('whatever colour a row has, its texts are read on it', () => {
  const steps = ['00', '33', '66', '99', 'cc', 'ff']
  const grounds = steps.flatMap((red) => steps.flatMap((green) => steps.map((blue) => solid(`#${red}${green}${blue}`))))
  const inks = [palette.ink, palette.soft, palette.faint, palette.danger, '#3270c1', '#ffffff']
  const worst = grounds.flatMap((ground) => inks.map((ink) => [contrast(legible(ink, ground), ground), ink, ground]))
  expect(worst.filter(([ratio]) => Number(ratio) < 4.5)).toEqual([])
})

test('a colour under small white text is darkened where that needs it; one under dark text stays', () => {
  expect(['#1F6F5C', '#fcd700', '#2E9C6A'].map(solid)).toEqual(['#1F6F5C', '#fcd700', 'rgb(37, 126, 86)'])
})

test('the colours of people can be as light as they happen to be: the white letter on them is read', () => {
  expect(
    ['hsl(240, 80%, 40%)', 'hsl(60, 80%, 40%)', 'hsl(-300, 80%, 40%)'].map((each) => deepened(each, 0.18)),
  ).toEqual(['hsl(240, 80%, 40%)', 'rgb(122, 122, 13)', 'rgb(122, 122, 13)'])
})

test('the texts of a bar are dark where the company has light colours, and white otherwise', () => {
  const own = Colors.DEFAULT_GRADIENT_COLORS
  const inks = [own, ['#F5A623', '#FFC857'], ['#1F6F5C', '#2E9C7F']].map((colors) => {
    Colors.DEFAULT_GRADIENT_COLORS = colors
    return barInk()
  })
  Colors.DEFAULT_GRADIENT_COLORS = own
  expect(inks).toEqual(['#FFFFFF', '#1F2933', '#FFFFFF'])
})

test('the second of two quick presses does not reach what the first has brought under the finger', () => {
  const clock = jest.spyOn(performance, 'now')
  const press = (at: number, currentTarget: string, pageX = 100) => {
    clock.mockReturnValue(10_000 + at)
    return isSecondPress({ currentTarget, nativeEvent: { pageX, pageY: 700 } })
  }
  expect(press(0, 'take row over')).toBe(false)
  expect(press(120, 'save form')).toBe(true)
  expect(press(900, 'save form')).toBe(false)
  expect([press(1000, 'plus', 300), press(1100, 'plus', 300), press(1200, 'minus', 250)]).toEqual([false, false, false])
  // The title bar stays where it is while the screen below it changes.
  const back = [2000, 2150, 2350].map((at) => {
    const isSecond = press(at, 'back')
    if (!isSecond) newScreenTicket()
    return isSecond
  })
  expect(back).toEqual([false, true, false])
  clock.mockRestore()
  const clicks = (currentTarget: string, detail: number) => isSecondPress({ currentTarget, nativeEvent: { detail } })
  expect([clicks('open', 1), clicks('close', 2), clicks('close', 1)]).toEqual([false, true, false])
})
