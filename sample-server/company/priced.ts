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

export const totalField = {
  label: 'Нийт дүн',
  type: 'label',
  render: 'labelValue',
  more: { valueStyle: { fontSize: 20, fontWeight: '700', color: '#1F2933' } },
} as const
