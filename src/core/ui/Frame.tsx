import { WebView } from 'react-native-webview'
import { openLink } from '@/platform/links'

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

/** A page of somebody else within ours, such as a film. It reaches nothing of the app. */
const Frame = ({ address, title, width, height }: FrameProps) => (
  <WebView
    source={{ uri: address }}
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
