import { render } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { WebView } from 'react-native-webview'
import Frame from './Frame'

jest.mock('react-native-webview', () => ({ WebView: jest.fn(() => null) }))

const onAndroid = Platform.OS === 'android' ? test : test.skip

onAndroid.each(['https', 'http'])('a page of somebody else is never the page of the web view: %s', async (scheme) => {
  await render(<Frame address={`${scheme}://a.mn/?a=1&b="onload="x`} width={320} height={180} />)
  const { html, baseUrl } = jest.mocked(WebView as unknown as jest.Mock).mock.lastCall![0].source
  expect(html).toContain(`<iframe src="${scheme}://a.mn/?a=1&amp;b=&quot;onload=&quot;x" sandbox="`)
  expect(html).not.toMatch(/ allow=|top-navigation/)
  // With another scheme the phone would not show it, with the same origin it could leave its frame.
  expect(baseUrl).toBe(`${scheme}://frame.invalid`)
})
