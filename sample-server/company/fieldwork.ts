/*
 * Declares customer visits and lessons, and a map of customers over a table that is not declared
 * here. Visits are seeded from customers that have a coordinate, and are shown in two lists: one
 * with the spoken or written note, one for a chosen day. A lesson is opened straight in update
 * mode, where the person answers while timers run. The form's own script locks the video and the
 * state on loading; when the seconds field changes, it writes that time is up and locks the
 * answer.
 */
import type { Area } from '../definitions.ts'
import { day, maker } from './made.ts'

/**
 * Folder of the sound, video and picture files in the seeds below, without a slash at the end.
 */
const samples = 'storage/uploads/samples'
/**
 * Outcomes for the seeded visits. The visits list shows them only where there is no recording,
 * since its column prefers spoken over result.
 */
const agreed = [
  'Дараагийн захиалгаа ирэх долоо хоногт өгнө',
  'Шинэ барааны дээж үлдээсэн',
  'Тавиурын байрлалыг сольсон',
  'Төлбөрийн хуваарь тохирсон',
]

/** What people do outside the office and before it: visits to customers, and lessons. */
export const fieldwork: Area = {
  tables: {
    visit: {
      columns: {
        customerid: { ref: 'customer' },
        employeeid: { ref: 'employee' },
        visitdate: 'date',
        result: 'text',
        spoken: 'file',
        car: 'text',
        paid: 'money',
        spot_coordinate: 'text',
      },
      display: 'result',
      // Needs customer and employee rows first, and at least one customer with a coordinate.
      seed: (rows) => {
        const { one, upTo } = maker(63)
        // Customers without a coordinate are left out, because each visit copies the customer's
        // coordinate as the spot where it took place. If none remained, the remainder below would
        // be NaN and reading the id would throw.
        const placed = rows('customer').filter(({ coordinate }) => coordinate)
        // Fourteen visits, one a day from today back to day(-13), so each day of the last two
        // weeks has exactly one to show in the list by day.
        return Array.from({ length: 14 }, (_, place) => {
          // Goes through the customers in steps of five, so that neighbouring days show different
          // ones: with 12 customers the order is 0, 5, 10, 3, 8. When the number of customers is a
          // multiple of five, fewer of them appear; with 10, only 0 and 5.
          const customer = placed[(place * 5) % placed.length]
          // Every third visit has a recording, and the two files alternate: place 0 has note-1,
          // place 3 note-2, place 6 note-1. Every fourth has a car, whose four digits and three
          // letters match the picker counts in the form. A draw of 2 gives 300,000 paid, and a
          // draw of 0 means nothing was paid. The column spot_coordinate carries the name of the
          // form's group spot and its field coordinate, joined by an underscore.
          return {
            customerid: customer.id,
            employeeid: one(rows('employee')).id,
            visitdate: day(-place),
            result: one(agreed),
            spoken: place % 3 ? null : `${samples}/note-${(place % 2) + 1}.mp3`,
            car: place % 4 ? null : '4521УБА',
            paid: upTo(3) * 150_000,
            spot_coordinate: customer.coordinate,
          }
        })
      },
    },
    lesson: {
      columns: {
        name: 'text',
        topic: 'text',
        video: 'file',
        startat: 'text',
        endat: 'text',
        poster: 'text',
        seconds: 'text',
        minutes: 'whole',
        deadline: 'datetime',
        answer: 'text',
        state: 'text',
      },
      // Two lessons that differ in their media: the first is a video with a start time and a
      // poster, the second a sound file in the same video column, with neither. Deadlines are
      // counted from today, 12 and 20 days ahead at 18:00, so they are still open when the rows
      // are made. Start and seconds are text such as 00:20, while minutes is a whole number.
      // Answer and state start as null, to be filled in the form.
      seed: () => [
        {
          name: 'Сэрээт ачигчтай аюулгүй ажиллах',
          topic: 'Хөдөлмөрийн аюулгүй байдал',
          video: `${samples}/forklift.mp4`,
          startat: '00:06',
          endat: null,
          poster: `${samples}/forklift.png`,
          seconds: '00:20',
          minutes: 10,
          deadline: `${day(12)} 18:00:00`,
          answer: null,
          state: null,
        },
        {
          name: 'Утсаар ярих соёл',
          topic: 'Харилцагчийн үйлчилгээ',
          video: `${samples}/note-2.mp3`,
          startat: null,
          endat: null,
          poster: null,
          seconds: '02:00',
          minutes: 5,
          deadline: `${day(20)} 18:00:00`,
          answer: null,
          state: null,
        },
      ],
    },
  },
  lists: {
    customermap: {
      title: 'Харилцагчийн байршил',
      table: 'customer',
      where: 't.coordinate IS NOT NULL',
      style: { detaultviewer: 'gmap', jsonconfig: '{latitudeDelta: 0.06, longitudeDelta: 0.06}' },
      form: 'customer',
      press: [{ open: 'customer.view' }],
      columns: {
        name: { label: 'Нэр', at: 1, filter: 'always' },
        address: { label: 'Хаяг', at: 2 },
        kindname: { label: 'Төрөл', at: 3, of: 'kindid.name' },
        managername: { label: 'Менежер', at: 4, of: 'managerid.fullname' },
        coordinate: { label: 'Байршил' },
      },
    },
    visits: {
      title: 'Уулзалт',
      table: 'visit',
      theme: 'DV_theme12',
      sort: 'visitdate desc',
      form: 'visit',
      columns: {
        photo: { label: 'Ажилтан', at: 1, of: 'employeeid.picture' },
        customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
        said: { label: 'Тэмдэглэл', at: 3, sql: 'coalesce(t.spoken, t.result)' },
        visitdate: { label: 'Огноо', at: 4 },
      },
    },
    /** The visits of a day, which is chosen from its week. */
    visitdays: {
      title: 'Өдрийн уулзалт',
      table: 'visit',
      theme: 'DV_theme83',
      sort: 'visitdate desc',
      press: [{ open: 'visit.view' }],
      columns: {
        visitdate: { label: 'Огноо', at: 1 },
        customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
        result: { label: 'Юу тохирсон', at: 3, more: { iconname: 'fa-comment' } },
        address: { label: 'Хаяг', at: 4, of: 'customerid.address' },
        employeename: { label: 'Ажилтан', at: 6, of: 'employeeid.fullname' },
        onday: {
          label: 'Өдөр',
          at: 10,
          of: 'visitdate',
          filter: 'always',
          condition: 't.visitdate = ?',
          more: { isshow: '0' },
        },
      },
    },
    lessons: {
      title: 'Сургалт',
      table: 'lesson',
      theme: 'DV_theme12',
      press: [{ open: 'lesson.update' }],
      columns: {
        video: { label: 'Видео', at: 1 },
        topic: { label: 'Сэдэв', at: 2 },
        name: { label: 'Сургалт', at: 3 },
      },
    },
  },
  forms: {
    visit: {
      remarks: true,
      title: 'Уулзалт',
      titles: { insert: 'Шинэ уулзалт' },
      table: 'visit',
      message: 'Уулзалт бүртгэгдлээ',
      fields: {
        weather: { label: 'Улаанбаатар', type: 'label', render: 'weather', in: ['insert'] },
        customerid: { label: 'Харилцагч', required: true, choose: 'popup' },
        visitdate: { label: 'Огноо', required: true, default: 'sysdate' },
        result: { label: 'Юу тохирсон', type: 'description' },
        spoken: { label: 'Дуут тэмдэглэл', render: 'audioRecorder' },
        spot: {
          label: 'Уулзсан газар',
          part: true,
          fields: { coordinate: { label: 'Байршил', type: 'coordinate', render: 'choose' } },
        },
        around: { label: 'Газрын зураг', type: 'coordinate', render: 'map', in: ['update', 'view'] },
        car: {
          label: 'Машины дугаар',
          render: 'textpicker',
          more: { numberPickerCount: 4, letterPickerCount: 3 },
        },
        paid: { label: 'Авсан төлбөр' },
        employeeid: { label: 'Ажилтан', default: 'sessionemployeeid', choose: 'popup' },
      },
    },
    lesson: {
      title: 'Сургалт',
      table: 'lesson',
      modes: ['update'],
      message: 'Хариулт илгээгдлээ',
      fields: {
        video: { label: 'Видео хичээл', render: 'videoPlayer', at: 1 },
        startat: { at: 2 },
        endat: { at: 3 },
        poster: { at: 4 },
        deadline: { label: 'Дуусах хугацаа', type: 'timer', render: 'dateCountDownTimer' },
        minutes: { label: 'Хичээлийн хугацаа', type: 'timer', render: 'gradientLineTimer' },
        seconds: { label: 'Шалгалтын хугацаа', type: 'timer', render: 'circleTimer' },
        answer: { label: 'Ачааг газраас хэдэн см өндөрт авч явах вэ?' },
        state: { label: 'Төлөв' },
      },
      load: '[video].disable();\n[state].disable();',
      change: `[seconds].change() {
  [state] = 'Хугацаа дууссан';
  [answer].disable();
}`,
    },
  },
  menu: [
    { under: 'Борлуулалт', name: 'Харилцагчийн байршил', icon: 'fa-map-marker', open: 'customermap' },
    { under: 'Ажил', name: 'Уулзалт', icon: 'fa-microphone', open: 'visits' },
    { under: 'Ажил', name: 'Өдрийн уулзалт', icon: 'fa-calendar-o', open: 'visitdays' },
    { under: 'Ажил', name: 'Сургалт', icon: 'fa-graduation-cap', open: 'lessons' },
  ],
  english: {
    Видео: 'Video',
    Дуу: 'Sound',
    'Дуу бичих': 'Record sound',
    'Улсын дугаар': 'Number plate',
    'Үлдсэн хугацаа': 'Time left',
    Улаанбаатар: 'Ulaanbaatar',
    'Хариулт илгээгдлээ': 'The answer was sent',
    'Хугацаа дууссан': 'Time is up',
    'Харилцагчийн байршил': 'Customers on the map',
    Байршил: 'Place',
    Уулзалт: 'Visit',
    'Өдрийн уулзалт': 'Visits by day',
    'Шинэ уулзалт': 'New visit',
    'Уулзалт бүртгэгдлээ': 'The visit was recorded',
    'Юу тохирсон': 'Agreed',
    'Дуут тэмдэглэл': 'Spoken note',
    'Уулзсан газар': 'Met at',
    'Газрын зураг': 'Map',
    'Машины дугаар': 'Car',
    'Авсан төлбөр': 'Paid',
    Сургалт: 'Lesson',
    Сэдэв: 'Topic',
    'Видео хичээл': 'Video',
    'Дуусах хугацаа': 'Open until',
    'Хичээлийн хугацаа': 'Time for the lesson',
    'Шалгалтын хугацаа': 'Time for the answer',
    'Ачааг газраас хэдэн см өндөрт авч явах вэ?': 'How many cm above the ground is a load carried?',
  },
}
