import type { Area } from '../definitions.ts'

interface Person {
  username: string
  password: string
  /** Place in the list of employees, from 1. */
  employee: number
  /** Branches that the person works in, each with the areas open to it. Changes need the area in `edits`. */
  keys: { name: string; code: string; sees: string; edits: string }[]
  /** What a sign-in answers instead of a session. */
  refused?: 'locked' | 'unregistered_device' | 'registered_device'
}

const all = '*'

export const people: Person[] = [
  {
    username: 'bold',
    password: 'bold123',
    employee: 4,
    keys: [{ name: 'Төв оффис', code: 'Борлуулалтын менежер', sees: all, edits: all }],
  },
  {
    username: 'tuya',
    password: 'tuya123',
    employee: 1,
    keys: [
      { name: 'Төв оффис', code: 'Гүйцэтгэх захирал', sees: all, edits: all },
      {
        name: 'Дархан салбар',
        code: 'Салбарын хянагч',
        sees: 'customers orders products news',
        edits: 'customers orders',
      },
      { name: 'Эрдэнэт салбар', code: 'Салбарын хянагч', sees: 'customers orders products news', edits: '' },
    ],
  },
  {
    username: 'anu',
    password: 'anu123',
    employee: 5,
    keys: [
      {
        name: 'Төв оффис',
        code: 'Борлуулалтын менежер',
        sees: 'customers orders products rounds fieldwork tasks news employees requests invoices presence',
        edits: 'customers orders rounds fieldwork tasks requests invoices presence',
      },
    ],
  },
  {
    username: 'bayar',
    password: 'bayar123',
    employee: 11,
    keys: [
      {
        name: 'Төв агуулах',
        code: 'Агуулахын эрхлэгч',
        sees: 'products stock warehouse restock returns equipment damages inspections deliveries tasks news employees requests presence',
        edits: 'warehouse restock returns equipment damages inspections deliveries tasks requests presence',
      },
    ],
  },
  {
    username: 'locked',
    password: 'locked123',
    employee: 13,
    keys: [{ name: 'Агуулах', code: 'Жолооч', sees: 'news', edits: '' }],
    refused: 'locked',
  },
  {
    username: 'saraa',
    password: 'saraa123',
    employee: 2,
    keys: [
      {
        name: 'Төв оффис',
        code: 'Борлуулалтын албаны дарга',
        sees: 'startpage overviews dashboards customers orders invoices products tasks news requests employees department reviews training survey presence',
        edits: 'customers orders invoices tasks requests department reviews training survey presence',
      },
    ],
  },
  { username: 'norights', password: 'norights123', employee: 26, keys: [] },
  {
    username: 'newphone',
    password: 'newphone123',
    employee: 6,
    keys: [{ name: 'Төв оффис', code: 'Худалдааны төлөөлөгч', sees: 'customers orders', edits: 'orders' }],
    refused: 'unregistered_device',
  },
  {
    username: 'waiting',
    password: 'waiting123',
    employee: 7,
    keys: [{ name: 'Төв оффис', code: 'Худалдааны төлөөлөгч', sees: 'customers orders', edits: 'orders' }],
    refused: 'registered_device',
  },
]

export const users: Area = {
  tables: {
    user: {
      columns: { username: 'text', password: 'text', employeeid: { ref: 'employee' }, refused: 'text' },
      display: 'username',
      seed: (rows) =>
        people.map(({ username, password, employee, refused = null }) => ({
          username,
          password,
          employeeid: rows('employee')[employee - 1].id,
          refused,
        })),
    },
    userkey: {
      columns: { userid: { ref: 'user' }, name: 'text', code: 'text', sees: 'text', edits: 'text' },
      seed: (rows) =>
        people.flatMap(({ keys }, place) => keys.map((key) => ({ ...key, userid: rows('user')[place].id }))),
    },
  },
}
