import { useEffect, useRef } from 'react'
import type { CodeCameraProps } from './CodeCamera'
import { codeDetector } from './codeDetector.web'
import { isPrivatePage } from './origin'

/** Milliseconds between two looks: quick for the eye, and the page stays free for presses. */
const pace = 200

/** Capabilities that browsers of phones have, and the type library does not know yet. */
interface WithTorch {
  torch?: boolean
}

const rearCamera = { video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } } }

export const CodeCamera = ({ torch, onRead, onReady, onFailed }: CodeCameraProps) => {
  const video = useRef<HTMLVideoElement>(null)
  const track = useRef<MediaStreamTrack>(undefined)
  const report = useRef(onRead)
  report.current = onRead

  useEffect(() => {
    let left = false
    let timer: ReturnType<typeof setTimeout>
    const start = async () => {
      const stream = await navigator.mediaDevices.getUserMedia(rearCamera)
      track.current = stream.getVideoTracks()[0]
      // The user went back before the question came.
      if (left) return track.current.stop()
      const view = video.current!
      view.srcObject = stream
      await view.play()
      onReady(!!(track.current.getCapabilities?.() as WithTorch | undefined)?.torch)
      const detector = await codeDetector()
      const look = async () => {
        const [code] = await detector.detect(view).catch(() => [])
        if (left) return
        if (code) report.current({ data: code.rawValue, type: code.format === 'ean_13' ? 'EAN_13' : code.format })
        timer = setTimeout(look, pace)
      }
      await look()
    }
    const why = ({ name }: Error) =>
      !isPrivatePage() ? 'notPrivate' : name === 'NotAllowedError' ? 'refused' : 'missing'
    start().catch((error) => left || onFailed(why(error)))
    return () => {
      left = true
      clearTimeout(timer)
      track.current?.stop()
    }
  }, [])

  useEffect(() => {
    track.current?.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {})
  }, [torch])

  return (
    <video
      ref={video}
      muted
      playsInline
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  )
}

/** A page cannot open them. */
export const openAppSettings = (): void => {}
