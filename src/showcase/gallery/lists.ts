/*
 * Builds sample lists as a record keyed by sample name, each entry passing listSample a layout of
 * 'list', 'grid' or 'carousel', an object with title, widget and fields, and the rows to show. The
 * fields string is a run of entries parted by semicolons, each opening with a place number and
 * then a key of the rows, so a key renamed in the rows must be renamed there too. The constants
 * above listSamples are built once when the module loads, and several entries receive the very
 * same arrays. The entries themselves are built anew on each call of listSamples.
 */
import type { Dict } from '@/core/types'
import { copiesOf, listSample, record, sampleRows } from './entry'

/**
 * Names are picked by position, so order and length both matter. PathRowsData wraps round with a
 * modulo on the length: its sixth row, index 5, gets people[0] again. Workers spreads the array
 * twice, giving ten rows with pictures people/1 to people/10. dvTheme70 indexes it without
 * wrapping for four titles, so with fewer than four names its last rows would have an undefined
 * name. dvTheme47, dvTheme64 and dvTheme74 take fixed positions from 0 to 2. A name added at the
 * end also adds a row to dvTheme48 and two to Workers.
 */
const people = ['Г. Болормаа', 'Б. Эрдэнэ', 'С. Оюунчимэг', 'Д. Ганбаатар', 'Б. Туяа']
/**
 * Three entries are needed: PathRowsData gives one to each of its three groups, dvTheme28 one to
 * each of its three rows, and dvTheme64 names positions 0, 1 and 2 outright. dvTheme85 and
 * dvTheme86 wrap with a literal 3 rather than the array's length, so their fourth meeting, index
 * 3, returns to the first colour, and a fourth colour added here would not reach them. dvTheme25
 * wraps with 2 and so alternates between the first two. Removing an entry leaves undefined colours
 * in the rows that pointed to it.
 */
const colours = ['#1B7F4D', '#B25E09', '#2B57A6']
/** "path1 path2 …": columns and keys that only number themselves. */
const paths = (from: number, to: number, join: (path: string, place: number) => string) =>
  Array.from({ length: to - from + 1 }, (_, index) => join(`path${from + index}`, from + index)).join('; ')

/** Rows that several lists show, in three groups of two. */
const PathRowsData: Dict[] = ['Улаанбаатар', 'Дархан', 'Эрдэнэт'].flatMap((grouptext, group) =>
  [0, 1].map((place) => {
    // Numbers the rows straight through all the groups: group 0 gives 0 and 1, group 1 gives 2 and
    // 3, group 2 gives 4 and 5. The factor 2 is the length of the inner [0, 1] array and must
    // change with it. With three places and the factor left at 2, the third row of group 0 and the
    // first row of group 1 would both be number 2, and would share a picture, a person and a
    // path10 value as well.
    const index = 2 * group + place
    // One row serves dvTheme3, dvTheme5 and dvTheme10, which read different keys of it. dvTheme5
    // takes its picture from file1 and the other two from path1, hence the same path under both.
    // dvTheme3 and dvTheme10 name grouptext as their groupfield, so the two rows of a group must
    // hold the same text there. The columns come from paths, whose range includes both ends:
    // paths(2, 5, …) makes four entries, path2 to path5. The last row, index 5, has picture
    // people/6, colour colours[2] and path10 'MT-16'.
    return {
      grouptext,
      checkid: grouptext,
      rowsIndex: index,
      wfmstatuscolor: colours[group],
      file1: `people/${index + 1}`,
      path1: `people/${index + 1}`,
      path2: people[index % people.length],
      path3: '12-р сарын 24',
      path4: 'Борлуулалт',
      path5: '09:30',
      path6: '1 цаг',
      path7: '9911 2233',
      path9: 'Товлосон',
      path10: `MT-${index + 11}`,
    }
  }),
)
/**
 * The first string lists eight keys and each array holds eight values in the same order, so a key
 * added or moved means the same change in all three arrays. ProductList, SingleBigImage,
 * SingleBigImageCarousel and SingleHorizontalImageCarousel share these rows. ProductList reads its
 * picture from productlistimage, the other three from productlistimagez, so both carry the same
 * path. Amounts are ready-made text with separator and currency sign, as in '68,500₮', and can't
 * be used for arithmetic as they stand.
 */
