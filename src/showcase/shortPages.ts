/*
 * Holds ready-made content for form templates, looked up by template name and then by slot
 * position. An entry is a pair of label and value; the label may be replaced by field metadata
 * when the value alone would not give the right type. Positions may have gaps, as in BPtheme36
 * with 1, 3 and 5, so they must not be treated as list indexes. The small helpers build the
 * repeated kinds of entry, and the chart rows are made once at load, so entries that name the same
 * constant share one array.
 */
import type { FieldMeta } from '@/core/types'
import type { Column } from './contents'

/**
 * The value is empty because a button shows its label. The datatype has to be stated, since an
 * empty value would otherwise be read as a string.
 */
const button = (labelname: string): Column => [{ labelname, datatype: 'button' }, '']
/**
 * The icon's name travels in the field's metadata and only the value enters the record, so
 * 'fa-eye' and '118 үзсэн' stay apart. The fixed datatype keeps the entry a text whatever its
 * value looks like.
 */
const icon = (labelname: string, iconname: string, value: string): Column => [
  { labelname, iconname, datatype: 'text' },
  value,
]
/**
 * The value may be a number as text ('72'), a fraction ('3/4') or an array of rows. Stating the
 * datatype matters for the first of these, because fieldOf would type a bare '72' as 'long'. The
 * extra metadata is spread last, so it can add axes and could also replace the datatype.
 */
const chart = (labelname: string, value: unknown, more: FieldMeta = {}): Column => [
  { labelname, datatype: 'chart', ...more },
  value,
]

const months = ['7-р сар', '8-р сар', '9-р сар', '10-р сар', '11-р сар', '12-р сар']
/**
 * Amounts are paired with months by index, so index 2 gives '9-р сар' with 51. Both lists need the
 * same length; a month without an amount would carry undefined.
 */
const sales = months.map((month, index) => ({ month, amount: [42, 38, 51, 47, 63, 72][index] }))
/**
 * These name the keys of the rows in sales, so renaming month or amount there means changing them
 * here as well. They are handed to chart as extra metadata together with those rows.
 */
const axes = { xaxis: 'month', yaxis: 'amount' }
const parts = [
  ['Ундаа', 48],
  ['Гурил', 31],
  ['Гэр ахуй', 21],
].map(([name, population]) => ({ name, population }))
/**
 * Spreads 40 visits over about three months without repeating a day. Steps of 7 wrap at 100, and
 * since the two share no factor the offsets stay distinct: index 1 is 22 September, index 14 is 98
 * days on, 22 December, and index 15 wraps to offset 5, 20 September. The rows are therefore not
 * in date order. Month 8 means September, and days past its end roll into later months. Building
 * and printing both use UTC, so the local time zone cannot shift a date. Counts cycle from 1 to 4.
 */
const visits = Array.from({ length: 40 }, (_, index) => ({
  date: new Date(Date.UTC(2026, 8, 15 + ((index * 7) % 100))).toISOString().slice(0, 10),
  count: (index % 4) + 1,
}))

