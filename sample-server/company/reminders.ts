import type { Area } from '../definitions.ts'
import { actionTypes, metaId } from '../metadata/ids.ts'

/** What waits for somebody. Each row names the list that it leads to, and what that is narrowed to. */
export const reminders: Area = {
  tables: {
    reminder: {
      columns: { name: 'text', target: 'text', given: 'text', isfixed: 'flag' },
      words: ['name'],
      seed: (rows) =>
        [
          {
            name: 'Төлөөгүй нэхэмжлэх',
            target: 'invoices',
            given: `stateid=${rows('paymentstate')[0].id}`,
            isfixed: '1',
          },
          { name: 'Эхлээгүй ажил', target: 'tasks', given: `statusid=${rows('taskstatus')[0].id}`, isfixed: '0' },
          { name: 'Дуусаж буй бараа', target: 'lowstock', given: '', isfixed: '0' },
        ].map((row) => ({ ...row, target: metaId(`list ${row.target}`) })),
    },
  },
  lists: {
    reminders: {
      title: 'Анхаарах зүйлс',
      table: 'reminder',
      theme: 'DV_theme81',
      press: [],
      style: { jsonconfig: "{showTitleOnList: '1', listTitle: 'Таныг хүлээж буй'}" },
      buttons: [
        {
          label: 'Устгах',
          form: 'reminder.delete',
          icon: 'fa-trash',
          style: 'btn-danger',
          give: { id: 'id' },
          confirm: true,
          advanced: "if (item.isfixed == '1') { return 'Энэ мөр бүх хүнд харагддаг тул устгах боломжгүй'; } return '';",
        },
      ],
      columns: {
        name: { label: 'Нэр', at: 1 },
        isfixed: {},
        metadataid: { of: 'target' },
        metatypeid: { sql: `'${actionTypes.list}'` },
        listmetadatacriteria: { of: 'given' },
      },
    },
  },
  forms: {
    reminder: { title: 'Анхаарах зүйл', table: 'reminder', modes: ['delete'], fields: { name: { label: 'Нэр' } } },
  },
  menu: [{ under: 'Ажил', name: 'Анхаарах зүйлс', icon: 'fa-bell', open: 'reminders' }],
  english: {
    'Анхаарах зүйлс': 'To look after',
    'Анхаарах зүйл': 'Reminder',
    'Таныг хүлээж буй': 'Waiting for you',
    'Төлөөгүй нэхэмжлэх': 'Unpaid invoices',
    'Эхлээгүй ажил': 'Tasks not begun',
    'Энэ мөр бүх хүнд харагддаг тул устгах боломжгүй': 'Everybody sees this one: it cannot be deleted',
  },
}
