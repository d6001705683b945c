import { WebView } from 'react-native-webview'

export interface FrameProps {
  address: string
  title?: string
  width: number
  height: number
}

/** A page of somebody else within ours, such as a film. It reaches nothing of the app. */
const Frame = ({ address, title, width, height }: FrameProps) => (
  <WebView
    source={{ uri: address }}
    accessibilityLabel={title}
    originWhitelist={['https://*', 'http://*']}
    scalesPageToFit
    allowsFullscreenVideo
    nestedScrollEnabled
    style={{ width, height, flex: 0 }}
  />
)
export default Frame
