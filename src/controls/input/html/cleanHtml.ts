import { frameRights } from '@/core/values/html'

const kept = new Set(
  (
    'a b blockquote br code del div em font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre s small span strike ' +
    'strong sub sup table tbody td tfoot th thead tr u ul iframe center figure figcaption caption'
  ).split(' '),
)
/** Not even their text is for readers. */
const dropped = new Set('script style template noscript object embed link meta title head svg math'.split(' '))

const attributes: Record<string, string[]> = {
  a: ['href', 'title'],
  img: ['src', 'alt', 'width', 'height'],
  iframe: ['src', 'title', 'width', 'height'],
  font: ['color'],
  td: ['colspan', 'rowspan'],
  th: ['colspan', 'rowspan'],
  ol: ['start'],
}
const looks = [
  'color',
  'background-color',
  'text-align',
  'font-weight',
  'font-style',
  'font-size',
  'text-decoration',
  'text-decoration-line',
  'width',
  'max-width',
  'margin-left',
]

const safeAddress = (tag: string, address: string) => {
  const scheme = /^([a-z][a-z0-9+.-]*):/i.exec(address.replace(/[\s\p{Cc}]/gu, ''))?.[1].toLowerCase()
  if (tag === 'img') return !scheme || /^https?$/.test(scheme) || /^data:image\/(png|jpeg|gif|webp);/i.test(address)
  if (tag === 'iframe') return scheme === 'https' || scheme === 'http'
  return !scheme || /^(https?|mailto|tel)$/.test(scheme)
}

const cleanAttributes = (element: HTMLElement, tag: string) => {
  const style = looks.flatMap((name) => {
    const value = element.style.getPropertyValue(name)
    return value && !/url\(|expression/i.test(value) ? [`${name}: ${value}`] : []
  })
  for (const { name, value } of [...element.attributes]) {
    const isKept = attributes[tag]?.includes(name) && (!/^(src|href)$/.test(name) || safeAddress(tag, value))
    if (!isKept) element.removeAttribute(name)
  }
  if (style.length) element.setAttribute('style', style.join('; '))
  if (tag === 'iframe') element.setAttribute('sandbox', frameRights)
}

const cleanBelow = (parent: ParentNode & Node) => {
  for (const node of [...parent.childNodes]) {
    if (node.nodeType === Node.TEXT_NODE) continue
    const tag = node.nodeName.toLowerCase()
    if (node.nodeType !== Node.ELEMENT_NODE || dropped.has(tag)) {
      node.remove()
      continue
    }
    const element = node as HTMLElement
    cleanBelow(element)
    if (kept.has(tag)) cleanAttributes(element, tag)
    else element.replaceWith(...element.childNodes)
  }
}

/** Markup with nothing in it but what a written text needs. For pages: it takes the browser's own reader of markup. */
export const cleanHtml = (html: string): string => {
  // Nothing in such a document runs or is loaded.
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  cleanBelow(body)
  return body.innerHTML
}
