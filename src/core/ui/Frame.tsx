import { WebView } from 'react-native-webview'
import { openLink } from '@/platform/links'

export interface FrameProps {
  address: string
  title?: string
  width: number
  height: number
}

/** Pages stay in the frame; any other address is opened only if it is of a kind that the app opens. */
const staysInside = ({ url }: { url: string }) => {
  const isPage = /^(https?:|about:)/i.test(url)
  if (!isPage) void openLink(url)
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
    onOpenWindow={({ nativeEvent }) => void openLink(nativeEvent.targetUrl)}
    scalesPageToFit
    allowsFullscreenVideo
    nestedScrollEnabled
    style={{ width, height, flex: 0 }}
  />
)
export default Frame
