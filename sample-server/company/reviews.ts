import type { Area } from '../definitions.ts'
import { kpiId } from '../metadata/ids.ts'
import { day } from './made.ts'

/** What a record keeps of each measure. */
const answers = {
  roottemplateid: 'text',
  dimensionid: 'text',
  indicatorid: 'text',
  templatedtlid: 'text',
  score: 'number',
  gradeid: 'text',
  note: 'text',
  isstrong: 'text',
} as const
const answerFields = Object.fromEntries(Object.keys(answers).map((name) => [name, {}]))

/** The review at the end of a year: a grid of measures that the manager fills in. */
export const reviews: Area = {
  kpis: {
    yearreview: {
      title: 'Жилийн үнэлгээ',
      pages: [
        {
          name: 'Ажлын гүйцэтгэл',
          indicators: {
            plan: 'Төлөвлөгөөний биелэлт',
            quality: 'Ажлын чанар',
            deadline: 'Хугацаандаа дуусгах',
          },
          cells: {
            score: { label: 'Оноо', show: 'number', required: true },
            gradeid: { label: 'Үнэлгээ', show: 'combo', choices: 'grade' },
            note: { label: 'Тэмдэглэл', show: 'description' },
          },
        },
        {
          name: 'Хувь хүний ур чадвар',
          indicators: { teamwork: 'Багаар ажиллах', initiative: 'Санаачилга' },
          cells: {
            score: { label: 'Оноо', show: 'number', required: true },
            isstrong: { label: 'Давуу тал', show: 'check' },
          },
        },
      ],
    },
  },
  tables: {
    yearreview: {
      columns: { employeeid: { ref: 'employee' }, year: 'text', kpitemplateid: 'text', reviewdate: 'date' },
      display: 'year',
      seed: (rows) =>
        rows('employee')
          .slice(4, 9)
          .map(({ id }, place) => ({
            employeeid: id,
            year: day().slice(0, 4),
            kpitemplateid: kpiId('yearreview'),
            reviewdate: day(-place),
          })),
    },
    /** Several people in one go, each with the same measures. */
    teamreview: {
      columns: { managerid: { ref: 'employee' }, reviewdate: 'date', kpitemplateid: 'text' },
      display: 'reviewdate',
      seed: (rows) => [{ managerid: rows('employee')[1].id, reviewdate: day(-20), kpitemplateid: kpiId('yearreview') }],
    },
    teammember: {
      columns: { reviewid: { ref: 'teamreview' }, employeeid: { ref: 'employee' } },
      display: 'employeeid',
      index: ['reviewid'],
      seed: (rows) =>
        [5, 6].map((place) => ({ reviewid: rows('teamreview')[0].id, employeeid: rows('employee')[place].id })),
    },
    teammembervalue: {
      columns: { memberid: { ref: 'teammember' }, ...answers },
      display: 'indicatorid',
      index: ['memberid'],
      seed: () => [],
    },
    yearreviewvalue: {
      columns: {
        reviewid: { ref: 'yearreview' },
        ...answers,
      },
      display: 'indicatorid',
      index: ['reviewid'],
      seed: () => [],
    },
  },
  lists: {
    yearreviews: {
      title: 'Жилийн үнэлгээ',
      table: 'yearreview',
      theme: 'DV_theme81',
      sort: 'reviewdate desc',
      form: 'yearreview',
      columns: {
        employeename: { label: 'Ажилтан', at: 1, of: 'employeeid.fullname', filter: 'always' },
        year: { label: 'Он', at: 2 },
        average: {
          label: 'Оноо',
          at: 3,
          type: 'number',
          sql: 'SELECT round(avg(v.score)) FROM yearreviewvalue v WHERE v.reviewid = t.id',
        },
      },
    },
    teamreviews: {
      title: 'Багийн үнэлгээ',
      table: 'teamreview',
      theme: 'DV_theme81',
      sort: 'reviewdate desc',
      form: 'teamreview',
      columns: {
        managername: { label: 'Менежер', at: 1, of: 'managerid.fullname' },
        reviewdate: { label: 'Огноо', at: 2 },
      },
    },
  },
  forms: {
    yearreview: {
      title: 'Жилийн үнэлгээ',
      table: 'yearreview',
      modes: ['insert', 'update', 'delete'],
      message: 'Үнэлгээ хадгалагдлаа',
      fields: {
        employeeid: { label: 'Ажилтан', required: true, choose: 'popup' },
        year: { label: 'Он', required: true, default: 'sysyear' },
        reviewdate: { label: 'Огноо', required: true, default: 'sysdate' },
        kpitemplateid: { default: kpiId('yearreview') },
        // Clients draw the grid in the place of this group.
        kpidmdtl: {
          label: 'Үзүүлэлт',
          rows: 'yearreviewvalue',
          link: 'reviewid',
          more: { isshowadd: '0', isshowmultiple: '0' },
          fields: { ...answerFields, score: { label: 'Оноо', required: true } },
        },
      },
      load: "showKpi('1');",
    },
    teamreview: {
      title: 'Багийн үнэлгээ',
      table: 'teamreview',
      modes: ['insert', 'update', 'delete'],
      message: 'Үнэлгээ хадгалагдлаа',
      fields: {
        managerid: { label: 'Менежер', required: true, default: 'sessionemployeeid', choose: 'popup' },
        reviewdate: { label: 'Огноо', required: true, default: 'sysdate' },
        kpitemplateid: { default: kpiId('yearreview') },
        members: {
          label: 'Ажилтнууд',
          rows: 'teammember',
          link: 'reviewid',
          theme: 'DV_theme81',
          fields: {
            employeeid: { label: 'Ажилтан', at: 1, required: true },
            kpidtlbtn: { label: 'Үнэлэх', type: 'button', sql: 'NULL' },
            kpidmdtl: {
              rows: 'teammembervalue',
              link: 'memberid',
              more: { isshowadd: '0', isshowmultiple: '0' },
              fields: answerFields,
            },
          },
        },
      },
    },
  },
  menu: [
    { under: 'Миний баг', name: 'Жилийн үнэлгээ', icon: 'fa-trophy', open: 'yearreviews' },
    { under: 'Миний баг', name: 'Багийн үнэлгээ', icon: 'fa-users', open: 'teamreviews' },
  ],
  english: {
    'Жилийн үнэлгээ': 'Yearly review',
    'Багийн үнэлгээ': 'Team review',
    Үнэлэх: 'Review',
    'Ажлын гүйцэтгэл': 'Performance',
    'Төлөвлөгөөний биелэлт': 'Plan fulfilled',
    'Ажлын чанар': 'Quality of work',
    'Хугацаандаа дуусгах': 'Done in time',
    'Хувь хүний ур чадвар': 'Personal skills',
    'Багаар ажиллах': 'Teamwork',
    Санаачилга: 'Initiative',
    Үзүүлэлт: 'Measures',
    Оноо: 'Score',
  },
}
