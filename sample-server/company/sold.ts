/** Cancelled orders count in no figure of the company. SQL over the order of that name. */
export const isSold = (order: string) => `${order}.statusid <> (SELECT id FROM orderstatus WHERE code = 'cancelled')`
