import { evaluateCondition, runAdvancedCheck } from './conditions'

const row = { id: 5, status: 'Done', amount: '250', small: '9', none: null, wfm: { id: '1' }, name: 'Бат' }

test.each<[condition: string, value: unknown]>([
  ["status == 'Done' && NAME != ''", true],
  ["status == 'DONE'", false],
  ['amount > 100', true],
  ['amount > small', false],
  ["id == '5' || missing == 1", true],
  ['(amount >= 250) && !(small != 9)', true],
  ["[Amount].val() == '250' && [wfm.id] == 1", true],
  ['none == null', true],
  ["'approved'", 'approved'],
  ['wfm == \'{"id":"1"}\'', true],
  ['missing == 1', undefined],
  ["status = 'Open'", undefined],
  ['amount > 100; 1', undefined],
  ['amount &gt; 100', undefined],
  ['globValue.mainConfig', undefined],
  ['Date', undefined],
  ['status.constructor', undefined],
  ['', undefined],
])('%s', (condition, value) => {
  expect(evaluateCondition(condition, row)).toEqual(value)
  expect(row.status).toBe('Done')
})

test.each<[script: string, objection: unknown]>([
  ["if (amount &gt; 100) { return 'Дүн ' + item.amount + value.processname }", 'Дүн 250!'],
  ["msg = ''; if (isEmpty(none)) msg = 'Хоосон'; return msg", 'Хоосон'],
  ['return [status]', ['Done']],
  ['return amount > 100', false],
  ['return Number(small)', false],
  ['var a = 1', false],
  ['return nope', false],
  ['return (', false],
  ['return globValue.mainConfig.title', false],
  ['', false],
])('check: %s', (script, objection) => {
  expect(runAdvancedCheck(script, row, { processname: '!' })).toEqual(objection)
})

test('a condition that never ends takes its time once, not for each row, and others still have theirs', () => {
  const { now } = performance
  let time = 0
  performance.now = () => {
    time += 2
    return time
  }
  try {
    for (let id = 0; id < 20; id++) {
      expect(runAdvancedCheck('while (item) {}', { id }, {})).toBe(false)
      expect(runAdvancedCheck(`while (item.id == ${id}) {}`, { id }, {})).toBe(false)
    }
    expect(runAdvancedCheck("return 'Дүн'", row, {})).toBe('Дүн')
  } finally {
    performance.now = now
  }
  expect(time).toBeLessThan(20_000)
})
