import type { Area } from '../definitions.ts'
import { isSold } from './sold.ts'

const shortNumbers = { axisLabel: { formatter_main: '{digital}' } }
const grid = { left: 12, right: 24, top: 24, bottom: 28, containLabel: true }
/** The company's own first. */
const color = ['#1F6F5C', '#E08A1E', '#377CD6', '#C2474B', '#7C5CC4', '#45B5C4', '#8A94A6', '#D9B23B']

/** Charts that the server describes, and pages of them. */
export const dashboards: Area = {
  charts: {
    monthlysales: {
      title: 'Сарын борлуулалт',
      rows: `SELECT substr(o.orderdate, 1, 7) AS month, sum(o.total) AS total FROM salesorder o
        WHERE ${isSold('o')} GROUP BY month ORDER BY month DESC LIMIT 12`,
      option: {
        color,
        grid,
        tooltip: { trigger: 'axis' },
        xAxis: { type: 'category', inverse: true },
        yAxis: { type: 'value', ...shortNumbers },
        series: [{ type: 'line', smooth: true, areaStyle: { opacity: 0.15 }, encode: { x: 'month', y: 'total' } }],
      },
    },
    customersales: {
      title: 'Харилцагчийн төрлөөр',
      rows: `SELECT say(k.name) AS name, sum(o.total) AS total FROM salesorder o JOIN customer c ON c.id = o.customerid
        JOIN customerkind k ON k.id = c.kindid
        WHERE ${isSold('o')} AND o.orderdate >= date('now', '-30 days') GROUP BY k.id ORDER BY total DESC`,
      option: {
        color,
        tooltip: { trigger: 'item' },
        series: [
          {
            type: 'pie',
            radius: ['38%', '62%'],
            center: ['50%', '46%'],
            encode: { itemName: 'name', value: 'total' },
          },
        ],
      },
    },
    sellersales: {
      title: 'Менежерийн борлуулалт',
      rows: `SELECT e.fullname AS name, sum(o.total) AS total FROM salesorder o JOIN employee e ON e.id = o.employeeid
        WHERE ${isSold('o')} AND o.orderdate >= date('now', '-30 days') GROUP BY e.id ORDER BY total`,
      option: {
        color,
        grid,
        tooltip: { trigger: 'axis' },
        xAxis: { type: 'value', splitNumber: 3, ...shortNumbers },
        yAxis: { type: 'category' },
        series: [{ type: 'bar', barMaxWidth: 18, encode: { x: 'total', y: 'name' } }],
      },
    },
    deliveredshare: {
      title: 'Хугацаандаа төлсөн дүн',
      rows: 'SELECT round(100.0 * sum(paid) / sum(amount)) AS share FROM invoice',
      option: {
        color,
        series: [
          {
            type: 'gauge',
            center: ['50%', '50%'],
            progress: { show: true },
            detail: { formatter: '{value}%', fontSize: 20, offsetCenter: [0, '70%'] },
            encode: { value: 'share' },
          },
        ],
      },
    },
    checkresults: {
      title: 'Үзлэгийн дүгнэлт',
      rows: `SELECT say(r.name) AS name, count(*) AS count FROM equipmentcheck k JOIN checkresult r ON r.id = k.resultid
        GROUP BY r.id ORDER BY r.id`,
      option: {
        color,
        grid,
        xAxis: { type: 'category' },
        yAxis: { type: 'value' },
        series: [{ type: 'bar', barMaxWidth: 40, encode: { x: 'name', y: 'count' } }],
      },
    },
    /** A damaged option, as servers have them: the charts around it stand. */
    brokenchart: { title: 'Хөгжүүлж буй график', rows: 'SELECT 1 AS one', option: {}, damaged: true },
  },
  dashboards: {
    salesdashboard: {
      title: 'Борлуулалтын хяналт',
      charts: ['monthlysales', 'customersales', 'brokenchart', 'sellersales', 'deliveredshare'],
    },
    chatexample: { title: 'Чатын загвар', charts: [], chat: true },
  },
  indicators: {
    analytics: {
      title: 'Шинжилгээ',
      entries: [
        { name: 'Борлуулалтын хяналт', group: 'График', icon: 'pictures/goods/screen-1.png', open: 'salesdashboard' },
        { name: 'Үзлэгийн дүгнэлт', group: 'График', icon: 'pictures/goods/paper-2.png', open: 'checkresults' },
        { name: 'Төхөөрөмжийн үзлэг', group: 'Бүртгэл', icon: 'pictures/goods/tool-3.png', open: 'equipmentchecks' },
        { name: 'Борлуулалтын тайлан', group: 'Бүртгэл', icon: 'pictures/goods/paper-3.png', open: 'orderreport' },
        { name: 'Чатын загвар', group: 'Бүртгэл', icon: 'pictures/goods/screen-1.png', open: 'chatexample' },
      ],
    },
  },
  menu: [
    { under: 'Борлуулалт', name: 'Борлуулалтын хяналт', icon: 'fa-tachometer', open: 'salesdashboard' },
    { name: 'Шинжилгээ', icon: 'fa-area-chart', open: 'analytics' },
  ],
  english: {
    'Сарын борлуулалт': 'Sales by month',
    'Харилцагчийн төрлөөр': 'Sales by kind of customer',
    'Менежерийн борлуулалт': 'Sales by manager',
    'Хугацаандаа төлсөн дүн': 'Share of invoices paid',
    'Үзлэгийн дүгнэлт': 'Results of inspections',
    'Хөгжүүлж буй график': 'Chart under construction',
    'Борлуулалтын хяналт': 'Sales dashboard',
    Шинжилгээ: 'Analytics',
    График: 'Charts',
    'Чатын загвар': 'Example of a chat',
  },
}
