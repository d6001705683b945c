import type { Area, FormField, Row } from '../definitions.ts'
import { day, maker } from './made.ts'

interface Question {
  name: string
  more?: string
  /** Right answers have a star before them; a question without answers is answered in one's own words. */
  answers?: string[]
  picture?: string
}

const exams: { name: string; minutes: number; questions: Question[] }[] = [
  {
    name: 'Хөдөлмөрийн аюулгүй байдал',
    minutes: 10,
    questions: [
      {
        name: 'Сэрээт ачигч ачаатай явахдаа сэрээгээ хэдэн см өргөх вэ?',
        answers: ['5 см-ээс доош', '*15–20 см', '60 см', 'Жолоочийн мөрний түвшинд'],
        picture: 'pictures/goods/tool-0.png',
      },
      {
        name: 'Агуулахад орохдоо юу өмсөх вэ?',
        more: 'Хэд хэдэн хариулт байж болно',
        answers: ['*Хамгаалалтын малгай', '*Гэрэл ойлгогч хантааз', 'Чихэвч', '*Хатуу хошуутай гутал'],
      },
      { name: 'Гал гарвал эхлээд юу хийх вэ?', answers: ['*Дохиолол дарна', 'Бараагаа авч гарна', 'Зураг авна'] },
      { name: 'Агуулахын аюулгүй байдлыг яаж сайжруулах вэ?', more: 'Өөрийн саналаа бичнэ үү' },
    ],
  },
  {
    name: 'Мэдээллийн аюулгүй байдал',
    minutes: 5,
    questions: [
      { name: 'Нууц үгээ хэнд хэлж болох вэ?', answers: ['Захиралд', 'Системийн админд', '*Хэнд ч болохгүй'] },
      { name: 'Танихгүй хүнээс файл ирвэл?', answers: ['Нээж үзнэ', '*Нээлгүй мэдэгдэнэ', 'Найздаа илгээнэ'] },
    ],
  },
]

const lessons: [name: string, kind: string, room: string, hour: string, hours: number][] = [
  ['Шинэ ажилтны танилцах', 'Дотоод', 'Хурлын өрөө', '09:00', 2],
  ['Сэрээт ачигчийн дадлага', 'Аюулгүй байдал', 'Агуулах', '10:00', 3],
  ['Борлуулалтын ур чадвар', 'Ур чадвар', 'Сургалтын танхим', '14:00', 2],
  ['Excel дунд шат', 'Ур чадвар', 'Сургалтын танхим', '09:30', 3],
  ['Галын аюулгүй байдал', 'Аюулгүй байдал', 'Гадна талбай', '16:00', 1],
  ['Англи хэл', 'Ур чадвар', 'Хурлын өрөө', '18:00', 1],
]
const colors: Record<string, string> = { Дотоод: '#377CD6', 'Аюулгүй байдал': '#E08A1E', 'Ур чадвар': '#2E9C6A' }

const later = (hour: string, hours: number) =>
  `${String(Number(hour.slice(0, 2)) + hours).padStart(2, '0')}${hour.slice(2)}`

const look = "{sliderRows: '1', bodyStyle: {backgroundColor: '#fff', paddingHorizontal: 20}}"
const answers = (results: Record<string, FormField>): FormField => ({
  label: 'Асуулт',
  rows: 'examanswer',
  link: 'examid',
  fields: {
    examquestionid: { sql: 't.questionid' },
    questionname: { of: 'questionid.name' },
    subdesc: { of: 'questionid.more' },
    isdescription: { of: 'questionid.isown' },
    ismulti: { of: 'questionid.isseveral' },
    answername: { label: 'Хариулт', of: 'answer' },
    attachmentfile: { of: 'picture' },
    iscorrect: {},
    description: {},
    ...results,
  },
})

/** Rows do not offer buttons that have a place of their own. */
const inBatch = { batchnumber: '1', themepositionno: '1' }

