/*
 * Defines a survey form whose three questions are built by `question` as nested groups, each with
 * a theme numbered from its place: question 1 gets BP_theme51. Question and explanation have the
 * empty text as their SQL and bring their words as defaults, so neither needs a column. The
 * answer's column is named after the group and the inner field: `home` and `answer` give
 * `home_answer`. A further question therefore needs a group, a column in `surveyanswer` and its
 * texts in `english`, the numbered label included. The form has only the mode 'insert', so it
 * offers no way to change an answer once sent.
 */
import type { Area, FormField } from '../definitions.ts'

/** A question on its own page. Only the answer is kept. */
const question = (place: number, name: string, more: string, answer: FormField): FormField => ({
  label: `Асуулт ${place}`,
  part: true,
  theme: `BP_theme${50 + place}`,
  fields: {
    question: { label: 'Асуулт', type: 'text', at: 1, sql: "''", default: name },
    more: { label: 'Тайлбар', type: 'text', at: 2, sql: "''", default: more },
    answer: { ...answer, at: 3 },
  },
})

/** What employees think of their work, asked one question at a time. */
export const survey: Area = {
  tables: {
    surveyanswer: {
      columns: { home_answer: 'text', kind_answer: { ref: 'leavekind' }, wish_answer: 'text' },
      display: 'wish_answer',
      // The table starts without sample rows; its columns hold the three answers and no reference
      // to an employee.
      seed: () => [],
    },
  },
  forms: {
    survey: {
      title: 'Ажлын орчны судалгаа',
      table: 'surveyanswer',
      theme: 'BP_theme46',
      modes: ['insert'],
      message: 'Хариултууд илгээгдлээ',
      fields: {
        heading: { label: 'Гарчиг', type: 'text', at: 2, sql: "''", default: 'Гурван асуулт, нэг минут' },
        home: question(1, 'Та гэрээсээ ажилладаг уу?', 'Долоо хоногт нэгээс доошгүй өдөр.', {
          label: 'Тийм',
          type: 'checkbox',
        }),
        kind: question(2, 'Ямар чөлөөг хамгийн их авдаг вэ?', 'Нэгийг сонгоно.', {
          label: 'Чөлөө',
          type: 'radio',
          choose: 'radio',
          required: true,
        }),
        wish: question(3, 'Юуг өөрчлөх хэрэгтэй вэ?', 'Хариулт нэргүй хадгалагдана.', { label: 'Хариулт' }),
      },
    },
  },
  menu: [{ under: 'Ажил', name: 'Ажлын орчны судалгаа', icon: 'fa-comments', open: 'survey.insert' }],
  english: {
    'Асуулт 1': 'Question 1',
    'Асуулт 2': 'Question 2',
    'Асуулт 3': 'Question 3',
    'Ажлын орчны судалгаа': 'Survey on working here',
    'Хариултууд илгээгдлээ': 'Your answers were sent',
    'Гурван асуулт, нэг минут': 'Three questions, one minute',
    'Та гэрээсээ ажилладаг уу?': 'Do you work from home?',
    'Долоо хоногт нэгээс доошгүй өдөр.': 'At least one day a week.',
    'Ямар чөлөөг хамгийн их авдаг вэ?': 'Which leave do you take most?',
    'Нэгийг сонгоно.': 'Choose one.',
    'Юуг өөрчлөх хэрэгтэй вэ?': 'What should change?',
    'Хариулт нэргүй хадгалагдана.': 'Answers are kept without names.',
  },
}
