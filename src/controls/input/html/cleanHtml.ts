import { frameRights, unread } from '@/core/values/html'
import { isHarmful, schemeOf } from '@/platform/addressKinds'

/** Any other tag is taken away, and what stands in it stays. */
const kept = new Set(
  (
    'a abbr address article aside audio b bdi bdo big blockquote br caption center cite code col colgroup dd del details dfn div ' +
    'dl dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i iframe img ins kbd label li main mark nav ol p ' +
    'picture pre q s samp section small source span strike strong sub summary sup table tbody td tfoot th thead time tr tt ' +
    'u ul var video wbr'
  ).split(' '),
)

/** How a text looks, and what it says of itself. */
const harmless = new Set(
  (
    'align alt bgcolor border bordercolor cellpadding cellspacing clear color colspan controls datetime dir face frame ' +
    'frameborder headers height hspace href lang noshade nowrap poster reversed rowspan rules scope size span src start style ' +
    'summary title type valign value vspace width'
  ).split(' '),
)
/** In the app's page these would name its own parts, or give rights. The record gets them back. */
const setAside = new Set('allow allowfullscreen autoplay class id name referrerpolicy rel sandbox target'.split(' '))
const aside = 'data-aside-'

const safeAddress = (tag: string, address: string) => {
  const scheme = schemeOf(address)
  if (tag === 'iframe') return scheme === 'https' || scheme === 'http'
  if (tag === 'a') return !isHarmful(address)
  return !scheme || /^https?$/.test(scheme) || /^data:image\/(png|jpeg|gif|webp)[;,]/i.test(address)
}

/** A style that has nothing of this stays as it was written, also where this browser knows no such style. */
const cleanStyle = ({ style }: HTMLElement) => {
  for (const name of Array.from(style)) {
    const value = style.getPropertyValue(name)
    const pictures = [...value.matchAll(/url\(\s*["']?([^"')]*)/gi)]
    const isSafe = pictures.every(([, address]) => safeAddress('img', address))
    if (!isSafe || (name === 'position' && value === 'fixed')) style.removeProperty(name)
  }
}

const cleanAttributes = (element: HTMLElement, tag: string) => {
  for (const { name, value } of [...element.attributes]) {
    if (name.startsWith('data-')) continue
    if (setAside.has(name)) element.setAttribute(aside + name, value)
    if (!harmless.has(name) || (/^(src|href|poster)$/.test(name) && !safeAddress(tag, value)))
      element.removeAttribute(name)
  }
  cleanStyle(element)
  if (tag !== 'iframe') return
  element.setAttribute('sandbox', frameRights)
  // It is no markup there, and would be written as it stands, whatever it says.
  element.replaceChildren()
}

const cleanBelow = (parent: ParentNode & Node) => {
  for (const node of [...parent.childNodes]) {
    if (node.nodeType === Node.TEXT_NODE) continue
    const tag = node.nodeName.toLowerCase()
    if (node.nodeType !== Node.ELEMENT_NODE || (unread.has(tag) && !kept.has(tag))) {
      node.remove()
      continue
    }
    const element = node as HTMLElement
    cleanBelow(element)
    if (kept.has(tag)) cleanAttributes(element, tag)
    else {
      while (element.firstChild) element.before(element.firstChild)
      element.remove()
    }
  }
}

/** Nothing in such a document runs or is loaded. */
const read = (html: string) => new DOMParser().parseFromString(html, 'text/html')

/** Markup that a page can take in: it keeps its looks. For pages, as it takes the browser's own reader of markup. */
export const cleanHtml = (html: string): string => {
  const { body } = read(html)
  cleanBelow(body)
  return body.innerHTML
}

/** The style sheets in a text. They would dress the whole page, and are not lost to the record. */
export const sheetsOf = (html: string): string =>
  Array.from(read(html).querySelectorAll('style'), ({ outerHTML }) => outerHTML).join('')

/** What stands in the editor, for the record; `pictures` is where those lie that the record only names. */
export const writtenHtml = (html: string, pictures: string): string => {
  const { body } = read(html)
  // Ours, not the text's.
  for (const frame of body.querySelectorAll('iframe')) frame.removeAttribute('sandbox')
  cleanBelow(body)
  for (const element of body.querySelectorAll('*')) {
    if (element.nodeName === 'IFRAME') element.removeAttribute('sandbox')
    for (const { name, value } of [...element.attributes]) {
      if (!name.startsWith(aside)) continue
      element.removeAttribute(name)
      const own = name.slice(aside.length)
      if (setAside.has(own)) element.setAttribute(own, value)
    }
    const address = element.getAttribute('src')
    if (pictures && element.nodeName === 'IMG' && address?.startsWith(pictures)) {
      element.setAttribute('src', address.slice(pictures.length))
    }
  }
  // Lists and other fields know markup by its tags.
  return body.firstElementChild ? body.innerHTML : `<p>${body.innerHTML}</p>`
}