/** Lessons of the company, and the exams after them. */
export const training: Area = {
  tables: {
    examquestion: {
      columns: { name: 'text', more: 'text', isown: 'text', isseveral: 'text' },
      seed: () =>
        exams.flatMap(({ questions }) =>
          questions.map(({ name, more = null, answers = [] }) => ({
            name,
            more,
            isown: answers.length ? '0' : '1',
            isseveral: answers.filter((answer) => answer.startsWith('*')).length > 1 ? '1' : '0',
          })),
        ),
    },
    exam: {
      columns: { name: 'text', minutes: 'whole', employeeid: { ref: 'employee' }, takendate: 'date', score: 'whole' },
      index: ['employeeid'],
      seed: (rows) =>
        rows('employee').flatMap(({ id }) => exams.map(({ name, minutes }) => ({ name, minutes, employeeid: id }))),
    },
    examanswer: {
      columns: {
        examid: { ref: 'exam' },
        questionid: { ref: 'examquestion' },
        answer: 'text',
        picture: 'file',
        isright: 'text',
        iscorrect: 'text',
        description: 'text',
      },
      display: 'answer',
      index: ['examid'],
      seed: (rows) =>
        rows('exam').flatMap(({ id, name }) =>
          exams
            .find((exam) => exam.name === name)!
            .questions.flatMap((question) =>
              (question.answers ?? ['']).map((answer, place) => ({
                examid: id,
                questionid: rows('examquestion').find((one) => one.name === question.name)!.id,
                answer: answer.replace('*', ''),
                picture: place ? null : (question.picture ?? null),
                isright: answer.startsWith('*') ? '1' : '0',
                iscorrect: '0',
              })),
            ),
        ),
    },
    lessonplan: {
      columns: {
        name: 'text',
        kind: 'text',
        room: 'text',
        startdate: 'date',
        starttime: 'datetime',
        endtime: 'datetime',
        teacherid: { ref: 'employee' },
        places: 'whole',
      },
      words: ['kind', 'room'],
      index: ['startdate'],
      seed: (rows) => {
        const { one, between } = maker(88)
        // There is something to see on a Sunday, too. Always as many: with another number, the company would begin anew.
        const workdays = Array.from({ length: 90 }, (_, shift) => day(shift - 35))
          .filter((date) => date === day() || ![0, 6].includes(new Date(date).getUTCDay()))
          .slice(0, 64)
        return workdays.flatMap((date, place) =>
          lessons
            .filter((_, at) => (place + at) % 4 === 0 || (place + at) % 7 === 0)
            .map(
              ([name, kind, room, hour, hours]): Row => ({
                name,
                kind,
                room,
                startdate: date,
                starttime: `${date} ${hour}:00`,
                endtime: `${date} ${later(hour, hours)}:00`,
                teacherid: one(rows('employee')).id,
                places: between(6, 20),
              }),
            ),
        )
      },
    },
  },
  lists: {
    exams: {
      title: 'Шалгалт',
      table: 'exam',
      theme: 'DV_theme81',
      mine: 'employeeid',
      press: [
        { open: 'exam.update', when: "takendate == ''" },
        { open: 'examresult.view', when: "takendate != ''" },
      ],
      // One button for both: it runs the first of its batch that fits the row.
      buttons: [
        {
          label: 'Нээх',
          form: 'exam.update',
          icon: 'fa-folder-open',
          style: 'blue-steel',
          give: { id: 'id' },
          more: { ...inBatch, metadatacode: null, isdropdown: '0', themepositionno: null },
        },
        { label: 'Шалгалт', form: 'exam.update', give: { id: 'id' }, when: "takendate == ''", more: inBatch },
        { label: 'Шалгалтын дүн', form: 'examresult.view', give: { id: 'id' }, when: "takendate != ''", more: inBatch },
      ],
      columns: {
        name: { label: 'Шалгалт', at: 1 },
        takendate: { label: 'Огноо', at: 2, sql: "coalesce(t.takendate, '')" },
        score: { label: 'Оноо', at: 3, sql: "t.score || '%'" },
      },
    },
    lessonplan: {
      title: 'Сургалтын хуваарь',
      table: 'lessonplan',
      theme: 'timeTable',
      sort: 'starttime asc',
      columns: {
        name: { label: 'Сургалт', at: 1 },
        room: { label: 'Хаана', at: 2 },
        teachername: { label: 'Багш', at: 3, of: 'teacherid.fullname' },
        starttime: { label: 'Эхлэх цаг', at: 4 },
        endtime: { label: 'Дуусах', at: 5 },
        places: { label: 'Суудал', at: 6, more: { iconname: 'fa-users' } },
        startdate: {},
        wfmstatuscolor: {
          sql: `CASE t.kind ${Object.entries(colors)
            .map(([kind, color]) => `WHEN '${kind}' THEN '${color}'`)
            .join(' ')} END`,
        },
        kind: { label: 'Төрөл', filter: 'advanced' },
      },
    },
  },
  forms: {
    exam: {
      title: 'Шалгалт',
      table: 'exam',
      modes: ['update'],
      message: 'Шалгалт илгээгдлээ',
      theme: 'BP_theme105',
      fields: {
        minutes: { label: 'Үлдсэн хугацаа', type: 'timer', at: 2 },
        answers: answers({}),
      },
      load: "hideButton('save');",
      change: `[minutes].change() {
  [answers].disable();
  showButton('save');
  clickButton('save');
}`,
      check: (_, { before }) => (before?.takendate ? 'Энэ шалгалтыг өгсөн байна' : undefined),
      complete: (exam, { now, before, find }) => {
        const stored = find('SELECT id, questionid, isright FROM examanswer WHERE examid = ?', before!.id)
        const questions = [...new Set(stored.map(({ questionid }) => questionid))].map((question) =>
          stored.filter(({ questionid }) => questionid === question),
        )
        const isChosen = (id: unknown) => exam.answers.some((row: Row) => row.id === id && row.iscorrect === '1')
        const choices = questions.filter((answers) => answers.length > 1)
        const right = choices.filter((answers) =>
          answers.every(({ id, isright }) => isChosen(id) === (isright === '1')),
        )
        exam.takendate = now.slice(0, 10)
        exam.score = Math.round((100 * right.length) / choices.length)
      },
    },
    /** The same after it was taken, with what was right. */
    examresult: {
      title: 'Шалгалтын дүн',
      table: 'exam',
      modes: ['view'],
      more: { widgetconfig: look },
      fields: {
        score: { label: 'Оноо', type: 'label' },
        answers: answers({
          zow: { of: 'isright' },
          boglosonbdl: { sql: "CASE WHEN t.isright = '1' OR t.iscorrect = '1' THEN '1' ELSE '0' END" },
        }),
      },
    },
  },
  menu: [
    { under: 'Ажил', name: 'Шалгалт', icon: 'fa-pencil-square-o', open: 'exams' },
    { under: 'Ажил', name: 'Сургалтын хуваарь', icon: 'fa-calendar', open: 'lessonplan' },
  ],
  english: {
    Нээх: 'Open',
    Шалгалт: 'Exam',
    'Шалгалтын дүн': 'Result of the exam',
    'Шалгалт илгээгдлээ': 'The exam was sent',
    'Энэ шалгалтыг өгсөн байна': 'This exam has been taken',
    'Сургалтын хуваарь': 'Training schedule',
    'Үлдсэн хугацаа': 'Time left',
    Асуулт: 'Questions',
    Хариулт: 'Answer',
    Хаана: 'Where',
    Багш: 'Teacher',
    Дуусах: 'Ends',
    Суудал: 'Seats',
    Дотоод: 'Internal',
    'Аюулгүй байдал': 'Safety',
    'Ур чадвар': 'Skills',
    'Хурлын өрөө': 'Meeting room',
    'Сургалтын танхим': 'Classroom',
    'Гадна талбай': 'Yard',
  },
}
