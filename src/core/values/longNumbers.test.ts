import { longNumbersAsTexts, readAnswer, readJson } from './longNumbers'

test.each([
  ['{"id":1664179381576261,"a":[ -1664179381576261 , 1]}', { id: '1664179381576261', a: ['-1664179381576261', 1] }],
  [
    '[1664179381576261.5,0.1664179381576261,1664179381576261e1]',
    [1664179381576261.5, 0.1664179381576261, 1664179381576261e1],
  ],
  ['{"note":"ids:1664179381576261, [1664179381576262]"}', { note: 'ids:1664179381576261, [1664179381576262]' }],
  [String.raw`["\\",1664179381576261,"\":1664179381576261,"]`, ['\\', '1664179381576261', '":1664179381576261,']],
])('long whole numbers of an answer are texts, and all else stays: %s', (json, value) => {
  expect(readAnswer(json)).toEqual(value)
})

test('what the app or a script has written as a number comes back as one', () => {
  const values = [1664179381576261, 1e20, -5, 2 ** 60]
  expect(readJson(JSON.stringify(values))).toEqual(values)
  expect(readJson('{"id":16641793815762617}')).toEqual({ id: '16641793815762617' })
})

test('a number is found wherever it stands', () => {
  let seed = 7
  const random = (count: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % count
  }
  const texts = [
    '',
    'a',
    '\\',
    '"',
    ',',
    ':',
    ': ',
    '[1',
    '1234567890123456',
    '12345678901234567',
    ' ',
    ',-1234567890123456,',
  ]
  const numbers = ['1', '-20', '0.1234567890123456', '1234567890123456', '-12345678901234567890', '1234567890123456.25']
  const part = (depth: number): string => {
    const kind = random(depth > 3 ? 2 : 4)
    if (kind === 0) return numbers[random(numbers.length)]
    if (kind === 1) return text()
    const parts = Array.from({ length: random(5) }, () =>
      kind === 2 ? part(depth + 1) : `${text()}:${part(depth + 1)}`,
    )
    return kind === 2 ? `[${parts.join(random(2) ? ',' : ' , ')}]` : `{${parts.join(',\n')}}`
  }
  const text = () => JSON.stringify(Array.from({ length: random(4) }, () => texts[random(texts.length)]).join(''))
  for (let count = 0; count < 3000; count++) {
    const json = part(0)
    const slowly = json.replace(/"(?:[^"\\]|\\.)*"|[-\d.]+/g, (token) =>
      /^-?\d{16,}$/.test(token) ? `"${token}"` : token,
    )
    expect(longNumbersAsTexts(json)).toBe(slowly)
  }
})
