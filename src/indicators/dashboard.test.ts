import { refusal, success } from '@/session/testServer'
import { loadCharts } from './dashboard'
import { type TestIndicators, testIndicators } from './testIndicators'

let app: TestIndicators
beforeAll(async () => {
  app = await testIndicators()
})
afterAll(() => app.server.close())
beforeEach(() => app.reset())

test('a chart that cannot be read or does not come leaves the others, each with its data', async () => {
  const texts = ['{"series":[1]}', '{"series"', undefined, undefined]
  app.server.answers.kpiIndicatorChartDataConfig = ({ parameters: { indicatorId } }) =>
    indicatorId === 3
      ? refusal('No')
      : {
          ...success({}),
          chartconfig: { name: `Chart ${indicatorId}`, buildcharconfig: texts[indicatorId] },
          data: [indicatorId],
        }
  const cards = []
  for await (const card of loadCharts([0, 1, 3, 2].map((related_indicator_id) => ({ related_indicator_id })))) {
    cards.push(card)
  }
  expect(cards).toEqual([
    { title: 'Chart 0', option: { series: [1], data: [0] } },
    { title: 'Chart 2', option: { data: [2] } },
  ])
  expect(app.shown).not.toHaveBeenCalled()
})
