/*
 * Records when employees come and go, and shows them their times. A press on one of the two
 * buttons of checkin runs note in the app, which tests the place, puts the column name into step
 * and saves; check then admits the step and complete writes it to the row of that employee and
 * day. The forms stand on the employee table, so they read the day's times through subqueries
 * instead of columns of their own. Those subqueries and complete must agree on what day it is,
 * which is why both go by date as presence.day holds it.
 */
import type { Area, FormField } from '../definitions.ts'
import { day, maker } from './made.ts'

/** The office, and how near to it somebody has come to work. */
const office = { at: '47.9178,106.9176', metres: 200 }

/**
 * Looks up one time of the current day for the employee in t, and cuts '08:47:12' to '08:47'. It
 * yields NULL when there is no row yet or the column is empty, which orDash then turns into a
 * dash. Without 'localtime' SQLite would take the day in UTC, and at 07:30 in a zone eight hours
 * ahead that is still yesterday.
 */
const today = (column: string) =>
  `(SELECT substr(p.${column}, 1, 5) FROM presence p WHERE p.employeeid = t.id AND p.day = date('now', 'localtime'))`
/** Templates write 00:00 for what is empty: nobody has left at midnight. */
const orDash = (time: string) => `coalesce(${time}, '–')`
/**
 * Takes the difference in days, turns it into seconds and lets strftime print these as a time of
 * day. From 09:00 to 17:30 is 30600 seconds, which reads as 08:30. Both times must belong to one
 * day, with until not before from. If either is NULL the result is NULL, too.
 */
const hours = (from: string, until: string) =>
  `strftime('%H:%M', (julianday(${until}) - julianday(${from})) * 86400, 'unixepoch')`

/**
 * Makes a field that only shows something, with its value computed by SQL. The text has to be an
 * expression, so fixed words need quotes inside the string, as in "'09:00'". Spreading false adds
 * nothing, so a field without extras has no key more at all instead of an empty object.
 */
const read = (label: string, at: number, sql: string, more = {}): FormField => ({
  label,
  at,
  sql,
  type: 'label',
  ...(Object.keys(more).length > 0 && { more }),
})
/**
 * Takes the first position in both forms below, which is why their other fields count from 2. Both
 * use this same object, so a change here shows in both.
 */
const band: FormField = { label: 'Зураг', type: 'file', at: 1, sql: 'NULL' }

