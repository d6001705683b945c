import {
  type CustomBlockRenderer,
  defaultHTMLElementModels,
  type Element,
  HTMLContentModel,
  HTMLElementModel,
  IMGElementContainer,
  IMGElementContentError,
  IMGElementContentLoading,
  isDomText,
  type NodeWithChildren,
  RenderHTML,
  type RenderHTMLProps,
  useContentWidth,
  useIMGElementProps,
  useIMGElementState,
} from '@native-html/render'
import { Suspense, useMemo, useState } from 'react'
import { StyleSheet, type TextStyle, useWindowDimensions, View } from 'react-native'
import { openLink } from '@/platform/links'
import { Pic } from '@/platform/Pic'
import { Colors, FontSize, Fonts } from '../config'
import { withSession } from '../files/address'
import { headingLevels, unread } from '../values/html'
import type { HtmlProps } from './Html'
import { palette, readable } from './look'
import { soon } from './soon'

const known = new Set(
  (
    'html body a abbr address article aside b bdi bdo big blockquote br center cite code dd del dfn div dl dt em ' +
    'figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i iframe img ins kbd li main mark nav ol p pre q s samp ' +
    'section small span strike strong sub sup table tbody td tfoot th thead time tr tt u ul var'
  ).split(' '),
)
const isUnread = (node: object) => 'name' in node && unread.has(String(node.name))
const isUnreadOrFrame = (node: object) => isUnread(node) || ('name' in node && node.name === 'iframe')
const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const
const longestStyle = 5000
/** Those of the text that is being read. */
let found: Element[] = []
/** A browser needs a minute for a word that fills a book, and a moment for its pieces. */
const breakTexts = (parent: NodeWithChildren) => {
  parent.children = parent.children.flatMap((node) => {
    if (!isDomText(node) || node.data.length < 5000) return node
    return node.data.match(/[\s\S]{1,1000}/gu)!.map((data) => Object.assign(node.cloneNode(), { data, parent }))
  })
}
const visitors: RenderHTMLProps['domVisitors'] = {
  onDocument: (document) => {
    breakTexts(document)
    const levels = headingLevels(found.map(({ name }) => name))
    for (const [index, { attribs }] of found.entries()) attribs['aria-level'] = String(levels[index])
    found = []
  },
  onElement: (element) => {
    breakTexts(element)
    // The renderer takes four times as long for a style of twice the length. Nobody has written such a one.
    if (element.attribs.style?.length > longestStyle) delete element.attribs.style
    if (headings.includes(element.name as 'h1')) found.push(element)
    // Of any other tag the text is drawn, as if the tag were not there.
    if (!known.has(element.name)) element.name = 'font'
    // Scripts write pictures into texts, and their addresses have no session.
    else if (element.name === 'img' && element.attribs.src) element.attribs.src = withSession(element.attribs.src)
  },
}
const fonts = Object.values(Fonts)
const tags = {
  b: { fontFamily: Fonts.nunitoBold },
  strong: { fontFamily: Fonts.nunitoBold },
  p: { marginTop: 0, marginBottom: 8 },
  td: { padding: 4 },
}
const links = { a: { onPress: (_: unknown, address: string) => openLink(address) } }

/** A heading is as large as its tag says, and read out at the level where it stands. */
const headingModels = Object.fromEntries(
  headings.map((tag) => {
    const model = defaultHTMLElementModels[tag] as typeof defaultHTMLElementModels.h1
    const getReactNativeProps: typeof model.getReactNativeProps = (node, ...rest) => ({
      native: {
        ...model.getReactNativeProps?.(node, ...rest)?.native,
        'aria-level': Number(node.attributes['aria-level']),
      },
    })
    return [tag, model.extend({ getReactNativeProps })]
  }),
)

/** Tags that the renderer does not know; people's texts and the error pages of servers are full of the older ones. */
const models = {
  ...headingModels,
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

const Frame = soon(() => import('./Frame'))

/** In the shape that the page asks for, as wide as there is room. */
const Embedded: CustomBlockRenderer = ({ tnode: { attributes } }) => {
  const width = useContentWidth()
  const [wide, high] = [Number.parseInt(attributes.width, 10) || 16, Number.parseInt(attributes.height, 10) || 9]
  const height = Math.round((width * high) / wide)
  // Many editors leave the scheme out.
  const address = String(attributes.src).replace(/^\/\//, 'https://')
  if (!/^https?:\/\/[^\s/]/i.test(address)) return null
  return (
    <Suspense fallback={<View style={{ height }} />}>
      <Frame address={address} title={attributes.title} width={width} height={height} />
    </Suspense>
  )
}

/** As the renderer's own, but for the view that draws it. */
const Illustration: CustomBlockRenderer = (props) => {
  const given = useIMGElementProps(props)
  const state = useIMGElementState(given)
  return (
    <IMGElementContainer {...given.containerProps} style={state.containerStyle}>
      {state.type === 'success' ? (
        <Pic
          alt={state.alt}
          source={state.source}
          style={[state.dimensions, state.imageStyle]}
          onError={({ nativeEvent }) => state.onError(nativeEvent.error as never)}
        />
      ) : state.type === 'loading' ? (
        <IMGElementContentLoading {...state} />
      ) : (
        <IMGElementContentError {...state} />
      )}
    </IMGElementContainer>
  )
}
const renderers = { iframe: Embedded, img: Illustration }

/** How a text may look. With other styles it could leave its place and lie over what others have written. */
const allowedStyles = (
  'color backgroundColor fontFamily fontSize fontStyle fontWeight fontVariant letterSpacing lineHeight ' +
  'textAlign textDecorationLine textDecorationStyle textDecorationColor textTransform whiteSpace listStyleType ' +
  'width maxWidth paddingTop paddingBottom paddingLeft paddingRight marginTop marginBottom marginLeft marginRight ' +
  'borderTopWidth borderBottomWidth borderLeftWidth borderRightWidth borderTopStyle borderBottomStyle borderLeftStyle ' +
  'borderRightStyle borderTopColor borderBottomColor borderLeftColor borderRightColor ' +
  'borderTopLeftRadius borderTopRightRadius borderBottomLeftRadius borderBottomRightRadius ' +
  // Each stands for several of those above.
  'background border borderWidth borderStyle borderColor borderRadius margin padding textDecoration'
).split(' ') as NonNullable<RenderHTMLProps['allowedStyles']>

const HtmlBody = ({ html, style, framed }: HtmlProps) => {
  const window = useWindowDimensions()
  const [room, setRoom] = useState(window.width)
  const base = useMemo(
    () => ({ color: palette.ink, fontFamily: Fonts.nunito, fontSize: FontSize[15], ...(style as TextStyle) }),
    [JSON.stringify(style)],
  )
  const accent = readable(Colors.DEFAULT_COLOR)
  const tagsStyles = useMemo(() => ({ ...tags, a: { color: accent } }), [accent])
  // The renderer takes four times as long for twice as many blanks in a row.
  const source = useMemo(() => ({ html: html.replace(/[ \t]{100,}/g, ' '.repeat(100)) }), [html])
  return (
    <View style={styles.place} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
      <RenderHTML
        source={source}
        contentWidth={room}
        baseStyle={base as never}
        tagsStyles={tagsStyles}
        systemFonts={fonts}
        customHTMLElementModels={models}
        renderers={renderers}
        allowedStyles={allowedStyles}
        domVisitors={visitors}
        ignoreDomNode={framed ? isUnread : isUnreadOrFrame}
        renderersProps={links}
      />
    </View>
  )
}

const styles = StyleSheet.create({ place: { overflow: 'hidden' } })

export default HtmlBody
