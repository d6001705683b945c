import { JSDOM } from 'jsdom'
import { withoutCodes as onPhones } from './characterCodes'
import { withoutCodes } from './characterCodes.web'

Object.assign(globalThis, { document: new JSDOM('').window.document })

test.each([
  ['&lt;p&gt;5 &euro;&nbsp;&#1073;&#x3c;/p&#62;', '<p>5 €\u00a0б</p>'],
  ['a & b &unknown; &amp;lt; &copy 2026 &#128; &#0;', 'a & b &unknown; &lt; © 2026 € \ufffd'],
  ['<img src=x onerror=alert(1)>&amp;<b>\r\n&lt;\r\n', '<img src=x onerror=alert(1)>&<b>\r\n<\r\n'],
])('a browser reads the codes of %s as phones do', (text, read) => {
  expect([withoutCodes(text), onPhones(text)]).toEqual([read, read])
})
