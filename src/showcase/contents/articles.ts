import { type Column, type Contents, text } from './columns'

const heart: Column = [{ labelname: 'Таалагдлаа', datatype: 'button' }, '1']
const body: Column = [
  { labelname: 'Агуулга', datatype: 'text_editor' },
  '<p>Дархан хотод шинэ агуулах <b>12-р сарын 28-нд</b> нээгдэнэ. Хүргэлт нэг өдрөөр хурдасна.</p><p>Нээлтэд бүх ажилтан уригдаж байна.</p>',
]
const band: Column = ['Дэвсгэр', 'news/4']
const portrait: Column = ['Зураг', 'people/3']
const post = {
  1: ['Зураг', 'news/2'] as Column,
  2: heart,
  3: portrait,
  4: text('Нийтэлсэн', 'Г. Болормаа'),
  5: text('Огноо', '12-р сар 23'),
}

/** Records for pages of news, posts and people: by template and position. */
export const articles: Contents = {
  NewsDetailW1: {
    1: ['Зураг', 'news/2'],
    2: text('Огноо', '2026.12.23 · Г. Болормаа'),
    3: text('Төрөл', 'Мэдээ'),
    4: text('Гарчиг', 'Дарханд шинэ агуулах нээгдлээ'),
    5: body,
    6: [{ labelname: 'Хуваалцах', datatype: 'button' }, ''],
  },
  NewsDetailW2: {
    1: text('Гарчиг', 'Дарханд шинэ агуулах нээгдлээ'),
    2: heart,
    3: text('Огноо', '2026.12.23 · Г. Болормаа'),
    4: body,
  },
  BPtheme34: post,
  BPtheme34WithoutTabs: post,
  BPtheme43: { 1: post[1] },
  BPtheme31: {
    1: band,
    2: text('Гарчиг', 'Хүргэлтийн шинэ журам'),
    3: portrait,
    4: text('Ажилтан', 'Г. Болормаа'),
    5: text('Огноо', '2026.12.23'),
  },
  BPtheme92: {
    2: portrait,
    3: text('Мэндчилгээ', 'Өглөөний мэнд'),
    4: text('Нэр', 'Г. Болормаа'),
    5: text('Ирсэн', '08:52'),
    6: text('Явсан', '18:04'),
    7: text('Мэдээ', 'Маргааш 10:00 цагт хамт олны хурал болно.'),
  },
  BPtheme93: {
    2: band,
    3: text('Гүйцэтгэл', '72%'),
    4: text('Дүн', '48 сая'),
    5: text('Зорилт', '90%'),
    6: text('Тайлбар', 'Энэ сарын борлуулалт'),
  },
  BPtheme94: {
    2: band,
    3: portrait,
    4: text('Нэр', 'Г. Болормаа'),
    5: text('Албан тушаал', 'Борлуулалтын менежер'),
    6: text('Утас', '9911 2233', 'fa-phone'),
    7: text('Имэйл', 'bolormaa@altangovi.mn', 'fa-envelope'),
    8: text('Хэлтэс', 'Борлуулалт', 'fa-users'),
    9: text('Байршил', 'Төв оффис', 'fa-map-marker-alt'),
    10: text('Төрсөн өдөр', '3-р сарын 14', 'fa-calendar'),
  },
  BPtheme97: {
    2: text('Оноо', '1,240'),
    3: text('Албан тушаал', 'Менежер'),
    4: portrait,
    5: text('Нэр', 'Г. Болормаа'),
  },
  BPtheme101: {
    2: text('Мэндчилгээ', 'Өглөөний мэнд'),
    3: text('Улаанбаатар', ''),
    4: text('Нэр', 'Г. Болормаа'),
    5: text('Мэдээ', 'Маргааш 10:00 цагт хамт олны хурал болно.'),
  },
  BPtheme103: { 2: portrait, 3: text('Гарчиг', 'Алтан Говь Трейд') },
  BPtheme106: {
    1: ['Зураг', 'news/2'],
    2: text('Гарчиг', 'Жилийн эцсийн уулзалт'),
    3: text('Огноо', '12-р сар 30', 'fa-calendar'),
    4: text('Байр', 'Төв оффис', 'fa-map-marker-alt'),
    5: ['Зураг', 'news/4'],
  },
}
