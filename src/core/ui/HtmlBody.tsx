import { RenderHTML } from '@native-html/render'
import { useMemo } from 'react'
import { type TextStyle, useWindowDimensions } from 'react-native'
import { openLink } from '@/platform/links'
import { Colors, FontSize, Fonts } from '../config'
import type { HtmlProps } from './Html'
import { palette } from './look'

const drawn = new Set(
  (
    'html body a abbr address article aside b bdi bdo big blockquote br caption center cite code dd del details dfn div dl ' +
    'dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins kbd label li main mark nav ol p pre q s samp ' +
    'section small span strike strong sub summary sup table tbody td tfoot th thead time tr tt u ul var'
  ).split(' '),
)
const fonts = Object.values(Fonts)
const tags = {
  b: { fontFamily: Fonts.nunitoBold },
  strong: { fontFamily: Fonts.nunitoBold },
  p: { marginTop: 0, marginBottom: 8 },
  td: { padding: 4 },
}
const links = { a: { onPress: (_: unknown, address: string) => openLink(address) } }

const HtmlBody = ({ html, style, width }: HtmlProps) => {
  const window = useWindowDimensions()
  const base = useMemo(
    () => ({ color: palette.ink, fontFamily: Fonts.nunito, fontSize: FontSize[15], ...(style as TextStyle) }),
    [JSON.stringify(style)],
  )
  const accent = Colors.DEFAULT_COLOR
  const tagsStyles = useMemo(() => ({ ...tags, a: { color: accent } }), [accent])
  const source = useMemo(() => ({ html }), [html])
  return (
    <RenderHTML
      source={source}
      contentWidth={width ?? window.width}
      baseStyle={base as never}
      tagsStyles={tagsStyles}
      systemFonts={fonts}
      ignoreDomNode={(node) => 'name' in node && !drawn.has(String(node.name))}
      renderersProps={links}
    />
  )
}
export default HtmlBody
