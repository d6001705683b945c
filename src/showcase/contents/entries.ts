import { button, type Column, type Contents, choice, options, typed } from './columns'

const band: Column = ['Зураг', '']
const day = (labelname: string) => typed(labelname, '2026-12-23', 'date')

/** Records for forms that take a few values. */
export const entries: Contents = {
  BPtheme79: {
    1: band,
    2: day('Огноо'),
    3: choice('Хариуцагч'),
    4: typed('Тоо', '24', 'long'),
    5: typed('Үнэ', '1200', 'bigdecimal'),
  },
  BPtheme78: { 1: band, 2: day('Огноо'), 3: choice('Хариуцагч') },
  BPtheme83: { 1: typed('Цэнэглэх дүн', '12000', 'bigdecimal') },
  BPtheme99: {
    1: choice('Хэнд'),
    2: typed('Гүйлгээний утга', 'Томилолтын зардал'),
    3: typed('Дүн', '150000', 'bigdecimal'),
  },
  BPtheme110: {
    1: choice('Няравын нэр'),
    2: typed('Баркод', '8651234000123'),
    3: [{ labelname: 'Тоо ширхэг', datatype: 'button' }, '24'],
    4: button('Баркод унших'),
  },
  BPtheme102: {
    1: typed('Картын дугаар', '5003 112 233'),
    2: button('Шалгах'),
    3: button('Болих'),
    4: typed('Оноо', '1250', 'long'),
    5: typed('Хямдрал', '5', 'long'),
    6: typed('Тэмдэглэл', 'Байнгын харилцагч'),
  },
  BPtheme107: {
    1: band,
    2: ['Гарчиг', 'Захиалга хайх'],
    3: choice('Харилцагч', options('Алтан Говь Трейд ХХК', 'Номин Констракшн')),
    4: choice('Борлуулагч'),
    5: choice('Нярав'),
    6: choice('Жолооч'),
    7: day('Хүргэх өдөр'),
  },
  BP_theme10: { 10: choice('Хүсэлт гаргагч'), 11: choice('Батлах хүн'), 12: typed('Тайлбар', 'Гэр бүлийн шалтгаан') },
  BPtheme30: {
    1: band,
    2: ['Гарчиг', 'Ямар бараа хэрэгтэй вэ?'],
    3: ['Зураг', 'goods/bottle-3'],
    4: [{ labelname: 'Хайх', placeholdername: 'search', datatype: 'string' }, ''],
  },
  BPtheme57: { 1: typed('Баркод', '8651234000123'), 2: button('Хайх'), 3: button('Түүх', { iconname: 'fa-history' }) },
  BPtheme81: {
    1: band,
    2: ['Үлдэгдэл', '1250000'],
    3: ['Гарчиг', 'Гүйлгээ'],
    4: button('Цэнэглэх'),
  },
}
