/*
 * Defines tasks with their workflow, priorities, a personal list, a list of all tasks and the
 * forms to edit or reassign them. The workflow's codes steer the rest: the lists compare with
 * 'done' to choose between update and view, to refuse reassigning and to decide what is late.
 * `reassign` receives the ids of the ticked rows from the button in `tasks` and sets one new
 * employee for them. The sample tasks have due dates on both sides of today, so open, finished and
 * overdue ones can all occur.
 */
import type { Area, Row } from '../definitions.ts'
import { day, maker } from './made.ts'

/**
 * Drawn at random for 120 sample tasks, so the same title occurs many times; nothing may treat a
 * title as unique.
 */
const titles = [
  'Харилцагчтай уулзах',
  'Үнийн санал бэлтгэх',
  'Гэрээ шинэчлэх',
  'Тооллого хийх',
  'Хүргэлтийн маршрут гаргах',
  'Авлага тулгах',
  'Сайтын мэдээлэл шинэчлэх',
  'Шинэ ажилтанд зааварчилгаа өгөх',
  'Машины үзлэг хийлгэх',
  'Сарын тайлан илгээх',
]

export const tasks: Area = {
  workflows: {
    task: {
      todo: { name: 'Хийх', color: '#377CD6', action: 'Хийх болгох', next: ['doing', 'done'] },
      doing: { name: 'Хийж байна', color: '#E08A1E', action: 'Эхлэх', next: ['done', 'todo'] },
      done: { name: 'Дууссан', color: '#2E9C6A', action: 'Дуусгах', next: ['todo'] },
    },
  },
  tables: {
    priority: {
      columns: { name: 'text' },
      words: ['name'],
      choice: { columns: {}, sort: 'id asc' },
      // The order counts: the choice is sorted by id, so with ids given in this order the most
      // urgent comes first.
      seed: () => ['Яаралтай', 'Энгийн', 'Хойшлуулж болох'].map((name) => ({ name })),
    },
    task: {
      columns: {
        title: 'text',
        customerid: { ref: 'customer' },
        orderid: { ref: 'salesorder' },
        employeeid: { ref: 'employee' },
        priorityid: { ref: 'priority' },
        duedate: 'date',
        starttime: 'time',
        isremind: 'flag',
        statusid: { ref: 'taskstatus' },
        note: 'text',
      },
      display: 'title',
      // Needs the other tables filled first: at least four employees, three task statuses, a
      // priority and a customer. Reading `id` of a row that isn't there throws.
      seed: (rows) => {
        const { one, between, upTo } = maker(88)
        // Every second task, at the odd places, gets a customer. Places divisible by four, 30 of
        // the 120, go to the employee at position 3, so this one surely has tasks to show in
        // `mytasks`; the others are drawn from all employees.
        return Array.from({ length: 120 }, (_, place): Row => {
          // Days from today, used for both date and status so that they agree. A task at -10 gets
          // the third status, the finished one if the statuses follow the workflow's order. From
          // -3 on it gets the first or second, so one at -2 is still open and counts as late.
          const due = between(-40, 25)
          // Hours are padded to two digits, so 9 with '30' gives '09:30' and not '9:30'.
          // `isremind` is stored as the text '0' or '1', the form in which the task form's script
          // compares it.
          return {
            title: one(titles),
            customerid: place % 2 ? one(rows('customer')).id : null,
            orderid: null,
            employeeid: place % 4 ? one(rows('employee')).id : rows('employee')[3].id,
            priorityid: one(rows('priority')).id,
            duedate: day(due),
            starttime: `${String(between(9, 17)).padStart(2, '0')}:${one(['00', '30'])}`,
            isremind: String(upTo(2)),
            statusid: rows('taskstatus')[due < -3 ? 2 : upTo(2)].id,
            note: null,
          }
        })
      },
    },
  },
  lists: {
    mytasks: {
      title: 'Миний ажил',
      table: 'task',
      theme: 'DV_theme77',
      mine: 'employeeid',
      group: 'wfmstatusname',
      sort: 'turn asc',
      form: 'task',
      workflow: 'task',
      press: [
        { open: 'task.update', when: "wfmstatuscode != 'done'" },
        { open: 'task.view', when: "wfmstatuscode == 'done'" },
      ],
      columns: {
        priorityname: { label: 'Эрэмбэ', at: 1, of: 'priorityid.name' },
        title: { label: 'Ажил', at: 2, filter: 'always' },
        duedate: { label: 'Хугацаа', at: 3, more: { iconname: 'fa-calendar' } },
        // Without the seconds that a time has. The theme has a word of its own for what is empty, which must not get into the
        // form's field.
        begins: {
          label: 'Цаг',
          at: 4,
          type: 'string',
          sql: "coalesce(nullif(t.starttime, ''), '–')",
          more: { iconname: 'fa-clock' },
        },
        wfmstatusname: {},
        // What is to be done first stands first, what was done last follows.
        turn: {
          sql: `(SELECT count(*) FROM taskstatus s WHERE s.id < t.statusid) * 1e8 +
            julianday(t.duedate) * (SELECT CASE s.code WHEN 'done' THEN -1 ELSE 1 END FROM taskstatus s WHERE s.id = t.statusid)`,
        },
      },
    },
    tasks: {
      title: 'Бүх ажил',
      table: 'task',
      theme: 'DV_theme45',
      sort: 'duedate desc',
      form: 'task',
      tickable: true,
      buttons: [
        {
          label: 'Хариуцагч солих',
          form: 'reassign.update',
          icon: 'fa-user-plus',
          style: 'blue',
          give: { id: 'id' },
          when: "wfmstatuscode != 'done'#Дууссан ажлын хариуцагчийг солихгүй",
        },
      ],
      columns: {
        title: { label: 'Ажил', at: 1, filter: 'always' },
        customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
        employeename: { label: 'Хариуцагч', at: 3, of: 'employeeid.fullname', more: { iconname: 'fa-user' } },
        duedate: { label: 'Хугацаа', at: 4, more: { iconname: 'fa-calendar' } },
        wfmstatusname: { of: 'statusid.name' },
        wfmstatuscode: { of: 'statusid.code' },
        employeeid: { label: 'Хариуцагч', filter: 'always', choose: 'popup' },
        statusid: { label: 'Төлөв', filter: 'always', choose: 'label' },
        late: {
          label: 'Хугацаа хэтэрсэн',
          type: 'boolean',
          filter: 'always',
          // Filters compare texts.
          sql: `CAST(t.duedate < date('now') AND
            (SELECT code FROM taskstatus s WHERE s.id = t.statusid) != 'done' AS TEXT)`,
        },
      },
    },
  },
  forms: {
    reassign: {
      title: 'Хариуцагч солих',
      table: 'task',
      modes: ['update'],
      many: 'tasks',
      fields: {
        employeeid: { label: 'Шинэ хариуцагч', required: true, choose: 'popup' },
        tasks: {
          label: 'Ажил',
          rows: 'task',
          theme: 'DV_theme81',
          fields: {
            title: { label: 'Ажил', at: 1, of: 'title' },
            employeename: { label: 'Хариуцагч', at: 2, of: 'employeeid.fullname' },
          },
        },
      },
    },
    task: {
      remarks: true,
      title: 'Ажил',
      titles: { insert: 'Шинэ ажил' },
      table: 'task',
      viewtheme: 'BP_theme24',
      again: true,
      message: 'Ажил хадгалагдлаа',
      fields: {
        title: { label: 'Ажлын нэр', required: true },
        customerid: { label: 'Харилцагч', choose: 'popup' },
        orderid: { label: 'Холбогдох захиалга', choose: 'popup', narrow: { customerid: 'customerid' } },
        employeeid: { label: 'Хариуцагч', required: true, default: 'sessionemployeeid' },
        priorityid: { label: 'Эрэмбэ', choose: 'label', more: { lookupStyle: { labelnameshow: '1' } } },
        duedate: { label: 'Хугацаа', required: true, default: 'sysdate', width: 50 },
        starttime: { label: 'Эхлэх цаг', width: 50 },
        isremind: { label: 'Сануулга авах', default: '1' },
        note: { label: 'Тэмдэглэл', type: 'description' },
      },
      change: `[isremind].change() {
  if ([isremind] == '1') { [starttime].required(); } else { [starttime].nonrequired(); }
}`,
    },
  },
}
