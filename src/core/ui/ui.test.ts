import { iconName } from './Icon'
import { solid, textOn } from './look'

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

test('a colour under small white text is darkened where that needs it; one under dark text stays', () => {
  expect(['#1F6F5C', '#fcd700', '#2E9C6A'].map(solid)).toEqual(['#1F6F5C', '#fcd700', 'rgb(39, 133, 91)'])
})
