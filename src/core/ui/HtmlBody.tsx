import {
  type CustomBlockRenderer,
  HTMLContentModel,
  HTMLElementModel,
  RenderHTML,
  useContentWidth,
} from '@native-html/render'
import { lazy, Suspense, useMemo, useState } from 'react'
import { type TextStyle, useWindowDimensions, View } from 'react-native'
import { openLink } from '@/platform/links'
import { Colors, FontSize, Fonts } from '../config'
import type { HtmlProps } from './Html'
import { palette, readable } from './look'

const drawn = new Set(
  (
    'html body a abbr address article aside b bdi bdo big blockquote br caption center cite code dd del details dfn div dl ' +
    'dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i iframe img ins kbd label li main mark nav ol p pre q s samp ' +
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

/** Tags that the renderer does not know; people's texts and the error pages of servers are full of the older ones. */
const models = {
  iframe: HTMLElementModel.fromCustomModel({ tagName: 'iframe', contentModel: HTMLContentModel.block }),
  center: HTMLElementModel.fromCustomModel({
    tagName: 'center',
    contentModel: HTMLContentModel.mixed,
    mixedUAStyles: { textAlign: 'center' },
  }),
  font: HTMLElementModel.fromCustomModel({
    tagName: 'font',
    contentModel: HTMLContentModel.mixed,
    getMixedUAStyles: ({ attributes: { color } }) => (color ? { color } : null),
  }),
}

const Frame = lazy(() => import('./Frame'))

/** In the shape that the page asks for, as wide as there is room. */
const Embedded: CustomBlockRenderer = ({ tnode: { attributes } }) => {
  const width = useContentWidth()
  const [wide, high] = [Number.parseInt(attributes.width, 10) || 16, Number.parseInt(attributes.height, 10) || 9]
  const height = Math.round((width * high) / wide)
  if (!/^https?:\/\//i.test(attributes.src)) return null
  return (
    <Suspense fallback={<View style={{ height }} />}>
      <Frame address={attributes.src} title={attributes.title} width={width} height={height} />
    </Suspense>
  )
}
const renderers = { iframe: Embedded }

const HtmlBody = ({ html, style }: HtmlProps) => {
  const window = useWindowDimensions()
  const [room, setRoom] = useState(window.width)
  const base = useMemo(
    () => ({ color: palette.ink, fontFamily: Fonts.nunito, fontSize: FontSize[15], ...(style as TextStyle) }),
    [JSON.stringify(style)],
  )
  const accent = readable(Colors.DEFAULT_COLOR)
  const tagsStyles = useMemo(() => ({ ...tags, a: { color: accent } }), [accent])
  const source = useMemo(() => ({ html }), [html])
  return (
    <View onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
      <RenderHTML
        source={source}
        contentWidth={room}
        baseStyle={base as never}
        tagsStyles={tagsStyles}
        systemFonts={fonts}
        customHTMLElementModels={models}
        renderers={renderers}
        ignoreDomNode={(node) => 'name' in node && !drawn.has(String(node.name))}
        renderersProps={links}
      />
    </View>
  )
}
export default HtmlBody
