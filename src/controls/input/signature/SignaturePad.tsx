'use dom'

import type { DOMProps } from 'expo/dom'
import { useEffect, useRef, useState } from 'react'
import Pad, { type PointGroup } from 'signature_pad'

interface Props {
  /** For users who cannot draw: the name that is typed stands for the stroke. */
  words: { area: string; typed: string }
  font: string
  /** The picture after every stroke; an empty text when nothing is drawn. */
  onDrawn: (picture: string) => Promise<void>
  dom?: DOMProps
}

const ink = '#14213D'

const writeName = (canvas: HTMLCanvasElement, name: string) => {
  const context = canvas.getContext('2d')!
  const { clientWidth: width, clientHeight: height } = canvas
  const size = Math.min(56, (width * 1.5) / Math.max(4, name.length))
  context.fillStyle = ink
  context.font = `italic ${size}px "Snell Roundhand", "Segoe Script", cursive`
  context.textAlign = 'center'
  context.fillText(name, width / 2, height / 2, width - 24)
}

/** The strokes without the empty paper around them, as a picture. */
const cutOut = (canvas: HTMLCanvasElement): string => {
  const { width, height } = canvas
  const { data } = canvas.getContext('2d')!.getImageData(0, 0, width, height)
  let [left, top, right, bottom] = [width, height, 0, 0]
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (!data[(y * width + x) * 4 + 3]) continue
      left = Math.min(left, x)
      right = Math.max(right, x)
      top = Math.min(top, y)
      bottom = y
    }
  }
  const margin = 8
  const paper = document.createElement('canvas')
  paper.width = right - left + 1 + 2 * margin
  paper.height = bottom - top + 1 + 2 * margin
  paper.getContext('2d')!.drawImage(canvas, margin - left, margin - top)
  return paper.toDataURL('image/png')
}

/** Strokes made on larger paper, before the phone was turned or its keyboard came, as small as they have to be to fit. */
const fitted = (strokes: PointGroup[], { clientWidth, clientHeight }: HTMLCanvasElement): PointGroup[] => {
  const points = strokes.flatMap(({ points }) => points)
  const right = Math.max(...points.map(({ x }) => x))
  const bottom = Math.max(...points.map(({ y }) => y))
  const scale = Math.min(1, clientWidth / right, clientHeight / bottom)
  return strokes.map((stroke) => ({
    ...stroke,
    points: stroke.points.map((point) => ({ ...point, x: point.x * scale, y: point.y * scale })),
  }))
}

/** A page of its own on phones, a part of the app's page in a browser. */
const SignaturePad = ({ words, font, onDrawn }: Props) => {
  const canvas = useRef<HTMLCanvasElement>(null)
  const pad = useRef<Pad>(null)
  const strokes = useRef<PointGroup[]>([])
  const [name, setName] = useState('')
  const latest = useRef({ name, onDrawn })
  latest.current = { name, onDrawn }

  const report = () => {
    const isDrawn = !pad.current!.isEmpty() || latest.current.name.trim()
    void latest.current.onDrawn(isDrawn ? cutOut(canvas.current!) : '')
  }

  /** A canvas forgets all when its size changes; the strokes are kept and drawn again. */
  const redraw = () => {
    const own = canvas.current!
    if (!own.clientWidth || !own.clientHeight) return
    const sharp = Math.min(2, Math.max(1, window.devicePixelRatio))
    own.width = own.clientWidth * sharp
    own.height = own.clientHeight * sharp
    own.getContext('2d')!.scale(sharp, sharp)
    pad.current!.clear()
    if (latest.current.name.trim()) writeName(own, latest.current.name.trim())
    if (strokes.current.length) pad.current!.fromData(fitted(strokes.current, own), { clear: false })
    report()
  }

  useEffect(() => {
    const own = new Pad(canvas.current!, { penColor: ink, minWidth: 0.8, maxWidth: 3 })
    pad.current = own
    const keep = () => {
      strokes.current = own.toData()
    }
    own.addEventListener('afterUpdateStroke', keep)
    own.addEventListener('endStroke', keep)
    own.addEventListener('endStroke', report)
    const resized = new ResizeObserver(redraw)
    resized.observe(canvas.current!)
    return () => {
      resized.disconnect()
      own.off()
    }
  }, [])

  useEffect(() => {
    redraw()
  }, [name])

  return (
    <div style={{ position: 'absolute', inset: 0, display: 'flex', flexDirection: 'column', background: '#fff' }}>
      <div style={{ position: 'relative', flex: 1, minHeight: 0 }}>
        <canvas
          ref={canvas}
          role="img"
          aria-label={words.area}
          style={{ position: 'absolute', inset: 0, width: '100%', height: '100%', touchAction: 'none' }}
        />
        <div
          style={{
            position: 'absolute',
            left: 24,
            right: 24,
            top: '66%',
            borderTop: '1px dashed #C0CAD4',
            pointerEvents: 'none',
          }}
        />
      </div>
      <input
        value={name}
        maxLength={60}
        aria-label={words.typed}
        placeholder={words.typed}
        onChange={({ target }) => setName(target.value)}
        style={{
          margin: '8px 20px',
          height: 46,
          padding: '0 12px',
          boxSizing: 'border-box',
          border: '1px solid #C0CAD4',
          borderRadius: 10,
          font: `16px ${font}, sans-serif`,
          color: '#1F2933',
        }}
      />
    </div>
  )
}
export default SignaturePad
