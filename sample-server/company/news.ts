/*
 * Supplies the news list, the page of a single story and the form for writing one. All three use
 * one table, which starts with the stories written below. Pressing a row opens the view form,
 * whose look comes from the page text rather than from a theme. A new story is asked for its
 * title, date and body; picture and writer have no field in that form.
 */
import type { Area, Row } from '../definitions.ts'
import { day } from './made.ts'

/**
 * Pairs of title and HTML body, newest first. The place in the array also decides the picture and
 * the date, so inserting a story at the top moves each later one to another picture and six days
 * further back.
 */
const stories: [string, string][] = [
  [
    'Дархан салбар шинэ байрандаа орлоо',
    '<p>Дархан салбарын хамт олон 7-р багт байрлах шинэ байрандаа үйл ажиллагаагаа эхлүүллээ. Агуулахын талбай <b>хоёр дахин</b> томорч, хүргэлт өдөртөө гарах боломжтой боллоо.</p><p>Нээлтийн долоо хоногт бүх харилцагч хүргэлтийн хөлсгүй үйлчлүүлнэ.</p>',
  ],
  [
    'Цагаан сарын амралтын хуваарь',
    '<p>Баярын өдрүүдэд дараах хуваариар ажиллана:</p><ul><li>Битүүн: 14:00 цаг хүртэл</li><li>Шинийн 1–3: амарна</li><li>Шинийн 4: хүргэлтийн алба ажиллана</li></ul>',
  ],
  [
    'Оны шилдэг ажилтнууд тодорлоо',
    '<p>Борлуулалтын албаны <b>М.Тэмүүлэн</b>, засварын инженер <b>Б.Тэлмэн</b> нар оны шилдэг ажилтнаар шалгарлаа. Баяр хүргэе!</p>',
  ],
  [
    'Хөдөлмөрийн аюулгүй байдлын сургалт',
    '<p>Агуулах, тээврийн албаны бүх ажилтан лхагва гарагт 09:00 цагаас төв агуулахын сургалтын танхимд болох сургалтад хамрагдана.</p>',
  ],
  [
    'Шинэ бараа: цэнэглэдэг багажны цуврал',
    '<p>18 В-ын нэг батерейгаар ажилладаг халив, өрөм, өнцөг тайрагч агуулахад ирлээ. Дэлгэрэнгүйг барааны жагсаалтаас үзнэ үү.</p>',
  ],
  [
    'Мод тарих өдөр',
    '<p>Бямба гарагт Туул голын эрэгт 200 мод тарина. Гэр бүлээрээ ирээрэй. Автобус 10:00 цагт төв оффисоос хөдөлнө.</p>',
  ],
  [
    'Системийн шинэчлэл',
    '<p>Ням гарагийн 22:00–24:00 цагт систем түр зогсоно. Энэ хугацаанд захиалга бүртгэх боломжгүйг анхаарна уу.</p>',
  ],
  [
    'Спортын наадмын бүртгэл эхэллээ',
    '<p>Сагсан бөмбөг, ширээний теннис, шатрын төрлөөр бүртгүүлнэ үү. Бүртгэл баасан гараг хүртэл үргэлжилнэ.</p>',
  ],
]

/** The company's own look of a story, written as servers write templates. */
const page = `{
  bodyStyle: { backgroundColor: '#fff', paddingHorizontal: 20, paddingTop: 15 },
  showFields: [
    {
      position: '1', datatype: 'image', rendertype: 'image',
      containerStyle: { width: '100%', height: heightPixel(190), marginBottom: 15 },
      style: { width: '100%', height: heightPixel(190), borderRadius: 12 },
    },
    {
      position: '2', datatype: 'text', rendertype: 'text',
      style: {
        fontSize: FontSize[20],
        color: '#1F2933',
        fontFamily: Fonts.nunitoBold
      },
    },
    { position: '3', datatype: 'text', rendertype: 'text', containerStyle: { marginBottom: 12 }, style: { fontSize: FontSize[13], color: '#616E7C' } },
    { position: '4', labelname: '', labelnameshow: '0' },
  ],
}`

/**
 * The positions in page answer to the at numbers of the view form's fields: 1 picture, 2 title, 3
 * date, 4 body. Renumbering a field means changing both. page is plain text here, so names in it
 * such as heightPixel and FontSize are neither checked nor evaluated by this code.
 */
export const news: Area = {
  tables: {
    news: {
      columns: { title: 'text', body: 'html', picture: 'file', createddate: 'date', employeeid: { ref: 'employee' } },
      display: 'title',
      // Dates are counted back from the day of seeding: the first story is from yesterday, the
      // second 7 days old, the eighth 43. All get the employee at index 17 as writer, so there
      // must be at least 18 employee rows, or reading id throws.
      seed: (rows) =>
        stories.map(
          ([title, body], place): Row => ({
            title,
            body,
            picture: `pictures/news/${place}.png`,
            createddate: day(-place * 6 - 1),
            employeeid: rows('employee')[17].id,
          }),
        ),
    },
  },
  lists: {
    news: {
      title: 'Мэдээ',
      table: 'news',
      theme: 'DV_theme95',
      sort: 'createddate desc',
      press: [{ open: 'news.view' }],
      buttons: [{ label: 'Мэдээ бичих', form: 'newstory.insert', icon: 'fa-pencil' }],
      columns: {
        picture: { label: 'Зураг', at: 1 },
        title: { label: 'Гарчиг', at: 2, filter: 'always' },
        createddate: { label: 'Огноо', at: 3 },
      },
    },
  },
  forms: {
    news: {
      title: 'Мэдээ',
      table: 'news',
      modes: ['view'],
      more: { widgetconfig: page },
      fields: {
        picture: { label: 'Зураг', at: 1 },
        title: { label: 'Гарчиг', at: 2 },
        createddate: { label: 'Огноо', at: 3 },
        body: { label: 'Агуулга', at: 4 },
      },
    },
    newstory: {
      title: 'Мэдээ бичих',
      table: 'news',
      modes: ['insert'],
      fields: {
        title: { label: 'Гарчиг', required: true },
        createddate: { label: 'Огноо', required: true, default: 'sysdate' },
        body: { label: 'Агуулга', required: true, default: '<h4>Товчхондоо</h4><p>Хэн, хаана, хэзээ</p>' },
      },
    },
  },
}
