import { type HostInstance, Platform, type ScrollViewInstance, TextInput } from 'react-native'
import { keepFocusInSight } from './keepFocusInSight'

/** A view at so many points from the window's top, and from that of the page's content. */
const view = (top: number, height: number, inContent = 0) => ({
  measureInWindow: (tell: (...box: number[]) => void) => tell(0, top, 390, height),
  measureLayout: (_content: unknown, tell: (...box: number[]) => void) => tell(0, inContent, 390, height),
  getInnerViewRef: () => ({}),
  scrollTo: jest.fn(),
})

test.each([
  ['behind the keyboard comes above it', 500, 810],
  ['half behind it, too', 380, 810],
  ['in sight stays where it is', 300, undefined],
])('on an iPhone, a field of several lines %s', (_, top, y) => {
  Platform.OS = 'ios'
  const field = view(top, 120, 900)
  jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValue(field as unknown as HostInstance)
  const page = view(100, 340)
  keepFocusInSight(page as unknown as ScrollViewInstance)
  expect(page.scrollTo.mock.calls).toEqual(y === undefined ? [] : [[{ y, animated: true }]])
})
