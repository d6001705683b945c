import { Platform } from 'react-native'
import { WebView } from 'react-native-webview'
import { openLink } from '@/platform/links'
import { escaped, frameRights } from '../values/html'

export interface FrameProps {
  address: string
  title?: string
  width: number
  height: number
}

/** A page can go anywhere without being asked to: it gets no further than into the phone's own apps. */
const leave = (address: string) => {
  if (/^(https?|mailto|tel|telprompt|sms|geo|maps|market|itms-apps):/i.test(address)) void openLink(address)
}

const staysInside = ({ url }: { url: string }) => {
  const isPage = /^(https?:|about:)/i.test(url)
  if (!isPage) leave(url)
  return isPage
}

/**
 * An Android phone lets the page of a web view use the camera, the microphone and the position whenever the app may, and asks
 * nobody. In a frame of a page from elsewhere it may not, and it cannot take that page's place. All else it may as before: it
 * shares nothing with the app. An iPhone asks its user.
 */
const framed = (address: string) => {
  const [scheme] = address.match(/^https?:/i)!
  const source = escaped(address).replaceAll('"', '&quot;')
  const rights = `${frameRights} allow-same-origin allow-forms allow-modals allow-downloads`
  const style = 'position:fixed;top:0;left:0;width:100%;height:100%;border:0'
  const html =
    '<meta name="viewport" content="width=device-width">' +
    `<iframe src="${source}" sandbox="${rights}" allowfullscreen style="${style}"></iframe>`
  // A page without encryption opens only in one that has none either. Players want to know where they are shown.
  return { html, baseUrl: `${scheme}//frame.invalid` }
}

/** A page of somebody else within ours, such as a film. It reaches nothing of the app. */
const Frame = ({ address, title, width, height }: FrameProps) => (
  <WebView
    source={Platform.OS === 'android' ? framed(address) : { uri: address }}
    accessibilityLabel={title}
    // What is not on this list would be opened by the view itself, whatever its scheme.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={staysInside}
    // Without this the phone itself opens what the page wants in a window of its own, again whatever the scheme.
    onOpenWindow={({ nativeEvent }) => leave(nativeEvent.targetUrl)}
    scalesPageToFit
    allowsFullscreenVideo
    nestedScrollEnabled
    style={{ width, height, flex: 0 }}
  />
)
export default Frame
