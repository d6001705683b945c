import type { Dict, FieldMeta } from '@/core/types'
import { pictures } from '@/core/ui'

export type InBothLanguages = [mongolian: string, english: string]

const people: Dict[] = [
  ['1', 'Бат-Эрдэнэ Ганзориг', 'EMP-001', 'Борлуулалтын менежер', '#377CD6', 'fa-user', 4],
  ['2', 'Сарангэрэл Оюунчимэг', 'EMP-002', 'Нягтлан бодогч', '#1B7F4D', 'fa-calculator', 12],
  ['3', 'Мөнхбат Тэмүүлэн', 'EMP-003', 'Агуулахын нярав', '#B25E09', 'fa-box', 0],
  ['4', 'Энхжаргал Номин', 'EMP-004', 'Хүний нөөцийн мэргэжилтэн', '#8E3097', 'fa-users', 7],
].map(([id, name, code, positionname, wfmstatuscolor, icon, attcnt]) => ({
  id,
  name,
  code,
  positionname,
  wfmstatuscolor,
  icon,
  attcnt,
  firstnameorder: String(name).split(' ')[1],
}))

const rows = { valuefield: 'id', displayfield: 'name', data: people, lookupdata: people }
const noServer = { valuefield: 'id', displayfield: 'name', lookupmetadataid: '404' }

const text = (rendertype: string, more: FieldMeta = {}): FieldMeta => ({ datatype: 'string', rendertype, ...more })
const lookup = (lookuptype: string, rendertype = '', more: FieldMeta = {}): FieldMeta => ({
  lookuptype,
  rendertype,
  ...rows,
  ...more,
})
const date = (datatype: string, rendertype = ''): FieldMeta => ({ datatype, lookuptype: '', rendertype })
const button = (rendertype: string, more: FieldMeta = {}): FieldMeta => ({ ...date('button', rendertype), ...more })

const shown = (rendertype: string, more: FieldMeta = {}): FieldMeta => ({
  datatype: 'label',
  rendertype,
  iconname: 'fa-map-marker-alt',
  ...more,
})
const picture = (rendertype: string, more: FieldMeta = {}): FieldMeta => ({ datatype: 'file', rendertype, ...more })

const chart = (diagramtype: string) => ({ ...date('chart'), diagramtype, xaxis: 'month', yaxis: 'amount' })
const months = [42, 58, 51, 77, 69, 94].map((amount, index) => ({ month: `2026-0${index + 1}`, amount }))
const branches = ['Улаанбаатар', 'Дархан', 'Эрдэнэт', 'Мөрөн'].map((name, index) => ({ name, value: 50 - 11 * index }))
const days = Array.from({ length: 60 }, (_, index) => ({
  date: new Date(Date.UTC(2026, 3, 1 + index)).toISOString().slice(0, 10),
  count: (index * 7) % 5,
}))

type Variant = [path: string, label: InBothLanguages, field: FieldMeta, value?: unknown]

/** The second level of the two-level tabs. */
export const childLookup = lookup('combo', '', { paramrealpath: 'lookup_child', themepositionno: '2' })

