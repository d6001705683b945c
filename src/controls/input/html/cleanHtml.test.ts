/*
 * Checks both ways that a text takes through cleanHtml.ts: into the page, where cleanHtml must
 * leave out whatever could act there, and back into the record, where writtenHtml and sheetsOf
 * must restore what was only put aside. Results are mostly compared as whole strings, so the order
 * of attributes and the spelling of styles count too.
 */
import { JSDOM } from 'jsdom'
import { cleanHtml, sheetsOf, writtenHtml } from './cleanHtml'

const { window } = new JSDOM()
// The cleaner looks up DOMParser and Node when it is called, not when it is loaded, so it is early
// enough to set them after the imports.
Object.assign(globalThis, { DOMParser: window.DOMParser, Node: window.Node })

// Rows hold a name, the markup and what must be left of it. Some tags go with their content, as
// object does, while others only lose their tags: the form with a button around "a" leaves "a".
test.each([
  ['a script', 'a<script>x()</script><SCRIPT src="https://x.mn/a.js"></SCRIPT>', 'a'],
  [
    'handlers',
    '<p onclick="x()" onfocus=x() tabindex=0 autofocus>a</p><img src=x onerror=x()>',
    '<p>a</p><img src="x">',
  ],
  ['addresses that run', '<a href=" java\nscript:x()">a</a><a href="data:text/html,x">b</a>', '<a>a</a><a>b</a>'],
  ['addresses written in signs', '<a href="&#106;avascript&colon;x()">a</a>', '<a>a</a>'],
  ['pictures that are documents', '<img src="data:image/svg+xml,<svg onload=x()>"><img src="file:///a">', '<img><img>'],
  ['drawings and formulas', '<svg onload=x()><a>b</a></svg><math><mtext><img src=x></mtext></math>c', 'c'],
  ['plug-ins and other pages', '<object data=a.html>x</object><embed src=a.svg>a', 'a'],
  ['forms', '<form action="https://x.mn"><input name=p formaction=a><button>a</button></form>', 'a'],
  [
    'what would move the page',
    '<meta http-equiv=refresh content="0;url=a"><base href="https://x.mn"><link rel=stylesheet href=a>a',
    'a',
  ],
  ['sheets for the whole page', '<style>* { display: none }</style><p>a</p>', '<p>a</p>'],
  [
    'what other readers would take for tags',
    'b<noscript><p title="</noscript><img src=x onerror=x()>"></p></noscript>a<!-- <b> -->',
    'ba',
  ],
  ['texts of tags without any', '<xmp><img src=x onerror=x()></xmp>', '&lt;img src=x onerror=x()&gt;'],
  ['a style that leaves its place', '<p style="color: red; position: fixed">a</p>', '<p style="color: red;">a</p>'],
])('%s: none of it comes into the page', (_, html, cleaned) => {
  expect(cleanHtml(html)).toBe(cleaned)
})

test('a page within a text has no rights in ours, whatever it asks for, and no text of its own', () => {
  const frames = cleanHtml(
    '<iframe src="https://a.mn/film" sandbox="allow-same-origin allow-scripts" allow="camera" srcdoc="<script>x()</script>"><img src=x onerror=x()></iframe>' +
      '<iframe src="javascript:x()"></iframe><iframe src="/storage/a.html"></iframe>',
  )
  const { body } = new DOMParser().parseFromString(frames, 'text/html')
  // A missing attribute reads as null. The second and third frames lose their src, as a frame's
  // address must have the scheme http or https, which a path such as /storage/a.html lacks.
  const live = [...body.children].map((frame) =>
    ['src', 'sandbox', 'allow', 'srcdoc'].map((name) => frame.getAttribute(name)),
  )
  // Written out here instead of imported, so that a change to the shared rights shows up as a
  // failure. The first frame asks for allow-same-origin and must not get it.
  const rights = 'allow-scripts allow-popups allow-presentation'
  expect(live).toEqual([
    ['https://a.mn/film', rights, null, null],
    [null, rights, null, null],
    [null, rights, null, null],
  ])
  expect(body.textContent).toBe('')
})

/**
 * Attributes that are put aside, such as class, id and target, stand last in their tags here:
 * writtenHtml adds them back at the end, and the comparison is exact.
 */
const letter =
  '<table border="1" cellpadding="4" style="border-collapse: collapse; mso-yfti-tbllook: 1184" class="lines">' +
  '<caption>Гэрээ</caption><tbody><tr><td width="120" style="border: 1px solid rgb(0, 0, 0); padding: 2px; line-height: 1.5">' +
  '<font face="Arial" size="2">R&amp;D &lt;b&gt;&nbsp;</font></td></tr></tbody></table>' +
  '<img src="a.png" style="height: 40px; width: 90px" height="40"><a href="https://a.mn" id="end" target="_blank">x</a>' +
  '<iframe src="https://a.mn/film" width="320" sandbox=""></iframe><iframe src="https://b.mn/film" allowfullscreen=""></iframe>'

test('a prepared text comes back as it was', () => {
  const html = `<style>.lines { width: 100% }</style>${letter}`
  const shown = cleanHtml(html.replace('a.png', 'https://img/a.png'))
  expect(shown).not.toMatch(/ (class|id|target)=/)
  // The shown text has no style sheet any more, so sheetsOf supplies it from the source. It goes
  // in front, which matches only because the sheet stands first there.
  expect(sheetsOf(html) + writtenHtml(shown, 'https://img/')).toBe(html)
})

test('a text of one line is known for markup', () => {
  expect(writtenHtml('Бат &lt;bat@company.mn&gt;', '')).toBe('<p>Бат &lt;bat@company.mn&gt;</p>')
})
