import type { Area } from '../definitions.ts'
import { day, maker } from './made.ts'

const kinds = [
  ['Дэлгүүр', 'fa-shopping-cart'],
  ['Барилгын компани', 'fa-building'],
  ['Зочид буудал', 'fa-bed'],
  ['Сургууль', 'fa-graduation-cap'],
  ['Эмнэлэг', 'fa-medkit'],
  ['Төрийн байгууллага', 'fa-university'],
  ['Хувь хүн', 'fa-user'],
]

const names: [string, number][] = [
  ['Номин Тав трейд ХХК', 1],
  ['Саруул Хангай ХХК', 2],
  ['Их Хүрээ барилга ХХК', 2],
  ['Сэлэнгэ зочид буудал', 3],
  ['Хөх Тэнгэр ХХК', 1],
  ['Эрдмийн далай цогцолбор сургууль', 4],
  ['Тэргүүн эмнэлэг', 5],
  ['Баян-Өлгий худалдаа ХХК', 1],
  ['Дархан Хүнс ХК', 1],
  ['Мөнх Нар групп ХХК', 2],
  ['Алтан Тариа маркет', 1],
  ['Туул голын рашаан сувилал', 3],
  ['Оюу Билэг цэцэрлэг', 4],
  ['Хан-Уул дүүргийн Засаг даргын тамгын газар', 6],
  ['Буянт-Ухаа спорт цогцолбор', 6],
  ['Соёмбо констракшн ХХК', 2],
  ['Говийн Гоо жуулчны бааз', 3],
  ['Эрдэнэт Үйлс ХХК', 1],
  ['Өгөөж супермаркет', 1],
  ['Мандал Од ХХК', 1],
  ['Цагаан Хаалга ХХК', 2],
  ['Найрамдал дэлгүүр', 1],
  ['Батын хүнсний дэлгүүр', 1],
  ['Шинэ Зуун шүдний эмнэлэг', 5],
  ['Ганжуурын Мөнхцэцэг', 7],
  ['Хасбаатарын Түвшин', 7],
  ['Дундговь Ноос ХХК', 1],
  ['Хорго Тэрх ресорт', 3],
  ['Зүүнхараа Тээвэр ХХК', 2],
  ['Монгол Ургамал эмийн сан', 5],
]
const shopNames = [
  'Анар',
  'Баян',
  'Ганга',
  'Дөл',
  'Жаргал',
  'Ивээл',
  'Мөнх',
  'Наран',
  'Одод',
  'Сайхан',
  'Түшиг',
  'Үүр',
  'Хишиг',
  'Цолмон',
  'Шонхор',
  'Энх',
]
const shopKinds: [string, number][] = [
  ['хүнсний дэлгүүр', 1],
  ['мини маркет', 1],
  ['барилгын материал', 2],
  ['трейд ХХК', 1],
  ['сервис ХХК', 2],
  ['гуанз', 1],
]
const contacts = ['Оюунаа', 'Батаа', 'Цэцгээ', 'Ганаа', 'Номинаа', 'Тулгаа']
const districts = ['Баянгол', 'Баянзүрх', 'Сүхбаатар', 'Хан-Уул', 'Чингэлтэй', 'Сонгинохайрхан', 'Налайх']

