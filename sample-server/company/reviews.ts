import type { Area } from '../definitions.ts'
import { kpiId } from '../metadata/ids.ts'
import { day } from './made.ts'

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
            year: String(Number(day().slice(0, 4)) - 1),
            kpitemplateid: kpiId('yearreview'),
            reviewdate: day(-330 - place),
          })),
    },
    yearreviewvalue: {
      columns: {
        reviewid: { ref: 'yearreview' },
        roottemplateid: 'text',
        dimensionid: 'text',
        indicatorid: 'text',
        templatedtlid: 'text',
        score: 'number',
        gradeid: 'text',
        note: 'text',
        isstrong: 'text',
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
          fields: {
            roottemplateid: {},
            dimensionid: {},
            indicatorid: {},
            templatedtlid: {},
            score: { label: 'Оноо', required: true },
            gradeid: {},
            note: {},
            isstrong: {},
          },
        },
      },
      load: "showKpi('1');",
    },
  },
  menu: [{ under: 'Миний баг', name: 'Жилийн үнэлгээ', icon: 'fa-trophy', open: 'yearreviews' }],
  english: {
    'Жилийн үнэлгээ': 'Yearly reviews',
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
