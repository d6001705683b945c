import type { Dict } from '@/core/types'
import { lots } from './parts'

const packages = ['chart', 'form', 'list', 'map', 'media', 'net', 'parse', 'store', 'text', 'view']
const classes = ['Reader', 'Writer', 'Builder', 'Cache', 'Index', 'Filter', 'Layout', 'Event', 'Value', 'Range']
const methods = ['open', 'close', 'add', 'remove', 'find', 'sort', 'merge', 'split']

/** How many members the inner nodes of each level have. */
const members = { 3: [...Array(12).fill(7), 8, 8, 8], 4: [5, 5, 5, 6, 6, 6] }

/** A toolkit's packages, classes and methods: 252 nodes on five levels. */
const sampleTree = (() => {
  const lot = lots(17)
  const leaf = (name: string): Dict => ({ name, value: 264 + Math.floor(lot() * 24_330) })
  // Within a level, the first of each package have members of their own until all of `members` are used.
  const left = { 3: [...members[3]], 4: [...members[4]] }
  const branch = (name: string, level: 3 | 4, isInner: boolean): Dict => {
    const size = isInner ? left[level].shift() : undefined
    if (!size) return leaf(name)
    const inner = (at: number) =>
      level === 3 && at === 0
        ? branch(methods[0], 4, true)
        : leaf(level === 3 ? methods[at % methods.length] : `${name}${at + 1}`)
    return { name, children: Array.from({ length: size }, (_, at) => inner(at)) }
  }
  return {
    name: 'toolkit',
    children: packages.map((name, place) => ({
      name,
      children: classes.map((part, at) => branch(`${part}`, 3, at === 0 || (at === 1 && place < 5))),
    })),
  }
})()

const tree = (more: Dict): Dict => ({
  tooltip: { trigger: 'item', triggerOn: 'mousemove' },
  series: [
    {
      type: 'tree',
      data: [sampleTree],
      symbolSize: 7,
      emphasis: { focus: 'descendant' },
      animationDurationUpdate: 750,
      ...more,
    },
  ],
})

export const treeSampleOptions = (): Dict[] => [
  tree({
    top: '1%',
    left: '7%',
    bottom: '1%',
    right: '20%',
    label: { position: 'left', verticalAlign: 'middle', align: 'right', fontSize: 9 },
    leaves: { label: { position: 'right', verticalAlign: 'middle', align: 'left' } },
    expandAndCollapse: true,
    animationDuration: 550,
  }),
  tree({ layout: 'radial', top: '18%', bottom: '14%', symbol: 'emptyCircle', initialTreeDepth: 3 }),
]

export const parallelSampleOptions = (): Dict[] => [
  {
    parallelAxis: [
      { dim: 0, name: 'Price' },
      { dim: 1, name: 'Net Weight' },
      { dim: 2, name: 'Amount' },
      { dim: 3, name: 'Score', type: 'category', data: ['Excellent', 'Good', 'OK', 'Bad'] },
    ],
    series: {
      type: 'parallel',
      lineStyle: { width: 4 },
      data: [
        [12.99, 100, 82, 'Good'],
        [9.99, 80, 77, 'OK'],
        [20, 120, 60, 'Excellent'],
      ],
    },
  },
]
