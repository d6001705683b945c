import type { FrameProps } from './Frame'

/**
 * It never keeps its origin: whatever address it begins with, the page may lead on to a file on ours, which would then
 * read the session.
 */
const Frame = ({ address, title, width, height }: FrameProps) => (
  <iframe
    src={address}
    title={title}
    width={width}
    height={height}
    sandbox="allow-scripts allow-popups allow-presentation"
    referrerPolicy="strict-origin-when-cross-origin"
    allow="fullscreen"
    loading="lazy"
    style={{ border: 0, maxWidth: '100%' }}
  />
)
export default Frame
