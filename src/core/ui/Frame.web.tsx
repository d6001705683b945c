import type { FrameProps } from './Frame'

const allowed = 'allow-scripts allow-popups allow-presentation'

const Frame = ({ address, title, width, height }: FrameProps) => {
  // A page from our own address would reach the app if it kept that origin.
  const isOwn = new URL(address, window.location.href).origin === window.location.origin
  return (
    <iframe
      src={address}
      title={title}
      width={width}
      height={height}
      sandbox={isOwn ? allowed : `${allowed} allow-same-origin`}
      referrerPolicy="strict-origin-when-cross-origin"
      allow="fullscreen"
      loading="lazy"
      style={{ border: 0, maxWidth: '100%' }}
    />
  )
}
export default Frame