/** Coming to work and leaving it: on the spot, with one press. */
export const presence: Area = {
  tables: {
    presence: {
      columns: { employeeid: { ref: 'employee' }, day: 'date', camein: 'time', wentout: 'time' },
      display: 'day',
      index: ['employeeid'],
      // Makes a row for each pair of employee and workday. It reads the employees through rows, so
      // these must be there before it runs.
      seed: (rows) => {
        const { between } = maker(71)
        const two = (value: number) => String(value).padStart(2, '0')
        // getDay gives 0 for Sunday and 6 for Saturday, and both leave 0 when divided by 6, so the
        // filter drops weekends. Offsets run from -1 to -28; 0 is left out, so no row is made for
        // the day of seeding.
        const workdays = Array.from({ length: 28 }, (_, back) => day(-back - 1)).filter(
          (each) => new Date(each).getDay() % 6,
        )
        return rows('employee').flatMap(({ id }) =>
          workdays.map((each) => {
            // Minutes before or after nine: -25 becomes 08:35, and 7 becomes 09:07. The early ones
            // lie between 35 and 59 and so need no padding.
            const minutes = between(-25, 12)
            return {
              employeeid: id,
              day: each,
              camein: minutes < 0 ? `08:${60 + minutes}` : `09:${two(minutes)}`,
              wentout: `18:${two(between(0, 45))}`,
            }
          }),
        )
      },
    },
  },
  lists: {
    presencedays: {
      title: 'Миний ирц',
      table: 'presence',
      theme: 'DV_theme81',
      mine: 'employeeid',
      sort: 'day desc',
      columns: {
        day: { label: 'Өдөр', at: 1, filter: 'silent' },
        span: { label: 'Цаг', at: 2, sql: "substr(t.camein, 1, 5) || ' – ' || coalesce(substr(t.wentout, 1, 5), '')" },
        worked: { label: 'Ажилласан', at: 3, sql: orDash(hours('t.camein', 't.wentout')) },
        camein: { sql: orDash('substr(t.camein, 1, 5)') },
        wentout: { sql: orDash('substr(t.wentout, 1, 5)') },
      },
    },
  },
  forms: {
    checkin: {
      title: 'Ирц бүртгэх',
      table: 'employee',
      own: true,
      modes: ['update'],
      theme: 'BP_theme72',
      // Far enough to see where the work area ends.
      options: '{latitudeDelta: 0.005, longitudeDelta: 0.005}',
      message: 'Ирц бүртгэгдлээ',
      fields: {
        band,
        moment: read('Огноо', 2, "datetime('now', 'localtime')", { iconname: 'fa-calendar' }),
        office: read('Ажлын байр', 3, "say('Төв оффис')", { iconname: 'fa-map-marker' }),
        from: read('Ирэх цаг', 4, "'09:00'"),
        until: read('Явах цаг', 5, "'18:00'"),
        hours: read('Ажиллах', 6, "'08:00'"),
        camein: read('Ирсэн', 7, orDash(today('camein'))),
        wentout: read('Явсан', 8, orDash(today('wentout'))),
        worked: read(
          'Ажилласан',
          9,
          orDash(hours(today('camein'), `coalesce(${today('wentout')}, time('now', 'localtime'))`)),
        ),
        around: { label: 'Газрын зураг', type: 'coordinate', render: 'map', at: 10 },
        come: { label: 'Ирсэн', type: 'button', at: 11 },
        leave: { label: 'Явсан', type: 'button', at: 12 },
        step: {},
      },
      functions: `function note(step) {
  // This says by itself why nobody knows where the employee is.
  if (getUserLocationRealTime() == '') return;
  if (checkUserLocationInPosition()) {
    [step] = step;
    clickButton('save');
  } else {
    alert('Та ажлын байрандаа алга', 'warning');
  }
}`,
      load: `hideButton('save');
setLocationNotification('${office.at}', ${office.metres}, 'Ирц', 'Та ажилдаа ирлээ', 'Та ажлаас явлаа', '', '', '');`,
      change: `[come].change() {
  note('camein');
}
[leave].change() {
  note('wentout');
}`,
      // complete puts step into its SQL as a column name, where a placeholder cannot stand, so
      // nothing but these two names may get through.
      check: ({ step }) => (step === 'camein' || step === 'wentout' ? undefined : 'Ирсэн, явсны алийг бүртгэх вэ?'),
      // Keeps one row per employee and day. The first arrival stays, while each later departure
      // replaces the one before: leaving at 12:10 and again at 18:20 stores 18:20.
      complete: ({ step }, { employeeid, now, find, change }) => {
        const [date, time] = now.split(' ')
        // With no row for the day known is undefined, and the press creates one, whichever button
        // it was. If that was wentout, camein is still empty and a later arrival may fill it.
        const [known] = find('SELECT id, camein FROM presence WHERE employeeid = ? AND day = ?', employeeid, date)
        if (!known) change(`INSERT INTO presence (employeeid, day, ${step}) VALUES (?, ?, ?)`, employeeid, date, time)
        // An employee who comes back after lunch has come in the morning.
        else if (step === 'wentout' || !known.camein)
          change(`UPDATE presence SET ${step} = ? WHERE id = ?`, time, known.id)
      },
    },
    mytimes: {
      title: 'Миний ирц',
      table: 'employee',
      own: true,
      modes: ['update'],
      theme: 'BP_theme33',
      fields: {
        band,
        day: { label: 'Өдөр', type: 'date', at: 2, sql: "date('now', 'localtime')" },
        camein: read('Ирсэн', 3, orDash(today('camein'))),
        wentout: read('Явсан', 4, orDash(today('wentout'))),
        worked: read('Ажилласан', 5, orDash(hours(today('camein'), today('wentout')))),
      },
      load: "hideButton('save');",
      change: `[day].change() {
  var times = getdataviewparam('PRESENCEDAYS', 'day@day');
  [camein] = times.camein || '–';
  [wentout] = times.wentout || '–';
  [worked] = times.worked || '–';
}`,
    },
  },
  pages: {
    mydays: {
      title: 'Миний ирц',
      sections: [
        { open: 'mytimes.update', reload: true },
        { open: 'presencedays', title: 'Сүүлийн өдрүүд', limit: 10, reload: true },
      ],
    },
  },
  menu: [
    {
      name: 'Ирц',
      icon: 'fa-map-marker',
      children: [
        { name: 'Ирц бүртгэх', icon: 'fa-map-marker', open: 'checkin.update', position: 'horizontal' },
        { name: 'Миний ирц', icon: 'fa-clock-o', open: 'mydays', position: 'horizontal' },
      ],
    },
  ],
  english: {
    Ирц: 'Attendance',
    'Ирц бүртгэх': 'Check in or out',
    'Миний ирц': 'My attendance',
    'Ирц бүртгэгдлээ': 'Your time was noted',
    'Ажлын байр': 'Place of work',
    'Төв оффис': 'Head office',
    'Ирэх цаг': 'Starts',
    'Явах цаг': 'Ends',
    Ажиллах: 'Hours',
    Ирсэн: 'Came',
    Явсан: 'Went',
    Ажилласан: 'Worked',
    Өдөр: 'Day',
    'Сүүлийн өдрүүд': 'Last days',
    'Та ажлын байрандаа алга': 'You are not at your place of work',
    'Та ажилдаа ирлээ': 'You have come to work',
    'Та ажлаас явлаа': 'You have left work',
    'Ирсэн, явсны алийг бүртгэх вэ?': 'Did you come, or leave?',
  },
}
