import { Platform } from 'react-native'
import { Colors, FontSize, Sizes } from '@/core/config'
import { heightPixel, setHeight, setWidth } from '@/core/sizes'
import { widgetTransform } from './widgetText'

test('a template as people write it', () => {
  const text = `{
    // grid of cards
    type: 'grid', colWidth: '50%',
    bodyStyle: { /* page */
      backgroundColor: Colors.DEFAULT_COLOR,
      marginTop: -setHeight(1.5), width: setWidth(100 - 2 * 5), height: heightPixel(sizes[10] / 2),
      paddingTop: StatusBar.nothing,
    },
    showFields: [{
      position: '1',
      style: {
        fontSize: FontSize[13], padding: Sizes[20],
        lineHeight: FontSize[30],
        fontFamily: Fonts.nunitoBold,
        marginTop: Platform.OS == "ios" ? 40 : "30%",
      },
      defaultdata: 'http://a.mn/b 12:30, it\\'s',
    }],
  };`
  expect(widgetTransform(text)).toEqual({
    type: 'grid',
    colWidth: '50%',
    bodyStyle: {
      backgroundColor: Colors.DEFAULT_COLOR,
      marginTop: -setHeight(1.5),
      width: setWidth(90),
      height: heightPixel(Sizes[10] / 2),
    },
    showFields: [
      {
        position: '1',
        style: {
          fontSize: FontSize[13],
          padding: Sizes[20],
          fontFamily: 'Nunito-Bold',
          marginTop: Platform.OS === 'ios' ? 40 : '30%',
        },
        defaultdata: "http://a.mn/b 12:30, it's",
      },
    ],
  })
})

test('sizes may lie in one another only where the inner one is read first', () => {
  expect(widgetTransform('{ a: setWidth(setHeight(10)) }')).toEqual({ a: setWidth(setHeight(10)) })
  expect(() => widgetTransform('{ a: setHeight(setWidth(10)) }')).toThrow()
})

test.each([
  ['code in a size', '{ a: setHeight(alert(1)) }'],
  ['a table without a number', '{ a: Sizes[x] }'],
  ['another platform test', '{ a: "ios" == Platform.OS ? 1 : 2\n }'],
  ['a call in a platform test', '{ a: Platform.OS == "ios" ? alert(1) : 2\n }'],
  ['a plain program', 'alert(1)'],
  ['blanks', '  '],
])('refused: %s', (_, text) => {
  expect(() => widgetTransform(text)).toThrow()
})

test('a font has to be the last word of its line', () => {
  const log = jest.spyOn(console, 'warn').mockImplementation()
  expect(() => widgetTransform('{ a: Fonts.nunito, b: 1 }')).toThrow()
  expect(log).toHaveBeenCalledWith('Font Parse Error')
  log.mockRestore()
})
