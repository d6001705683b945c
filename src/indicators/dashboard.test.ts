import { refusal, success, until } from '@/session/testServer'
import { loadCharts } from './dashboard'
import { type TestIndicators, testIndicators } from './testIndicators'

let app: TestIndicators
beforeAll(async () => {
  app = await testIndicators()
})
afterAll(() => app.server.close())
beforeEach(() => app.reset())

test('charts are asked for side by side; one that is refused or cannot be read leaves the others, each with its data; one that did not come is told of', async () => {
  const chart = (id: number, buildcharconfig?: string) => ({
    ...success({}),
    chartconfig: { name: `Chart ${id}`, buildcharconfig },
    data: [id],
  })
  const answers = [chart(0, '{"series":[1]}'), chart(1, '{"series"'), chart(2), refusal('No'), undefined]
  app.server.answers.kpiIndicatorChartDataConfig = async ({ parameters }) => {
    await until(() => app.server.sent.length >= 4)
    return answers[parameters.indicatorId]!
  }
  const cards = []
  for await (const card of loadCharts([0, 1, 3, 4, 2].map((related_indicator_id) => ({ related_indicator_id })))) {
    cards.push(card)
  }
  expect(cards).toEqual([
    { title: 'Chart 0', option: { series: [1], data: [0] } },
    undefined,
    { title: 'Chart 2', option: { data: [2] } },
  ])
  expect(app.shown).not.toHaveBeenCalled()
})
