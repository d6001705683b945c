/*
 * Makes the options of four graph samples: a small one with fixed places and three that show the
 * same generated family in different layouts. The family is built once on load, in this order:
 * links first, which settle how many friends each person has, then nodes, whose values come from
 * those numbers. Both steps draw from one seeded generator, so an extra or moved draw shifts what
 * comes after it.
 */
import type { Dict } from '@/core/types'
import { lots } from './parts'

/**
 * Sizes of the categories, in node order. They must add up to the number of people, 7 first names
 * times 11 initials = 77, or the last nodes would have no category.
 */
const inCategory = [8, 11, 10, 6, 3, 2, 11, 11, 15]
/**
 * The friend limit of person 0. Links between two others are refused once either has 26.
 */
const hub = 36
const linkCount = 254

const firstNames = ['Ану', 'Бат', 'Гэрэл', 'Долгор', 'Номин', 'Сүх', 'Туяа']
const initials = 'АБГДЖНОПСТХ'

/** People of a large family and who knows whom: the first of them nearly everybody's friend. */
const sampleGraph = (() => {
  const lot = lots(3)
  const count = firstNames.length * initials.length
  const links: [source: number, target: number][] = []
  const known = new Set<string>()
  const degrees = Array.from({ length: count }, () => 0)
  const join = (one: number, other: number) => {
    const [target, source] = [one, other].sort((a, b) => a - b)
    const key = `${source} ${target}`
    if (source === target || known.has(key)) return
    if (
      Math.max(degrees[source], degrees[target]) >= (target === 0 ? hub : hub - 10) ||
      (target === 0 && degrees[0] >= hub)
    )
      return
    // The key has the larger number first, so 3 with 5 and 5 with 3 count as one pair.
    known.add(key)
    links.push([source, target])
    degrees[source]++
    degrees[target]++
  }
  // Everybody has somebody; the last ones nobody else.
  for (let node = 1; node < count; node++) join(node, node <= hub ? 0 : 1 + Math.floor(lot() * 36))
  // The first pass gives at most 76 links, and a refused pair adds nothing, so this goes on until
  // there are 254. Its draws reach from 1 to 60, which leaves out person 0 and the last 16.
  // Squaring the second draw favours low numbers, who gather more friends.
  while (links.length < linkCount) join(1 + Math.floor(lot() * 60), 1 + Math.floor(lot() ** 2 * 60))

  const categoryOf = inCategory.flatMap((size, category) => Array.from({ length: size }, () => category))
  // The value grows with the number of friends, from 4 for one to 100 for 36.
  const nodes = degrees.map((degree, at) => {
    // Centres of the categories lie around an oval, a ninth of a turn apart; each node is then
    // moved up to 130 away from its centre in a drawn direction.
    const turn = (2 * Math.PI * categoryOf[at]) / inCategory.length
    const [spread, away] = [lot() * 2 * Math.PI, lot() * 130]
    return {
      id: String(at),
      name: `${initials[at % initials.length]}.${firstNames[Math.floor(at / initials.length)]}`,
      symbolSize: 10,
      x: Math.round(90 + 370 * Math.cos(turn) + away * Math.cos(spread)),
      y: Math.round(15 + 340 * Math.sin(turn) + away * Math.sin(spread)),
      value: 4 + ((degree - 1) * 96) / (hub - 1),
      category: categoryOf[at],
    }
  })
  // Link ends are strings, which ECharts matches with the node ids; numbers would be taken as
  // positions.
  return {
    nodes,
    links: links.map(([source, target]) => ({ source: String(source), target: String(target) })),
    categories: inCategory.map((_, at) => ({ name: String.fromCharCode(65 + at) })),
  }
})()

const title = 'A Large Family'
const { nodes, links, categories } = sampleGraph
const withGraph = (layout: string, more: Dict): Dict => ({
  type: 'graph',
  roam: true,
  layout,
  data: nodes,
  links,
  categories,
  ...more,
})
const named = { tooltip: {}, legend: [{ data: categories.map(({ name }) => name) }] }
const moving = { animationDurationUpdate: 1500, animationEasingUpdate: 'quinticInOut' }
/**
 * A number means a node by its position, a string by its name: the first link of the basic graph
 * uses 0 and 1, the others names.
 */
const between = (source: string | number, target: string | number, more?: Dict): Dict => ({ source, target, ...more })
const [first, second, third, fourth] = ['Node 1', 'Node 2', 'Node 3', 'Node 4']

export const graphSampleOptions = (): Dict[] => [
  {
    title: { text: 'Basic Graph' },
    tooltip: {},
    ...moving,
    series: [
      {
        type: 'graph',
        layout: 'none',
        symbolSize: 50,
        roam: true,
        label: { show: true },
        edgeSymbol: ['circle', 'arrow'],
        edgeSymbolSize: [4, 10],
        edgeLabel: { fontSize: 20 },
        data: [
          { name: first, x: 300, y: 300 },
          { name: second, x: 800, y: 300 },
          { name: third, x: 550, y: 100 },
          { name: fourth, x: 550, y: 500 },
        ],
        links: [
          between(0, 1, { symbolSize: [5, 20], label: { show: true }, lineStyle: { width: 5, curveness: 0.2 } }),
          between(second, first, { label: { show: true }, lineStyle: { curveness: 0.2 } }),
          between(first, third),
          between(second, third),
          between(second, fourth),
          between(first, fourth),
        ],
        lineStyle: { opacity: 0.9, width: 2, curveness: 0 },
      },
    ],
  },
  { ...named, series: [withGraph('force', { name: title, force: { repulsion: 200 }, label: { position: 'right' } })] },
  {
    ...named,
    series: [
      withGraph('none', {
        label: { show: true, position: 'right', formatter: '{b}' },
        labelLayout: { hideOverlap: true },
        scaleLimit: { min: 0.4, max: 2 },
        lineStyle: { color: 'source', curveness: 0.3 },
      }),
    ],
  },
  {
    title: { text: title, subtext: 'Circular layout', top: 'bottom', left: 'right' },
    ...named,
    ...moving,
    series: [
      withGraph('circular', {
        name: title,
        circular: { rotateLabel: true },
        label: { position: 'right', formatter: '{b}' },
        lineStyle: { color: 'source', curveness: 0.3 },
      }),
    ],
  },
]