const ProductListData = sampleRows(
  'productlisttext productlistimage productlistimagez productlisttext2 productlisttext3 productlistbutton productlisttext4 productlisttext5',
  ['Ус «Хан», 0.5 л', 'goods/bottle-3', 'goods/bottle-3', '24', 'Ундаа', '1', '1,200₮', '1,080₮'],
  ['Гурил, дээд зэрэг, 25 кг', 'goods/bag-5', 'goods/bag-5', '8', 'Хүнс', '1', '68,500₮', '65,000₮'],
  ['Кока, 0.33 л', 'goods/can-7', 'goods/can-7', '48', 'Ундаа', '1', '2,400₮', ''],
)
/**
 * Shared by HomeCard2, which shows the rows as a carousel, and List2, which shows them as a list,
 * so a change here alters both. Each array has five values for the five keys. The two entries
 * describe the keys differently: HomeCard2 writes place 3 as '3r' and gives homecard2button a kind
 * and a label, while List2 gives the bare place and key for both. Neither fields string names
 * homecard2text3, though each row carries it.
 */
const HomeCard2Data = sampleRows(
  'homecard2image homecard2text homecard2text2 homecard2text3 homecard2button',
  ['', '', '', 'Нэхэмжлэх', ''],
  ['news/1', 'Төлсөн', '', 'Нэхэмжлэх', '1'],
  ['news/2', 'Нээлттэй', '480,000₮', 'Нэхэмжлэх', '1'],
  ['news/4', 'Хэтэрсэн', '96,000₮', 'Нэхэмжлэх', '1'],
)
/**
 * Each inner array is a name, a date text and a day, in that order. The inferred type is
 * string[][], so the compiler won't notice swapped or absent parts; dvTheme85 unpacks all three by
 * position, dvTheme86 only the name. dvTheme25 makes eight rows with index % 4 and reads element
 * 0, so each name shows twice: rows 0 and 4 share the first. That 4 is the length of this array.
 * With one meeting fewer, meetings[3] would be undefined and reading [0] from it would throw,
 * failing the whole listSamples call.
 */
const meetings = [
  ['Хэрэглэгчийн уулзалт', '12-р сарын 24, 09:30', 'Маргааш'],
  ['Долоо хоногийн хурал', '12-р сарын 25, 11:00', 'Пүрэв'],
  ['Гэрээний хэлэлцээр', '12-р сарын 26, 15:45', 'Баасан'],
  ['Сургалт', '12-р сарын 28, 10:00', 'Ням'],
]
/**
 * Picture paths for the meetings, matched by position: five for the first, one for the second,
 * four for the third. Each entry is a single string with commas between the paths, not an array,
 * and goes as it is into the users column, which is declared as multiavatar. Reordering the
 * meetings without reordering this array gives them other people's pictures.
 */
const faces = ['people/1,people/2,people/3,people/4,people/5', 'people/6', 'people/7,people/8,people/1,people/2']
/**
 * The fourth meeting, index 3, has no entry in faces, so the lookup yields undefined and the two
 * fallback paths are used. Meetings added later get the same fallback without a change here. The
 * ?? operator replaces only undefined or null, so an entry that exists is kept whatever its text.
 * dvTheme85 and dvTheme86 both go through this function, which keeps the pictures of a given
 * meeting the same in the two lists.
 */
const attended = (index: number) => faces[index] ?? 'people/3,people/5'
/**
 * Nine keys shared by MarketingEvents and Dv33, whose values must follow this order exactly. It is
 * easy to slip at two places: description comes before category, and the reduced saledprice comes
 * before the full price. In the first row of Dv33, '-10%' is the discount, '1,080₮' the saledprice
 * and '1,200₮' the price, and 1,200 less a tenth is 1,080. Nothing computes these from one
 * another, so a changed price needs its discount and reduced price edited by hand. Each sample's
 * fields string picks a subset: MarketingEvents leaves out category, Dv33 leaves out description,
 * price and rightBotIcon.
 */
