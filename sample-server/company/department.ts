/*
 * Describes an area as one data object: workflow states, tables, lists, forms, menu entries and an
 * English dictionary. Names tie the parts together. A menu entry opens a list by its key, a list
 * names its table, form and workflow, and the dictionary is keyed by the exact Mongolian text, so
 * renaming one end means renaming the other. The few functions build rows for the tables or serve
 * a form: the appraisal form checks its two people and words a notice, and the story form stamps
 * new records.
 */
import type { Area, Row } from '../definitions.ts'
import { day, maker } from './made.ts'

/**
 * Each appraisal in the seed gets one of these, whether it has been graded or not.
 */
const goals = [
  'Шинэ харилцагч 20-оор нэмэх',
  'Авлагын хугацааг 30 хоногт барих',
  'Тооллогын зөрүүг тэглэх',
  'Хоёр сургалтад хамрагдах',
]
/**
 * Used only for appraisals that are over; the others keep a null strength next to a null grade.
 */
const strengths = ['Харилцагчтай тогтвортой ажилладаг', 'Багаа дэмждэг', 'Нямбай, хугацаандаа дуусгадаг']

/** What the head of a department does: approvals, appraisals, news for everybody. */
export const department: Area = {
  workflows: {
    appraisal: {
      draft: { name: 'Бэлтгэж буй', color: '#E08A1E', action: 'Засварт буцаах', next: ['agreed'] },
      agreed: { name: 'Тохирсон', color: '#2E9C6A', action: 'Тохирсон гэж бүртгэх', describe: 'ask', next: ['draft'] },
    },
  },
  tables: {
    grade: {
      columns: { name: 'text' },
      words: ['name'],
      choice: { columns: {}, sort: 'id asc' },
      // The names run from best to worst, and the choice sorts by id, so this order is what people
      // see as long as ids are given in sequence. Each name is also a key in the English
      // dictionary below and has to be changed in both places.
      seed: () => ['Маш сайн', 'Сайн', 'Хангалттай', 'Сайжруулах'].map((name) => ({ name })),
    },
    appraisal: {
      columns: {
        employeeid: { ref: 'employee' },
        managerid: { ref: 'employee' },
        year: 'text',
        gradeid: { ref: 'grade' },
        strength: 'text',
        goal: 'text',
        talkdate: 'date',
        statusid: { ref: 'appraisalstatus' },
      },
      display: 'year',
      // Builds one appraisal for each employee except the first. It reads ids from employee, grade
      // and appraisalstatus, so those tables need their rows before this runs.
      seed: (rows) => {
        const { one, upTo } = maker(81)
        const people = rows('employee')
        // After slice(1), place 0 is the person at index 1 of people, so place is always one less
        // than that person's own index. The manager lookup below indexes the full array, not the
        // sliced one.
        return people.slice(1).map((person, place): Row => {
          // One draw decides grade, strength and status together, so a graded row never carries
          // the first status and an ungraded one never the second. The talk date does not depend
          // on it.
          const isOver = upTo(3) > 0
          // Managers come from indexes 0, 1 and 3 of people. Place 0 gives 0, odd places give 3,
          // and other even places give 1. The person at index 3 has place 2 and so gets manager 1,
          // not themselves. With only three employees, place 1 would read a missing index 3 and
          // throw. Talk dates run from day(-12) upwards, one step per row. The status rows must
          // keep the order of the workflow, draft then agreed, because they are picked by
          // position.
          return {
            employeeid: person.id,
            // Nobody appraises their own work: the first of them answers to the director.
            managerid: people[place % 2 ? 3 : place && 1].id,
            year: day().slice(0, 4),
            gradeid: isOver ? one(rows('grade')).id : null,
            strength: isOver ? one(strengths) : null,
            goal: one(goals),
            talkdate: day(place - 12),
            statusid: rows('appraisalstatus')[isOver ? 1 : 0].id,
          }
        })
      },
    },
  },
  lists: {
    purchasestoapprove: {
      title: 'Батлах худалдан авалт',
      table: 'purchase',
      theme: 'DV_theme112',
      mine: 'approverid',
      where: "t.statusid = (SELECT id FROM purchasestatus WHERE code = 'sent')",
      sort: 'neededdate asc',
      workflow: 'purchase',
      press: [{ open: 'purchase.view' }],
      buttons: [
        { label: 'Дэлгэрэнгүй', form: 'purchase.view', icon: 'fa-eye', give: { id: 'id' }, more: { ismain: '1' } },
      ],
      columns: {
        neededdate: { label: 'Хэрэгцээт огноо', at: 1 },
        purpose: { label: 'Зориулалт', at: 2 },
        employeename: { label: 'Хүсэлт гаргасан', at: 3, of: 'employeeid.fullname' },
        wfmstatusname: { label: 'Төлөв', at: 4 },
        total: { label: 'Дүн', at: 5, total: 'sum' },
      },
    },
    appraisals: {
      title: 'Ажлын үнэлгээ',
      table: 'appraisal',
      theme: 'DV_theme88',
      sort: 'employeename asc',
      form: 'appraisal',
      workflow: 'appraisal',
      columns: {
        picture: { label: 'Зураг', at: 1, of: 'employeeid.picture' },
        wfmstatusname: { label: 'Төлөв', at: 2 },
        employeename: { label: 'Ажилтан', at: 3, of: 'employeeid.fullname', filter: 'always' },
        gradename: { label: 'Үнэлгээ', at: 4, of: 'gradeid.name' },
        // The buttons in the rows call this number, and save the person as a contact.
        employeemobile: { of: 'employeeid.phone' },
        employeeemail: { of: 'employeeid.email' },
        firstname: { of: 'employeeid.name' },
        lastname: { of: 'employeeid.lastname' },
        statusid: { label: 'Төлөв', filter: 'always', choose: 'label' },
      },
    },
    ownnews: {
      title: 'Мэдээ бичих',
      table: 'news',
      theme: 'DV_theme81',
      sort: 'createddate desc',
      form: 'story',
      columns: {
        title: { label: 'Гарчиг', at: 1, filter: 'always' },
        createddate: { label: 'Огноо', at: 2 },
      },
    },
  },
  forms: {
    appraisal: {
      title: 'Ажлын үнэлгээ',
      table: 'appraisal',
      viewtheme: 'BP_theme38',
      message: 'Үнэлгээ хадгалагдлаа',
      remarks: true,
      fields: {
        employeeid: { label: 'Ажилтан', required: true, choose: 'popup' },
        managerid: { label: 'Менежер', default: 'sessionemployeeid', choose: 'popup' },
        year: { label: 'Он', required: true, default: 'sysyear' },
        talkdate: { label: 'Ярилцах өдөр', required: true, default: 'sysdate' },
        gradeid: { label: 'Үнэлгээ', choose: 'label', more: { lookupStyle: { labelnameshow: '1' } } },
        strength: { label: 'Давуу тал', type: 'description' },
        goal: { label: 'Зорилго', type: 'description' },
      },
      // Returns the message to show when both ids are the same, and undefined when there is
      // nothing to object to. The comparison is strict, so an id held as text would not equal the
      // same id held as a number.
      check: ({ employeeid, managerid }) => (employeeid === managerid ? 'Өөрийгөө үнэлэх боломжгүй' : undefined),
      // Addressed to the person appraised, not to the manager; the text ends with the year entered
      // in the form.
      notice: ({ employeeid, year }) => ({ to: employeeid, text: `Ажлын үнэлгээ, ${year}` }),
    },
    story: {
      title: 'Мэдээ',
      titles: { insert: 'Шинэ мэдээ' },
      table: 'news',
      modes: ['insert', 'update', 'delete'],
      button: 'Нийтлэх',
      message: 'Мэдээ нийтлэгдлээ',
      fields: {
        title: { label: 'Гарчиг', required: true },
        picture: { label: 'Зураг', render: 'editImage', more: { fileextension: 'jpeg' } },
        body: { label: 'Агуулга', required: true },
      },
      // Changes the story in place and returns nothing. The form has no field for the date or the
      // author, so a new record gets both here.
      complete: (story, { mode, now, employeeid }) => {
        // An update leaves both values alone: a corrected story keeps its author and its place in
        // the news list, which sorts by createddate. The first ten characters of now are the date
        // without the time.
        if (mode === 'insert') Object.assign(story, { createddate: now.slice(0, 10), employeeid })
      },
    },
  },
  menu: [
    {
      under: 'Хүсэлт',
      name: 'Батлах худалдан авалт',
      icon: 'fa-check-circle',
      open: 'purchasestoapprove',
    },
    {
      name: 'Миний баг',
      icon: 'fa-sitemap',
      right: 'department',
      cards: 'last',
      children: [
        { name: 'Ажлын үнэлгээ', icon: 'fa-star-half-o', open: 'appraisals', position: 'horizontal' },
        { name: 'Надаас хүлээж буй', icon: 'fa-check-square', open: 'toapprove', position: 'horizontal' },
        { name: 'Мэдээ бичих', icon: 'fa-bullhorn', open: 'ownnews', position: 'horizontal' },
        { name: 'Батлах худалдан авалт', icon: 'fa-check-circle', open: 'purchasestoapprove' },
      ],
    },
  ],
  english: {
    'Бэлтгэж буй': 'In preparation',
    Тохирсон: 'Agreed',
    'Засварт буцаах': 'Back to draft',
    'Тохирсон гэж бүртгэх': 'Mark as agreed',
    'Маш сайн': 'Very good',
    Сайн: 'Good',
    Хангалттай: 'Sufficient',
    Сайжруулах: 'To improve',
    'Батлах худалдан авалт': 'Purchases to approve',
    'Ажлын үнэлгээ': 'Appraisal',
    Үнэлгээ: 'Grade',
    'Мэдээ бичих': 'Write news',
    'Үнэлгээ хадгалагдлаа': 'The appraisal was saved',
    Он: 'Year',
    'Ярилцах өдөр': 'Day of the talk',
    'Давуу тал': 'Strengths',
    Зорилго: 'Goals',
    'Өөрийгөө үнэлэх боломжгүй': 'You cannot appraise yourself',
    'Шинэ мэдээ': 'New story',
    Нийтлэх: 'Publish',
    'Мэдээ нийтлэгдлээ': 'The story was published',
    'Миний баг': 'My team',
  },
}