/** Records for forms that are read more than filled in: by template and position. */
export const shortPages: Record<string, { [position: number]: Column }> = {
  ProcessProfileHeader: {
    1: ['Зураг', 'people/3'],
    2: ['Нэр', 'Ганзоригийн Болормаа'],
    3: ['Албан тушаал', 'Борлуулалтын менежер'],
    4: ['Салбар', 'Улаанбаатар, төв оффис'],
  },
  BPtheme84: {
    1: ['Нүүр', 'news/4'],
    2: ['Зураг', 'people/3'],
    3: ['Нэр', 'Ганзоригийн Болормаа'],
    4: ['Код', 'EMP-0118'],
  },
  BPtheme54: {
    1: ['Зураг', 'people/3'],
    2: ['Мэндчилгээ', 'Өглөөний мэнд'],
    3: [{ labelname: 'Улаанбаатар', datatype: 'text' }, ''],
    4: [{ labelname: 'Нэр', datatype: 'text' }, 'Болормаа'],
    5: [{ labelname: 'Юу хийх вэ?', datatype: 'string' }, ''],
  },
  BPtheme55: {
    1: ['Зураг', 'people/3'],
    2: [{ labelname: 'Гарчиг', datatype: 'label' }, 'Ээлжийн амралтын үлдэгдэл'],
    3: ['Ажилтан', 'Ганзоригийн Болормаа'],
    4: [{ labelname: 'Хугацаа', datatype: 'label' }, '2026.01.01 – 2026.12.31'],
    5: [{ labelname: 'Хоног', datatype: 'label' }, '12'],
  },
  BPtheme85: {
    1: ['Гарчиг', 'Чөлөөний хүсэлтийг батлах уу?'],
    2: ['Зураг', 'people/3'],
    3: ['Нэр', 'Ганзоригийн Болормаа'],
    4: ['Хүсэлт', '12-р сарын 24, 1 хоног'],
    5: button('Батлах'),
    6: button('Буцаах'),
  },
  BPtheme98: {
    1: ['Гарчиг', 'Дархан салбар нээгдлээ'],
    2: ['Тойм', 'Шинэ агуулах хойд аймгуудын хүргэлтийг хоёр хоногоор хурдасгана.'],
    3: [
      'Мэдээ',
      'Даваа гарагаас Дархан, Сэлэнгэ, Орхоны захиалга шинэ агуулахаас гарна. Хүргэлтийн хуваарь, жолоочийн утас захиалга бүрт харагдана.',
    ],
  },
  BPtheme109: {
    1: ['Гарчиг', 'Таны хүсэлтийг хүлээн авлаа'],
    2: ['Дугаар', 'Дугаар: REQ-2026/418'],
    3: ['Тайлбар', 'Хариуг ажлын нэг өдрийн дотор өгнө.'],
    4: button('Хүсэлтүүд рүү'),
    5: ['Зураг', 'goods/box-2'],
  },
  BPtheme112: {
    1: icon('Огноо', 'fa-calendar', '2026.12.23'),
    2: icon('Үзсэн', 'fa-eye', '118 үзсэн'),
    3: button('Хуваалцах'),
    4: button('Хадгалах'),
    5: ['Гарчиг', 'Дархан салбар нээгдлээ'],
    6: ['Тойм', 'Шинэ агуулах хойд аймгуудын хүргэлтийг хоёр хоногоор хурдасгана.'],
    7: ['Зураг', 'people/3'],
    8: ['Зохиогч', 'Ганзоригийн Болормаа'],
    9: ['Албан тушаал', 'Борлуулалтын менежер'],
  },
  BPtheme113: {
    1: ['Алхам', 'Сүүлийн алхам'],
    2: ['Гарчиг', 'Бараагаа хүлээн авна уу'],
    3: ['Зураг', 'goods/box-2'],
    4: ['Захиалга', 'SO-2026/1024'],
    5: ['Хэмжээ', '24 хайрцаг, 288 кг'],
  },
  ParkingPayment: {
    1: [{ labelname: 'Төлөх дүн', datatype: 'text' }, '4500'],
    2: ['Анхааруулга', 'Төлсний дараа 15 минутын дотор гарна уу.'],
  },
  BPtheme58: { 1: [{ labelname: 'Оноо', datatype: 'text' }, '1250'] },
  BPtheme56: {
    1: ['Дугаар', '1234УБА'],
    2: ['Зураг', 'news/2'],
    3: ['Зогсоол', 'Төв зогсоол, B-118'],
    4: ['Орсон', '09:30'],
    5: ['Тариф', '2,000₮ / цаг'],
    6: ['Зогссон', '02:15'],
    7: ['Тэмдэглэл', 'Эхний 30 минут үнэгүй.'],
  },
  BPtheme59: {
    1: ['Дугаар', '1234УБА'],
    2: icon('Байр', 'fa-map-marker-alt', 'Төв зогсоол'),
    3: ['Дүн', '4,500₮'],
    4: [{ labelname: 'Үлдсэн хугацаа', datatype: 'text' }, ''],
    5: ['Зураг', 'goods/box-2'],
    6: ['Тайлбар', 'Баримтаа гарах хаалганд уншуулна уу.'],
    7: [{ labelname: 'Утасны дугаар', datatype: 'string' }, '99112233'],
  },
  BPtheme35: {
    1: ['Дугаар', 'INV-2026/1188'],
    2: ['Харилцагч', 'Алтан Говь Трейд ХХК'],
    3: ['Дүн', '1,250,000₮'],
    4: ['Данс', '5003 112 233'],
    5: ['Гүйлгээний утга', 'Арванхоёрдугаар сарын бараа'],
    6: ['Хугацаа', '3 хоног хэтэрсэн'],
    7: button('Төлөх'),
  },
  BPtheme36: {
    1: ['Гарчиг', 'Төлбөр төлөгдлөө'],
    3: ['Огноо', '2026.12.23 14:30'],
    5: ['Гүйлгээний дугаар', 'TX-88120034'],
  },
  BPtheme60: {
    1: ['Зураг', ''],
    2: ['Тайлбар', 'Баримтыг энэ хаягаар илгээнэ.'],
    3: [{ labelname: 'Имэйл', datatype: 'string' }, 'bolormaa@altangobi.mn'],
  },
  AllCharts: {
    1: chart('Төлөвлөгөө', '72'),
    2: chart('Борлуулалт', sales, axes),
    3: chart('Гүйцэтгэл', '64'),
    4: chart('Орлого', sales, axes),
    6: chart('Бараагаар', parts),
    7: chart('Айлчлал', visits),
    8: chart('Ирц', '91'),
  },
  BPtheme76: {
    1: ['Сарын борлуулалт', '72,480,000₮'],
    2: ['Өөрчлөлт', '+12%'],
    3: chart('Дэлгүүр', '64'),
    4: ['Дэлгүүр', '46.4 сая'],
    5: chart('Бөөн', '36'),
    6: ['Бөөн', '26.1 сая'],
  },
  BPtheme86: {
    1: chart('Дууссан ажил', '3/4'),
    2: [{ labelname: 'Ажил', datatype: 'text' }, 'Шинэ дэлгүүрт бараа тараах'],
    3: ['Зураг', 'people/3'],
    4: ['Хариуцагч', 'Ганзоригийн Болормаа'],
    5: button('Солих'),
    6: [{ labelname: 'Албан тушаал', datatype: 'text' }, 'Борлуулалтын менежер'],
  },
  BPtheme87: {
    1: icon('Огноо', 'fa-calendar', '2026.12.24'),
    2: icon('Цаг', 'fa-clock', '09:30 – 10:15'),
    3: icon('Байр', 'fa-map-marker-alt', 'Төв оффис, 2-р танхим'),
    4: button('Өөрчлөх'),
    5: button('Батлах'),
  },
  BPtheme88: { 1: [{ labelname: 'Хугацаа', datatype: 'timer' }, '15'] },
  BPtheme89: { 1: [{ labelname: 'Хугацаа', datatype: 'timer' }, '04:30'] },
  BPtheme116: {
    1: button('Сар'),
    2: button('Улирал'),
    3: chart('Төлөвлөгөө', '72'),
    4: chart('Ирц', '91'),
    5: chart('Хүргэлт', '85'),
  },
  AudioRecordW: { 1: [{ labelname: 'Дуу', datatype: 'file' }, ''] },
  BPtheme108: { 1: [{ labelname: 'Заавар', datatype: 'file' }, 'storage/uploads/samples/forklift.mp4'] },
  BPtheme111: { 1: [{ labelname: 'Заавар', datatype: 'file' }, 'storage/uploads/samples/forklift.mp4'] },
  QrWidget: { 1: ['Код', 'goods/box-2'], 2: button('Шинэчлэх') },
  BannerTextButton: {
    1: [{ labelname: 'Гарчиг', datatype: 'label' }, 'Энэ долоо хоногт'],
    2: ['Зураг', 'news/4'],
    3: [{ labelname: 'Мэдээ', datatype: 'label' }, 'Дархан салбар нээгдлээ'],
    4: button('Унших'),
  },
  BPtheme118: {
    1: ['Гарчиг', 'Цалингийн данс'],
    2: ['Дансны дугаар', '5003 112 233'],
    3: icon('Банк', 'fa-credit-card', 'Хаан банк'),
  },
  BPtheme119: { 1: ['Гарчиг', 'Холбоо барих'], 2: ['Ажлын утас', '7711 2233'] },
  RowsSlidesW: { 1: ['Зураг', 'news/4'], 2: ['Гарчиг', 'Ажлын орчны судалгаа'] },
  SurveyCheckboxW: {
    1: ['Асуулт', 'Та гэрээсээ ажилладаг уу?'],
    2: ['Тайлбар', 'Долоо хоногт нэгээс доошгүй өдөр.'],
    3: [{ labelname: 'Тийм', datatype: 'checkbox' }, '1'],
  },
  SurveyRadioW: {
    1: ['Асуулт', 'Хамгийн их тусалдаг хүн хэн бэ?'],
    2: ['Тайлбар', 'Нэг хүнийг сонгоно.'],
    3: [{ labelname: '', datatype: 'radio', lookuptype: 'radio' }, '0'],
  },
  SurveyInputW: {
    1: ['Асуулт', 'Юуг өөрчлөх хэрэгтэй вэ?'],
    2: ['Тайлбар', 'Хариулт нэргүй хадгалагдана.'],
    3: [{ labelname: '', datatype: 'string' }, 'Өглөөний хурлыг 09:00 цагаас эхэлье.'],
  },
  BPtheme105: { 2: [{ labelname: 'Хугацаа', datatype: 'timer' }, '15'] },
}
