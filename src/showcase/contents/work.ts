import { button, type Column, type Columns, type Contents, choice, options } from './columns'

const months = options('12-р сар', '11-р сар', '10-р сар')
const band: Column = ['Зураг', '']

const atWork: Columns = {
  1: band,
  2: [{ labelname: 'Огноо', iconname: 'fa-calendar' }, '2026-12-23 08:52:10'],
  3: [{ labelname: 'Байршил', iconname: 'fa-map-marker-alt' }, 'Төв оффис, Сүхбаатар дүүрэг'],
  4: ['Ирэх', '09:00'],
  5: ['Явах', '18:00'],
  6: ['Ажиллах', '08:00'],
  7: ['Ирсэн', '08:52'],
  8: ['Явсан', ''],
  9: ['Ажилласан', '00:00'],
  10: ['Газрын зураг', ''],
}
const figures: Columns = {
  1: [{ labelname: 'Ажилласан', iconname: 'fa-clock' }, '152'],
  2: [{ labelname: 'Хоцорсон', iconname: 'fa-exclamation-circle' }, '2'],
  3: [{ labelname: 'Илүү цаг', iconname: 'fa-plus' }, '14'],
}

/** Records for forms of the working day. */
export const work: Contents = {
  TimeAttendance: { ...atWork, 11: button('Явсан'), 12: ['Төлөвлөсөн байршил', ''] },
  BPtheme72: { ...atWork, 11: button('Ирсэн'), 12: button('Явсан'), 13: ['Төлөвлөсөн байршил', ''] },
  MyAttendance: {
    1: band,
    2: [{ labelname: 'Өдөр', datatype: 'date' }, '2026-12-23'],
    3: ['Ирсэн', '08:52'],
    4: ['Явсан', '18:10'],
    5: ['Ажилласан', '08:18'],
  },
  BPtheme90: {
    1: band,
    2: choice('Ажилтан'),
    3: choice('Сар', months),
    4: ['Төлөвлөсөн', '168'],
    5: ['Ажилласан', '152'],
    6: ['Газрын зураг', ''],
  },
  BPtheme96: {
    1: ['Ирэх', '09:00'],
    2: ['Явах', '18:00'],
    3: ['Ажиллах', '08:00'],
    4: ['Ирсэн', '08:52'],
    5: ['Явсан', '18:10'],
    6: ['Ажилласан', '08:18'],
    7: ['Газрын зураг', ''],
  },
  BPtheme95: figures,
  BPtheme100: { ...figures, 4: ['Газрын зураг', ''] },
  BPtheme115: {
    1: ['Огноо', '2026.12.23, Лхагва'],
    2: ['', ''],
    3: ['Ирэх', '09:00'],
    4: ['Явах', '18:00'],
    5: [{ labelname: 'Гүйцэтгэл', datatype: 'chart' }, '86'],
    6: ['Явсан', '18:10:22'],
    7: ['Хоцорсон', '+2'],
    8: ['Ирсэн', '08:52:10'],
    9: ['Ажиллах', '08:00'],
    10: ['Ажилласан', '08:18:12'],
  },
  BPtheme117: { 1: ['Ажлын байр', '47.9189|106.9176'] },
}
