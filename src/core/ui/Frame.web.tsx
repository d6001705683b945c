import { frameRights } from '../values/html'
import type { FrameProps } from './Frame'

const Frame = ({ address, title, width, height }: FrameProps) => (
  <iframe
    src={address}
    title={title}
    width={width}
    height={height}
    sandbox={frameRights}
    referrerPolicy="strict-origin-when-cross-origin"
    allow="fullscreen"
    loading="lazy"
    style={{ border: 0, maxWidth: '100%' }}
  />
)
export default Frame
