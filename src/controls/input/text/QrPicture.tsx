import encodeQR from 'qr'
import { useMemo } from 'react'
import Svg, { Path } from 'react-native-svg'
import { Icon, palette } from '@/core/ui'

/** Dark points as one path, each row's neighbours in one piece. */
const drawing = (text: string) => {
  const rows = encodeQR(text, 'raw', { ecc: 'quartile', border: 2 })
  const path = rows.flatMap((row, y) =>
    row.flatMap((dark, x) => {
      if (!dark || row[x - 1]) return []
      const end = row.indexOf(false, x)
      return `M${x} ${y}h${(end < 0 ? row.length : end) - x}v1H${x}z`
    }),
  )
  return { size: rows.length, path: path.join('') }
}

/** More than a code can hold is no code. */
const tryDrawing = (text: string) => {
  try {
    return drawing(text)
  } catch {
    return undefined
  }
}

const QrPicture = ({ text, size }: { text: string; size: number }) => {
  const code = useMemo(() => (text ? tryDrawing(text) : undefined), [text])
  if (!code) return <Icon name="qrcode" size={size * 0.8} color={palette.line} />
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${code.size} ${code.size}`}>
      <Path d={code.path} fill="#000" />
    </Svg>
  )
}
export default QrPicture