const productCards = 'leftIcon discount image title description category saledprice price rightBotIcon'
/**
 * The one column of SingleBigImage, SingleBigImageCarousel and SingleHorizontalImageCarousel, so
 * an edit here reaches all three. The key must stay one that ProductListData has, and it is the
 * one ending in z, not the productlistimage that ProductList uses.
 */
const bigPicture = '1 productlistimagez image'

/**
 * The only item of ProcessDtlBtnsDtl in dvTheme7. All its values are strings, even the flags, and
 * in JavaScript the string '0' is truthy, so ismain and isconfirm have to be compared with '1' or
 * '0' and not tested directly. Since the object is made once, each call of listSamples puts the
 * same one into the config, and a change made to it would last into later calls. The row of
 * dvTheme7 has five keys for eleven places: places 2 to 5 take text to text3, and places 6 to 12
 * all repeat text4.
 */
const row7 = {
  id: '1',
  processname: 'Дундын цэг харах',
  iconname: 'fa-eye',
  metatypeid: '200101010000011',
  actiontype: 'update',
  ordernum: '2',
  buttonstyle: 'purple-medium',
  ismain: '0',
  isconfirm: '0',
}

/** Samples of lists, by the name of what they show. */
export const listSamples = () => ({
  dvTheme1: listSample(
    'list',
    {
      title: 'DVtheme1',
      widget: 'DVtheme1',
      fields: '1 path1 text Column1; 1 path2 text Column2; 1 path3 text Column3',
      config: { Style: { mobiletheme: 'DV_theme1' } },
    },
    copiesOf(6, record('path1 path2 path3', 'path1', 'path2', 'path3')),
  ),
  ChildCard: listSample(
    'list',
    {
      title: 'Card button',
      widget: 'CardButtonW1',
      fields:
        '1 imagebackground image; 2 title; 3 payment button Төлбөр төлөх; 4 cardnumber text Картын дугаар; ' +
        '5 Цэнэглэх button Цэнэглэх; 6 balance text Картын үлдэгдэл; 7 childcardbutton3 button Хуулга',
    },
    sampleRows('imagebackground payment childcardbutton3 title cardnumber balance', [
      '',
      '',
      '',
      'Бензиний карт',
      '4410900118',
      '250,000₮',
    ]),
  ),
  dvTheme3: listSample(
    'list',
    {
      title: 'DVtheme3',
      widget: 'DVtheme3',
      fields: `1 path1 image path1; ${paths(2, 5, (path, place) => `${place} ${path} text ${path}`)}`,
      config: { Style: { groupfield: 'grouptext' } },
    },
    PathRowsData,
  ),
  ProductList: listSample(
    'list',
    {
      title: 'ProductList',
      widget: 'ProductListW',
      fields:
        '1 productlistimage image; 2 productlisttext; 3 productlisttext2; 4 productlisttext3 text нийт; ' +
        '5 productlisttext4 text нийт; 6 productlisttext5 text нийт; 7 productlistbutton button',
    },
    ProductListData,
  ),
  dvTheme5: listSample(
    'list',
    {
      title: 'DVtheme5',
      widget: 'DvTheme5',
      fields: `1 file1 image path1; ${paths(2, 9, (path, place) => `${place} ${path} text ${path}`)}`,
    },
    PathRowsData,
  ),
  CollapseList: listSample(
    'list',
    {
      title: 'CollapseList',
      widget: 'CollapseListW',
      fields:
        '1 collapselisttitle; 2 collapselistdescription1 text Дууны систем; 3 collapselistdescription2 text Ерөнхий өнгө; ' +
        '4 collapselistdescription3 text Дэлгэцийн нягтаршил; 5 collapselistdescription4 text Дэлгэцийн хэмжээ; ' +
        '6 collapselistdescription5 text Дэлгэцийн төрөл',
    },
    sampleRows(
      'collapselisttitle collapselistdescription1 collapselistdescription2 collapselistdescription3 collapselistdescription4 collapselistdescription5',
      ['Хурлын өрөөний дэлгэц', 'Стерео, 20 Вт', 'Хар', '3840 × 2160', '65 инч', 'LED'],
      ['Угтах хэсгийн дэлгэц', 'Стерео, 10 Вт', 'Саарал', '1920 × 1080', '43 инч', 'LED'],
    ),
  ),
  dvTheme7: listSample(
    'list',
    {
      title: 'DVtheme7',
      widget: 'DvTheme7',
      fields: `2 text; 3 text1; 4 text2; 5 text3; ${[6, 7, 8, 9, 10, 11, 12].map((place) => `${place} text4`).join('; ')}`,
      config: { GroupLink: { isusewfmconfig: '1' }, ProcessDtlBtnsDtl: [row7] },
    },
    [record('text text1 text2 text3 text4', 'text', 'text1', 'text2', 'text3', 'text4')],
  ),
  CardMenu: listSample(
    'grid',
    { title: 'Card Menu', widget: 'CardLinkW', fields: '1 cardlinktext; 2 cardlinkimage image' },
    ['', 'Борлуулалт', 'Агуулах', 'Хүний нөөц'].map((cardlinktext) => ({ cardlinkimage: 'goods/box-2', cardlinktext })),
  ),
  dvTheme10: listSample(
    'grid',
    {
      title: 'DVtheme10',
      widget: 'DvTheme10',
      fields: '1 path1 image path1; 2 path2 text path2',
      config: { Style: { groupfield: 'grouptext' } },
    },
    PathRowsData,
  ),
  HomeCard2: listSample(
    'carousel',
    {
      title: 'Card Slide',
      widget: 'CardButtonStatus',
      fields: '1 homecard2image image; 2 homecard2text; 3r homecard2text2; 4 homecard2button button Дэлгэрэнгүй',
    },
    HomeCard2Data,
  ),
  dvTheme13: listSample(
    'list',
    {
      title: 'DEVE theme13',
      widget: 'DvTheme13',
      fields: '1 path1; 2 path2; 3r path3; 4 path4 text Дэлгэрэнгүй; 5 _ iconLabel',
    },
    sampleRows('path1 path2 path3 path4', ['Төсөл', 'Дархан салбарын нээлт', 'Алтан Говь Трейд ХХК', 'Явагдаж буй']),
  ),
  dvTheme14: listSample(
    'grid',
    {
      title: 'DVtheme14',
      widget: 'DvTheme14',
      fields: `1 path1 image path1; ${paths(2, 4, (path, place) => `${place} ${path} text ${path}`)}`,
      config: { Style: { mobiletheme: 'DV_theme14' } },
    },
    copiesOf(4, record('path1 path2 path3 path4', 'news/1', 'PATH2', 'PATH3', 'PATH4')),
  ),
  dvTheme16: listSample(
    'grid',
    {
      title: 'DVtheme16',
      widget: 'DvTheme16',
      fields: '1 path1 image path1; 2 path2 text path2; 3 path3 text path3',
      config: { Style: { mobiletheme: 'DV_theme16' } },
    },
    sampleRows(
      'path1 path2 path3',
      ['goods/box-2', 'Бууз, 6 ширхэг', '12,000₮'],
      ['goods/box-2', 'Хуушуур, 3 ширхэг', '9,000₮'],
      ['goods/box-2', 'Цуйван', '14,500₮'],
      ['goods/box-2', 'Ногоотой шөл', '11,000₮'],
    ),
  ),
  List2: listSample(
    'list',
    {
      title: 'ListW2',
      widget: 'ListW2',
      fields: '1 homecard2image image; 2 homecard2text; 3 homecard2text2; 4 homecard2button',
    },
    HomeCard2Data,
  ),
  SingleBigImage: listSample(
    'grid',
    { title: 'SingleBigImage', widget: 'SingleBigImage', fields: bigPicture },
    ProductListData,
  ),
  KorPayCharge: listSample(
    'list',
    {
      title: 'Buttons List',
      widget: 'TwoButtonListW',
      fields: '1 listavatar image; 2 listtitle; 3 copyaccount button Данс хуулах; 4 copyname button Дансны нэр хуулах',
    },
    ['Хаан банк', 'Голомт банк', 'Хас банк', 'Төрийн банк'].map((listtitle, index) => ({
      listavatar: `news/${index + 1}`,
      listtitle,
      listicon: 'chevron-thin-right',
      copyaccount: 'Данс хуулах',
      copyname: 'Дансны нэр хуулах',
    })),
  ),
  Workers: listSample(
    'list',
    { title: 'UserList', widget: 'UserItemListW', fields: '1 profilephoto image; 2 name; 3 position' },
    [...people, ...people].map((name, index) => ({
      profilephoto: `people/${index + 1}`,
      name,
      position: ['Борлуулалтын менежер', 'Нягтлан', 'Агуулахын эрхлэгч'][index % 3],
    })),
  ),
  MyWorks: listSample(
    'list',
    {
      title: 'WorkItem',
      widget: 'WorkItemListW',
      fields: '1 title; 2 process chart; 3 comment; 4 duration; 5 attachment; 6 profilephoto image',
      config: { Style: { mobiletheme: 'DV_theme100' } },
    },
    ['Тооллогын акт батлуулах', 'Бараа тараах', 'Гэрээ сунгах', 'Үнийн санал өгөх', 'Тайлан гаргах'].map(
      (title, index) => ({
        title,
        process: String(10 + 15 * index),
        lineColor: 'orange',
        comment: index,
        attachment: 1,
        duration: `${index + 2} цаг`,
        profilephoto: `people/${index + 1}`,
      }),
    ),
  ),
  SingleBigImageCarousel: listSample(
    'carousel',
    { title: 'SingleBigImage /Carousel/', widget: 'SingleBigImage', fields: bigPicture },
    ProductListData,
  ),
  SingleHorizontalImageCarousel: listSample(
    'carousel',
    { title: 'SingleHorizontalImage /Carousel/', widget: 'SingleHorizontalImageW', fields: bigPicture },
    ProductListData,
  ),
  SingleTextCardMini: listSample(
    'grid',
    { title: 'SingleTextCardMini', widget: 'SingleTextCardMini', fields: '1 productlisttext' },
    Array.from({ length: 12 }, (_, index) => ({ productlisttext: index % 2 ? 'Гурил, 25 кг' : 'Ус «Хан», 0.5 л' })),
  ),
  dvTheme25: listSample(
    'list',
    {
      title: 'DVtheme25',
      widget: 'DvTheme25',
      fields: '1 status; 2 path2 text path2; 3 date text date; 4 path3 text path3; 5 path4 text path4',
    },
    Array.from({ length: 8 }, (_, index) => ({
      status: 'Хурал',
      path2: index === 1 ? undefined : '12-р сар',
      date: index ? String(22 + index) : undefined,
      path3: meetings[index % 4][0],
      path4: '09:30 – 10:15',
      wfmstatuscolor: colours[index % 2],
    })),
  ),
  dvTheme26: listSample(
    'carousel',
    {
      title: 'DVtheme26',
      widget: 'DvTheme26',
      fields: `1 path1 image path1; ${paths(2, 5, (path, place) => `${place} ${path} text ${path}`)}`,
      config: { Style: { mobiletheme: 'DV_theme26' } },
    },
    sampleRows(
      'path1 path2 path3 path4 path5',
      ['news/1', '', '', '', ''],
      ['news/2', '2026.12.24', '09:30', '11:00', 'Шинэ дэлгүүрт бараа тараах'],
      ['news/3', '2026.12.25', '13:00', '14:00', 'Тооллогын акт батлуулах'],
      ['news/4', '2026.12.26', '15:45', '17:00', 'Гэрээний хэлэлцээр'],
    ),
  ),
  dvTheme27: listSample(
    'carousel',
    {
      title: 'DVtheme27',
      widget: 'DvTheme27',
      fields: '1 path1 image path1; 2 path2 text path2; 3 path3 text path3',
      config: { Style: { mobiletheme: 'DV_theme26' } },
    },
    copiesOf(4, record('path1 path2 path3', 'news/4', 'New branch', 'Our branch in Darkhan is open')),
  ),
  dvTheme28: listSample(
    'grid',
    { title: 'DVtheme28', widget: 'DvTheme28', fields: '1 path1; 2 path2' },
    ['Батлах', 'Танилцах', 'Хугацаа хэтэрсэн'].map((path2, index) => ({
      path1: `${4 + 3 * index}`,
      path2,
      rowcolor: colours[index],
    })),
  ),
  MarketingEvents: listSample(
    'grid',
    {
      title: 'Маркетингийн арга хэмжээ',
      widget: 'DVtheme30',
      fields:
        '1 leftIcon button; 2 discount; 3 image image; 4 title; 5 description; 6 saledprice; 7 price; 8 rightBotIcon button',
    },
    copiesOf(
      2,
      record(productCards, '', '-10%', 'goods/bottle-3', 'Ундаа', 'Ус «Хан», 0.5 л', '', '1,080₮', '1,200₮', 'Авах'),
    ),
  ),
  dvTheme32: listSample(
    'list',
    { title: 'DVtheme32', widget: 'DVtheme32', fields: '1 path1 image; 2 path2' },
    ['Хан', 'Алтан тариа', 'Говь', 'Сүү', 'Тэнгэр', 'Номин'].map((path2, index) => ({
      path1: `news/${index + 1}`,
      path2,
    })),
  ),
  Dv33: listSample(
    'grid',
    {
      title: 'Шилдэг борлуулалттай',
      widget: 'DVtheme33',
      fields: '1 leftIcon button; 2 discount; 3 image image; 4 title; 5 category; 6 saledprice',
    },
    sampleRows(
      productCards,
      ['1', '-10%', 'goods/bottle-3', 'Ус «Хан»', '', 'Ундаа', '1,080₮', '1,200₮', 'Авах'],
      ['2', '-5%', 'goods/bag-5', 'Гурил, 25 кг', '', 'Хүнс', '65,000₮', '68,500₮', 'Авах'],
      ['3', '-15%', 'goods/can-7', 'Кока, 0.33 л', '', 'Хийжүүлсэн ундаа', '2,040₮', '2,400₮', 'Авах'],
      ['4', '-20%', 'goods/box-2', 'Цаас, А4', '', 'Оффис', '14,400₮', '18,000₮', 'Авах'],
    ),
  ),
  dvTheme34: listSample(
    'list',
    {
      title: 'DVtheme34',
      widget: 'DVtheme34',
      fields:
        '1 path1 text Гариг; 2 path2 text Ирсэн цаг; 3 path3 text Явсан цаг; 4 path4 text Төлөвлөсөн цаг; ' +
        '5 path5 text Огноо; 6 path6 text Тайлбар; 7 path7 text Засварласан; 8 path8 text Төлөв',
      config: {
        Style: { mobiletheme: 'DV_theme1' },
        Criteria: [
          {
            id: 'PathSlider',
            paramrealpath: 'PathSlider',
            parampath: 'path7',
            labelname: 'Төлөвлөсөн HEHE',
            lookuptype: 'slider',
            datatype: 'text',
            isshow: '1',
            ismandatorycriteria: 1,
          },
        ],
      },
    },
    ['Даваа', 'Мягмар', 'Лхагва', 'Пүрэв'].map((path1, index) => ({
      path1,
      path2: `08:5${index}`,
      path3: '18:05',
      path4: '09:00 – 18:00',
      path5: `12.${21 + index}`,
      path6: 'Хэвийн',
      path7: 'Үгүй',
      path8: 'Баталсан',
    })),
  ),
  dvTheme35: listSample(
    'carousel',
    { title: 'Dvtheme35', widget: 'Dvtheme35', fields: '1 path1 image; 2 path2 button Дэлгэрэнгүй' },
    [1, 2, 3, 4].map((index) => ({ path1: `news/${index}` })),
  ),
  dvTheme36: listSample(
    'list',
    { title: 'DVtheme36', widget: 'Dvtheme36', fields: '1 path1 image; 2 path2' },
    ['Ундаа', 'Хүнс', 'Гэр ахуй', 'Оффис', 'Хан', 'Говь'].map((path2, index) => ({
      path1: `news/${index + 1}`,
      path2,
    })),
  ),
  dvTheme37: listSample(
    'list',
    {
      title: 'DVtheme37',
      widget: 'DVtheme37',
      fields: '1 path1; 2 path2; 3 path3 currency; 4 path4; 5 path5; 6 path6; 7 path7 button; 8 path8',
      more: { path4: { iconname: 'comment' }, path5: { iconname: 'clock' } },
      config: { Style: { showcheckbox: 'true' } },
    },
    copiesOf(
      4,
      record(
        'path1 path2 path3 path4 path5 path6 path7 path8',
        'Ус «Хан», 0.5 л',
        '10002431',
        '1,200₮',
        '3',
        '2',
        '28,800₮',
        '0',
        'ширхэг',
      ),
    ),
  ),
  dvTheme38: listSample(
    'grid',
    { title: 'DVtheme38', widget: 'DVtheme38', fields: '1 path1 image; 2 path2' },
    copiesOf(9, record('path1 path2', 'goods/bottle-3', 'Ундаа')),
  ),
  dvTheme47: listSample(
    'carousel',
    { title: 'DVtheme47', widget: 'DVtheme47', fields: '1 bcgimage image; 3 fullname; 2 title; 4 title' },
    sampleRows('bcgimage fullname title', ['news/1', people[0], 'Удирдлага'], ['news/2', people[1], 'Санхүү']),
  ),
  dvTheme48: listSample(
    'grid',
    { title: 'DVtheme48', widget: 'DVtheme48', fields: '1 bcgimage image; 2 fullname; 3 title' },
    people.map((fullname, index) => ({ bcgimage: `people/${index + 1}`, fullname, title: 'Доктор, дэд профессор' })),
  ),
  dvTheme49: listSample(
    'grid',
    { title: 'DVtheme49', widget: 'DVtheme49', fields: '1 backimage image; 2 icon image; 3 title; 4 description' },
    copiesOf(4, record('backimage icon title description', '', 'goods/box-2', 'Хэлэлцүүлэг', '12 сэдэв')),
  ),
  dvTheme50: listSample(
    'list',
    { title: 'DVtheme50', widget: 'DVtheme50', fields: '1 date; 2 title; 3 positionname; 4 location' },
    sampleRows('date title positionname location', [
      '2026-12-23',
      'Жилийн эцсийн тооллого',
      'Агуулахын эрхлэгч',
      '2-р агуулах',
    ]),
  ),
  dvTheme62: listSample(
    'list',
    {
      title: 'Мэдлэгийн хавсралт',
      widget: 'DvTheme62',
      fields: '1 filepicture image; 2 filename; 3 storagecapability',
    },
    sampleRows(
      'filepicture filename storagecapability',
      ['news/1', 'Хүргэлтийн журам.pdf', '418 KB'],
      ['news/2', 'Үнийн бодлого.pdf', '96 KB'],
    ),
  ),
  dvTheme63: listSample(
    'list',
    { title: 'Мэдлэгийн дэлгэрэнгүй холбоос', widget: 'DVtheme63', fields: '1 buttontext' },
    copiesOf(7, { buttontext: 'Хүргэлтийн цагийг яаж өөрчлөх вэ?' }),
  ),
  dvTheme64: listSample(
    'list',
    {
      title: 'Ирсэн хүсэлтүүд',
      widget: 'DVtheme64',
      fields: '1 profilepicture image; 2 title; 4 fullname; 5 employeeposition; 3 righttopcornerwfm',
    },
    sampleRows(
      'profilepicture title fullname employeeposition righttopcornerwfm wfmstatuscolor',
      ['people/3', 'Ээлжийн амралт', people[0], 'Борлуулалт - Менежер', 'Баталсан', colours[0]],
      ['', 'Чөлөө', people[1], 'Санхүү - Нягтлан', 'Хүлээгдэж буй', colours[1]],
      ['people/8', 'Томилолт', people[2], 'Агуулах - Эрхлэгч', 'Шинэ', colours[2]],
    ),
  ),
  dvTheme66: listSample(
    'list',
    { title: 'Ирсэн хүсэлтүүд', widget: 'DVtheme66', fields: '1 pos1; 2 pos3; 3 pos4; 4 pos2' },
    sampleRows(
      'pos1 pos2 pos3 pos4',
      ['2018', 'Онц дүнтэй', 'Магистр', 'Монгол Улсын Их Сургууль'],
      ['2014', '', 'Бакалавр', 'Санхүү, эдийн засгийн дээд сургууль'],
      ['2010', '', 'Бүрэн дунд', '1-р дунд сургууль'],
    ),
  ),
  dvTheme72: listSample(
    'list',
    {
      title: 'News Feed Post',
      widget: 'DVtheme72',
      fields:
        '1 profilepicture image; 2 title; 3 rightmenuicon; 4 username; 5 moment; 6 description; 7 likebutton; ' +
        '8 stackedemoji image; 9 reviewcount; 10 commentcount',
    },
    sampleRows(
      'profilepicture title rightmenuicon username moment description likebutton stackedemoji reviewcount commentcount',
      [
        'people/3',
        'Хурлыг 09:00 цагаас эхэлбэл ямар вэ?',
        '',
        'Болормаа •',
        '2 цагийн өмнө',
        'Өглөө эрт хийвэл үдээс өмнө харилцагчид руугаа гарч амжина.',
        '12',
        'people/5',
        '118',
        '7',
      ],
    ),
  ),
  dvTheme73: listSample(
    'grid',
    {
      title: 'Групп',
      widget: 'DVtheme73',
      fields: '1 headercoverimage image; 2 profilepicture image; 3 title; 4 description; 5 button button',
    },
    copiesOf(
      4,
      record(
        'headercoverimage profilepicture title description button',
        'news/2',
        'people/3',
        'Борлуулалт',
        'Нээлттэй • 24 гишүүн',
        '',
      ),
    ),
  ),
  dvTheme70: listSample(
    'list',
    {
      title: 'Файл',
      widget: 'DVtheme70',
      fields: '1 fileimage image; 2 title; 3 littleavatar image; 4 name; 5 date; 6 downloadbutton button',
    },
    ['Хүргэлтийн журам, 2026 он…', 'Үнийн бодлого', 'Дотоод аудитын тайлан, 3-р…', 'Сургалтын хуваарь'].map(
      (title, index) => ({
        fileimage: `news/${index + 1}`,
        title,
        littleavatar: `people/${index + 1}`,
        name: people[index],
        date: '2026.12.23',
        downloadbutton: '',
      }),
    ),
  ),
  dvTheme74: listSample(
    'list',
    {
      title: 'Сургалт',
      widget: 'DVtheme74',
      fields: '1 bigimage image; 2 smallavatar image; 3 name; 4 date; 5 starrating button; 6 description',
    },
    sampleRows('bigimage smallavatar name date starrating description', [
      'news/4',
      'people/3',
      people[0],
      '2026.12.23',
      '',
      'Харилцагчтай ярилцах арван дүрэм…',
    ]),
  ),
  dvTheme75: listSample(
    'list',
    {
      title: 'Арга хэмжээ',
      widget: 'Dvtheme75',
      fields: '1 leftcornerdate; 2 topimage image; 3 title; 4 intrestedcount',
    },
    sampleRows('topimage leftcornerdate title intrestedcount', [
      'news/2',
      '2026.12.31',
      'Г. Болормаа: Шинэ жилийн үдэшлэг…',
      '48 сонирхсон • 31 ирнэ',
    ]),
  ),
  dvTheme85: listSample(
    'list',
    { title: 'Уулзалтын хуваарь', widget: 'DVtheme85', fields: '1 name; 2 date; 3 day; 4 users multiavatar' },
    meetings.map(([name, date, day], index) => ({
      name,
      date,
      day,
      rowcolor: colours[index % 3],
      users: attended(index),
    })),
  ),
  dvTheme86: listSample(
    'list',
    {
      title: 'Уулзалтын хуваарь',
      widget: 'DVtheme86',
      fields: '1 location; 2 topic; 3 name; 4 date; 5 users multiavatar; 6 empty multiavatar',
    },
    meetings.map(([name], index) => ({
      name,
      topic: 'Борлуулалт',
      date: '09:30 – 10:15',
      location: '2-р танхим',
      wfmstatuscolor: colours[index % 3],
      users: attended(index),
      empty: 'Нээлттэй',
    })),
  ),
})
