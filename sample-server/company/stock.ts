/*
 * Describes warehouses and the pieces of each product they hold, fills both tables with sample
 * rows and lists the stock grouped by warehouse. `missing` aims at twice the minimum: with a
 * minimum of 10, a quantity of 4 gives 16, and a quantity of 30 gives 1, as the result never falls
 * below one.
 */
import type { Area, Row } from '../definitions.ts'
import { maker } from './made.ts'

/** A column of lists of stock: how many pieces a warehouse lacks of a product. */
export const missing = { sql: 'max(1, 2 * t.minimum - t.quantity)' }

export const stock: Area = {
  tables: {
    warehouse: {
      columns: { name: 'text', address: 'text', keeperid: { ref: 'employee' } },
      words: ['name'],
      // The keepers are the employees at positions 10, 11 and 10 again, so at least twelve
      // employees must exist, or reading `id` throws.
      seed: (rows) =>
        [
          ['Төв агуулах', 'Хан-Уул, 3-р хороо, Үйлдвэрийн гудамж 14'],
          ['Баруун агуулах', 'Сонгинохайрхан, 20-р хороо, Энхтайван 88'],
          ['Дархан агуулах', 'Дархан-Уул, 7-р баг'],
        ].map(([name, address], place) => ({ name, address, keeperid: rows('employee')[10 + (place % 2)].id })),
    },
    stock: {
      columns: {
        warehouseid: { ref: 'warehouse' },
        productid: { ref: 'product' },
        quantity: 'whole',
        minimum: 'whole',
      },
      display: 'id',
      seed: (rows) => {
        const { upTo, between } = maker(55)
        // Each warehouse draws its own assortment: a product is left out when `upTo(4)` gives 0.
        // When `upTo(9)` gives 0 the product stays with quantity 0, so the samples can include
        // empty shelves.
        return rows('warehouse').flatMap((warehouse): Row[] =>
          rows('product')
            .filter(() => upTo(4))
            .map((product) => ({
              warehouseid: warehouse.id,
              productid: product.id,
              quantity: upTo(9) ? between(4, 420) : 0,
              minimum: 10,
            })),
        )
      },
    },
  },
  lists: {
    stock: {
      title: 'Барааны үлдэгдэл',
      table: 'stock',
      theme: 'DV_theme81',
      group: 'warehousename',
      sort: 'warehousename asc',
      columns: {
        productname: { label: 'Бараа', at: 1, of: 'productid.name', filter: 'always' },
        categoryname: { label: 'Ангилал', at: 2, of: 'productid.categoryid.name' },
        quantity: { label: 'Үлдэгдэл', at: 3, type: 'number', total: 'sum' },
        warehousename: { of: 'warehouseid.name' },
        warehouseid: { label: 'Агуулах', filter: 'always', choose: 'label' },
      },
    },
  },
}