/** Every control in every look, with a value as companies have them. */
export const sections: [path: string, title: InBothLanguages, variants: Variant[]][] = [
  [
    'text',
    ['Бичвэр', 'Text'],
    [
      ['company', ['Харилцагч', 'Customer'], { datatype: 'string' }, 'Алтан Говь Трейд ХХК'],
      ['city', ['Хот', 'City'], text('input'), 'Улаанбаатар'],
      ['note', ['Тайлбар', 'Note'], { datatype: 'description' }, 'Хүргэлтийг ажлын өдрүүдэд 10 цагаас хойш хийнэ.'],
      ['quantity', ['Тоо ширхэг', 'Quantity'], { datatype: 'number' }, '12500'],
      ['weight', ['Жин, кг', 'Weight, kg'], { datatype: 'decimal' }, '1234.5678'],
      ['price', ['Нийт үнэ', 'Total price'], { datatype: 'bigdecimal', texttype: 'currency' }, '2500000'],
      ['register', ['Регистрийн дугаар', 'Register number'], text('inputRightIcon'), 'УБ90010112'],
      ['account', ['Данс', 'Account'], text('inputLeftIcon'), '5003 112 233'],
      ['phone', ['Утас', 'Phone'], text('textRightInput'), '9911 2233'],
      ['product', ['Бараа хайх', 'Find a product'], text('inputSuggestionRows', { placeholdername: 'search' })],
      ['password', ['Нууц үг', 'Password'], text('loginInput'), 'secret'],
      ['invoice', ['Нэхэмжлэх', 'Invoice'], text('card'), 'INV-2024-0107'],
      ['position', ['Байршил', 'Position'], { datatype: 'coordinate_auto' }],
    ],
  ],
  [
    'search',
    ['Хайлт', 'Search'],
    [
      ['name', ['Нэр', 'Name'], text('searchInput'), 'говь'],
      ['code', ['Код', 'Code'], text('searchInputLeftIconSquare'), 'EMP'],
      ['all', ['Бүх талбар', 'All fields'], text('searchInputGradient')],
    ],
  ],
  [
    'choice',
    ['Тийм, үгүй', 'Yes or no'],
    [
      ['vat', ['НӨАТ төлөгч', 'Pays VAT'], { datatype: 'switch' }, '1'],
      [
        'notice',
        ['Мэдэгдэл авах', 'Gets notices'],
        { datatype: 'switch', rendertype: 'iconLabelSwitch', iconname: 'fa-bell' },
        '1',
      ],
      [
        'terms',
        ['Гэрээний нөхцөл', 'Terms of the contract'],
        { datatype: 'switch', rendertype: 'placeHolderTextSwitch', placeholdername: 'accept' },
        '1',
      ],
      ['active', ['Идэвхтэй', 'Active'], { datatype: 'switch', rendertype: 'simple' }, '1'],
      ['urgent', ['Яаралтай', 'Urgent'], { datatype: 'checkbox' }, 1],
      ['paid', ['Төлсөн', 'Paid'], { datatype: 'checkbox', rendertype: 'square', labelshow: '1' }, 1],
      ['shift', ['Ээлж', 'Shift'], { datatype: 'radio', ...rows }, '2'],
      ['copy', ['Хуулбар авах', 'Gets a copy'], { datatype: 'check', rendertype: 'groupCheckbox', ...rows }, '4'],
    ],
  ],
  [
    'date',
    ['Огноо, цаг', 'Dates and times'],
    [
      ['day', ['Захиалсан өдөр', 'Day of the order'], date('date'), '2024-03-07'],
      ['time', ['Ирсэн цаг', 'Time of arrival'], date('time'), '09:37'],
      ['due', ['Хүргэх хугацаа', 'Time of delivery'], date('datetime'), '2024-12-31 18:30:00'],
      ['week', ['Ажлын долоо хоног', 'Week of work'], date('date', 'weekCalendarList'), '2024-03-06'],
      ['birth', ['Төрсөн өдөр', 'Date of birth'], date('date', 'cardDatePicker'), '1985-12-31'],
    ],
  ],
  [
    'lookup',
    ['Сонголт', 'Lookups'],
    [
      ['manager', ['Менежер', 'Manager'], lookup('combo'), '2'],
      ['team', ['Баг', 'Team'], lookup('popup', '', { choosetype: 'multi' }), '1,3'],
      ['broken', ['Хариу ирээгүй', 'Not answered'], { lookuptype: 'combo', ...noServer }],
      ['tabs', ['Таб', 'Tabs'], lookup('label'), '1'],
      ['arrows', ['Сумтай таб', 'Tabs'], lookup('label', '', { lookupStyle: { pressType: 'dropDown' } }), '1'],
      ['ticked', ['Тэмдэгтэй таб', 'Tabs'], lookup('label', '', { lookupStyle: { presstype: 'check' } }), '1'],
      [
        'double',
        ['Хэлтэс, ажилтан', 'Department, employee'],
        lookup('label', 'doublecombo', { lookupchildposition: '2' }),
      ],
      ['seller', ['Худалдагч', 'Seller'], lookup('label', 'radio'), '3'],
      ['guests', ['Оролцогчид', 'Guests'], lookup('label', 'checkbox', { choosetype: 'multi' }), '1,4'],
      ['buttons', ['Товч', 'Buttons'], lookup('button'), '1'],
      [
        'range',
        ['Хугацаагаар', 'By dates'],
        lookup('button', '', { jsonConfig: { isFilterField: '1', showFilterTitle: '1' } }),
      ],
      ['status', ['Төлөв', 'Status'], lookup('button', '', { jsonConfig: { type: 'status' } })],
      ['icons', ['Дүрс', 'Icons'], lookup('icon'), '1'],
      ['people', ['Хариуцагчид', 'In charge'], lookup('popup', '', { choosetype: 'multicomma' }), '1,2'],
    ],
  ],
  [
    'button',
    ['Товч', 'Buttons'],
    [
      ['send', ['Илгээх', 'Send'], button('')],
      ['gradient', ['Батлах', 'Approve'], button('', { isGradient: '1', iconname: 'fa-paper-plane' })],
      ['more', ['Дэлгэрэнгүй', 'More'], button('textButton')],
      ['call', ['Залгах', 'Call'], button('iconButton', { iconname: 'fa-phone' })],
      ['count', ['Тоо', 'Count'], button('bigCounterButton'), 3],
      ['basket', ['Сагсанд', 'Into the basket'], button('counterButton'), 2],
      ['photo', ['Баримтын зураг', 'Photo of the receipt'], button('imagepicker')],
      ['stars', ['Үнэлгээ', 'Rating'], button('starRating'), '3.5'],
      ['heart', ['Таалагдсан', 'Liked'], button('heartButton'), '1'],
      ['confirm', ['Баталгаажуулах', 'Confirm'], button('slide')],
    ],
  ],
  [
    'reading',
    ['Унших', 'For reading'],
    [
      ['text', ['Хаяг', 'Address'], { datatype: 'text', rendertype: 'labelValue' }, 'Сүхбаатар дүүрэг, 8-р хороо'],
      ['html', ['Мэдээ', 'News'], date('text_editor'), '<p>Шинэ үнэ <b>4-р сарын 1-нээс</b> мөрдөнө.</p>'],
      ['title', ['Гарчиг', 'Title'], shown('title'), 'Алтан Говь Трейд ХХК'],
      ['plain', ['Хот', 'City'], shown('text'), 'Улаанбаатар'],
      ['small', ['Тайлбар', 'Description'], shown('description'), 'Хүргэлтийг ажлын өдрүүдэд хийнэ'],
      ['over', ['Данс', 'Account'], shown('string'), '5003 112 233'],
      ['icon', ['Утас', 'Phone'], shown('iconLabel', { pressable: '1', onPress: 'open-call' }), '9911 2233'],
      ['line', ['Салбар', 'Branch'], shown('textIcon', { rightIcon: 1 }), 'Дархан салбар'],
      ['contact', ['Хаяг', 'Address'], shown('textIconLabel'), 'Сүхбаатар дүүрэг, 8-р хороо'],
      ['paper', ['Нийт үнэ', 'Total price'], shown('cardText', { texttype: 'currency' }), '2500000'],
      ['band', ['Үе шат', 'Stage'], shown('gradientBackgroundText'), 'Хүргэлтэд гарсан'],
      ['tile', ['Үе шат', 'Stage'], shown('gradientIconLabelText'), 'Хүргэлтэд гарсан'],
      ['leads', ['Гэрээ', 'Contract'], shown('textMoreButton'), 'Гэрээ 2024/07'],
      ['day', ['Өдөр', 'Day'], shown('datesplit'), '2024-03-07'],
      ['month', ['Сар', 'Month'], shown('yearMonthText'), '2024-03-07'],
      ['link', ['Журам унших', 'Read the rules'], { datatype: 'url' }, 'https://erp.mn'],
    ],
  ],
  [
    'picture',
    ['Зураг, файл', 'Pictures and files'],
    [
      [
        'image',
        ['Барааны зураг', 'Picture of the product'],
        picture('image'),
        pictures['tolvarinv2_local_default_news.png'],
      ],
      ['edit', ['Гэрчилгээ', 'Certificate'], picture('editImage'), pictures['tolvarinv2_local_default_image.png']],
      [
        'face',
        ['Ажилтан', 'Employee'],
        picture('avatar', { errorimage: 'avatar' }),
        pictures['tolvarinv2_local_user.png'],
      ],
      ['file', ['Гэрээний файл', 'File of the contract'], picture(''), 'storage/2024/contract.pdf'],
      ['missing', ['Олдохгүй зураг', 'Picture that is gone'], picture('image'), 'https://erp.invalid/gone.png'],
    ],
  ],
  [
    'chart',
    ['График', 'Charts'],
    [
      ['line', ['Борлуулалт', 'Sales'], chart('line'), months],
      ['curve', ['Борлуулалт', 'Sales'], chart('bezierLineChart'), months],
      ['bars', ['Борлуулалт', 'Sales'], chart('barChart'), months],
      ['pie', ['Салбараар', 'By branch'], chart('pieChart'), branches],
      ['ring', ['Салбараар', 'By branch'], chart('pie'), branches],
      ['days', ['Ирц', 'Attendance'], chart('contributionGraph'), days],
      ['inside', ['Гүйцэтгэл', 'Performance'], chart('circleChartInsideValue'), '72'],
      ['below', ['Гүйцэтгэл', 'Performance'], chart('circleChartBottomValue'), '72'],
      ['progress', ['Явц', 'Progress'], chart('progressLine'), '40'],
      ['steps', ['Хийсэн ажил', 'Tasks done'], chart('progressLine2'), '3/4'],
      ['goal', ['Төлөвлөгөө', 'Plan'], chart('progressLine3'), '60'],
    ],
  ],
]
