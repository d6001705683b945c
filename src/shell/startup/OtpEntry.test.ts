import { typeCode } from './OtpEntry'

test.each([
  ['', 0, '1234', '1234'],
  ['12', 2, '5', '125'],
  ['12', 0, '7', '7'],
  ['1234', 1, '', '134'],
  ['12', 2, '9876', '9876'],
  ['', 0, '123456', '1234'],
])('code "%s": typing into box %i "%s" makes it "%s"', (code, box, text, result) => {
  expect(typeCode(code, box, text)).toBe(result)
})
