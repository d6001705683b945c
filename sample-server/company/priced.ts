/** What forms with priced rows have in common: the amounts of their rows, and the total below them. */
export const priced = {
  functions: `function countRow() {
  if (![lines.quantity]) { [lines.quantity] = '1'; }
  [lines.amount] = [lines.quantity] * [lines.price];
}
function countTotal() {
  [total] = sum([lines.amount]);
}`,
  // Runs again whenever rows come or go.
  load: `repeatFunction('lines', 'countRow');
 countTotal();`,
}

type Priced = Record<string, any>
const sumOf = (lines: Priced[]) => lines.reduce((sum, { quantity, price }) => sum + Number(quantity) * Number(price), 0)

/** What the user saw below the rows must be what is stored. */
export const wrongTotal = ({ lines, total }: Priced) =>
  total !== null && total !== undefined && Math.abs(Number(total) - sumOf(lines)) > 0.5
    ? 'Нийт дүн барааны дүнтэй таарахгүй байна'
    : undefined

export const totalField = {
  label: 'Нийт дүн',
  type: 'label',
  render: 'labelValue',
  more: {
    valueStyle: { fontSize: 20, fontWeight: '700', color: '#1F2933' },
    // It ends where the amounts above it do, however wide the window is.
    containerStyle: { maxWidth: '100%' },
  },
} as const

/** How many of a product a row of a form has. */
export const pieces = {
  label: 'Тоо',
  at: 2,
  type: 'number',
  required: true,
  more: { iconname: 'fa-cubes' },
} as const

/** Puts a product of a list into the basket, and says how many of it are there. */
export const basketCount = {
  label: 'Тоо',
  at: 5,
  type: 'button',
  render: 'counterButton',
  sql: "'0'",
  more: { usebasket: '1' },
} as const