export const customers: Area = {
  tables: {
    customerkind: {
      columns: { name: 'text', icon: 'text' },
      words: ['name'],
      choice: { sort: 'id asc', columns: { icon: {} } },
      seed: () => kinds.map(([name, icon]) => ({ name, icon })),
    },
    customer: {
      columns: {
        code: 'text',
        name: 'text',
        kindid: { ref: 'customerkind' },
        register: 'text',
        phone: 'text',
        email: 'text',
        district: 'text',
        address: 'text',
        managerid: { ref: 'employee' },
        creditlimit: 'money',
        isactive: 'flag',
        createddate: 'date',
        contact_name: 'text',
        contact_phone: 'text',
        note: 'text',
        coordinate: 'text',
      },
      choice: { theme: 'DV_theme81', columns: { address: { label: 'Хаяг', at: 2 }, phone: {}, code: {} } },
      index: ['name'],
      seed: (rows) => {
        const { one, between, phone, digits, upTo } = maker(21)
        const more = shopNames.flatMap((name) =>
          shopKinds.map(([shop, kind]): [string, number] => [`${name} ${shop}`, kind]),
        )
        const managers = rows('employee').slice(1, 7)
        const { upTo: metres } = maker(47)
        return [...names, ...more].map(([name, kind], place) => ({
          code: `ХА-${String(place + 1).padStart(4, '0')}`,
          name,
          kindid: rows('customerkind')[kind - 1].id,
          register: kind === 7 ? `УБ${digits(8)}` : digits(7),
          phone: phone(),
          email: place % 3 ? `info${place + 1}@example.mn` : null,
          district: one(districts),
          address: `${between(1, 32)}-р хороо, ${between(1, 90)}-р байр, ${between(1, 200)} тоот`,
          managerid: one(managers).id,
          creditlimit: upTo(4) * 5_000_000,
          isactive: place % 17 === 16 ? '0' : '1',
          createddate: day(-between(10, 2500)),
          contact_name: place % 4 ? null : one(contacts),
          contact_phone: place % 4 ? null : phone(),
          note: null,
          // Every third one has been visited, and stands on the map.
          coordinate:
            place % 3 ? null : `${(47.898 + metres(420) / 1e4).toFixed(6)}|${(106.84 + metres(1500) / 1e4).toFixed(6)}`,
        }))
      },
    },
  },
  lists: {
    customers: {
      title: 'Харилцагч',
      table: 'customer',
      theme: 'DV_theme77',
      sort: 'name asc',
      form: 'customer',
      buttons: [
        { label: 'Шинэ захиалга', form: 'order.insert', icon: 'fa-shopping-cart', give: { customerid: 'id' } },
        { label: 'Шинэ ажил', form: 'task.insert', icon: 'fa-check', give: { customerid: 'id' } },
      ],
      columns: {
        kindname: { label: 'Төрөл', at: 1, of: 'kindid.name' },
        name: {
          label: 'Нэр, утас, регистр',
          at: 2,
          filter: 'always',
          search: "t.name || ' ' || t.phone || ' ' || coalesce(t.register, '')",
        },
        phone: { label: 'Утас', at: 3, more: { iconname: 'fa-phone' } },
        // The theme has a word of its own for what is empty, which must not get into the form's field.
        quarter: {
          label: 'Дүүрэг',
          at: 4,
          sql: "coalesce(nullif(t.district, ''), '–')",
          more: { iconname: 'fa-map-marker' },
        },
        kindid: { label: 'Төрөл', filter: 'always' },
        isactive: {},
      },
    },
  },
  forms: {
    customer: {
      remarks: true,
      title: 'Харилцагч',
      titles: { insert: 'Шинэ харилцагч', view: 'Харилцагчийн мэдээлэл' },
      table: 'customer',
      viewtheme: 'BP_theme38',
      fields: {
        code: { label: 'Код', in: ['update', 'view'] },
        name: { label: 'Нэр', required: true },
        kindid: { label: 'Төрөл', required: true },
        register: { label: 'Регистрийн дугаар' },
        phone: { label: 'Утас', required: true },
        email: { label: 'И-мэйл' },
        district: { label: 'Дүүрэг' },
        address: { label: 'Хаяг', type: 'description' },
        coordinate: { label: 'Байршил', type: 'coordinate', render: 'choose' },
        managerid: { label: 'Хариуцсан менежер', choose: 'popup' },
        creditlimit: { label: 'Зээлийн хязгаар' },
        isactive: { label: 'Идэвхтэй', default: '1' },
        note: { label: 'Тэмдэглэл', type: 'description' },
        contact: {
          label: 'Холбоо барих хүн',
          part: true,
          fields: { name: { label: 'Нэр' }, phone: { label: 'Утас' } },
        },
      },
      check: ({ name, phone }, { find, before }) => {
        if (phone && !/^\d{8}$/.test(phone)) return 'Утасны дугаар 8 оронтой байна'
        const [twin] = find('SELECT id FROM customer WHERE name = ?', name)
        return twin && twin.id !== before?.id ? `"${name}" нэртэй харилцагч бүртгэгдсэн байна` : undefined
      },
      complete: (customer, { mode, now, find }) => {
        if (mode !== 'insert') return
        customer.createddate = now.slice(0, 10)
        customer.code ??= `ХА-${String(Number(find('SELECT count(*) AS n FROM customer')[0].n) + 1).padStart(4, '0')}`
      },
    },
  },
}
