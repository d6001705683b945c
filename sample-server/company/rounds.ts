/*
 * Defines an area for customer visits: a `stop` table with made-up visits, two lists of the
 * signed-in employee's visits for today, and forms to carry a visit out. The fragments above
 * `rounds` are shared, so both lists read the same `state` and open the same forms by it. A visit
 * moves from 'ahead' to 'there' once `camein` is set and to 'done' once `wentout` is set. On the
 * stop form the scripts turn a signature or a press of [leave] into `step`; then `check` judges
 * the save and `complete` writes the departure. Shown texts are also the keys of `english`, so
 * both must change together.
 */
import type { Area, FormField, Press, Row } from '../definitions.ts'
import { day, maker } from './made.ts'

/**
 * The chosen text itself is stored in `stop.aim`, not a code. Rewording an entry therefore needs
 * the same change in `english` and leaves rows already stored with the old words.
 */
const aims = [
  'Шинэ бараа танилцуулах',
  'Захиалга авах',
  'Тавиур шалгах',
  'Төлбөрийн хуваарь тохирох',
  'Санал гомдол барагдуулах',
]
/**
 * The length sets how many visits a seller gets per day. Keep the minutes below 45: the seed puts
 * the departure in the same hour at a minute drawn from 45 to 59, so '13:30:00' may end at
 * '13:52:00', but a start at '13:50:00' could end before it began.
 */
const times = ['09:30:00', '11:00:00', '13:30:00', '15:00:00', '16:30:00']

/**
 * `of` is a column of the stop or a path through a reference: 'customerid.name' goes by
 * `customerid` to the customer's name. Fields that need SQL, such as `camein`, are written out
 * instead.
 */
const read = (label: string, of: string): FormField => ({ label, of, type: 'label', render: 'labelValue' })
/**
 * '09:30:00' becomes '09:30' and NULL becomes '–'. The form's `load` script compares [camein] with
 * that very dash to choose which button to hide, so the sign must be the same in both places.
 * `column` goes into the SQL as it stands.
 */
const clock = (column: string) => `coalesce(substr(t.${column}, 1, 5), '–')`
/**
 * The default is the text '0', matching the '1' and '0' that the seed writes to the flag columns.
 */
const ticked = (label: string): FormField => ({ label, default: '0' })
/**
 * The order of the branches matters: a finished visit has both times, so testing `camein` first
 * would report it as 'there'. With `camein` '09:30:00' and `wentout` NULL the result is 'there'.
 */
const state = `CASE WHEN t.wentout IS NOT NULL THEN 'done' WHEN t.camein IS NOT NULL THEN 'there' ELSE 'ahead' END`
/**
 * SQLite's date('now') alone is the UTC date; 'localtime' makes the day change at the server's own
 * midnight.
 */
const isToday = "t.visitday = date('now', 'localtime')"
/**
 * The two conditions exclude each other and cover all three states: 'ahead' and 'there' open for
 * update, 'done' only for viewing. A list that uses this must have a `state` column.
 */
const press: Press[] = [
  { open: 'stop.update', when: "state != 'done'" },
  { open: 'stop.view', when: "state == 'done'" },
]

/** The day of who visits customers: whom, when and what for; what is checked there, and who signs for it. */
export const rounds: Area = {
  tables: {
    stop: {
      columns: {
        employeeid: { ref: 'employee' },
        customerid: { ref: 'customer' },
        visitday: 'date',
        visittime: 'time',
        aim: 'text',
        camein: 'time',
        wentout: 'time',
        isfull: 'flag',
        ispriced: 'flag',
        isfresh: 'flag',
        shelves: 'file',
        note: 'text',
        signature: 'text',
      },
      display: 'aim',
      words: ['aim'],
      index: ['employeeid'],
      // Takes the employees at positions 3 and 4 and gives each 67 days of 5 visits, 335 rows.
      // With fewer employees `slice` simply yields fewer sellers.
      seed: (rows) => {
        const { one, between } = maker(52)
        // At least one customer must have a coordinate, or the remainder by zero below finds no
        // customer and reading `id` throws. With 20 such customers, place 4 of the second seller
        // takes (28 + 3) % 20 = 11.
        const placed = rows('customer').filter(({ coordinate }) => coordinate)
        // Two who sell, from last week until two months ahead.
        return rows('employee')
          .slice(3, 5)
          .flatMap(({ id }, seller) =>
            Array.from({ length: 67 * times.length }, (_, place): Row => {
              // Places 0 to 4 give -7, place 35 gives 0, which is today, and the last place, 334,
              // gives 59.
              const ahead = Math.floor(place / times.length) - 7
              const time = times[place % times.length]
              // Today's visits count as not yet over whatever the hour, so they start without
              // times, ticks or signature.
              const isOver = ahead < 0
              const checked = isOver ? '1' : '0'
              return {
                employeeid: id,
                customerid: placed[(place * 7 + seller * 3) % placed.length].id,
                visitday: day(ahead),
                visittime: time,
                aim: one(aims),
                camein: isOver ? time : null,
                wentout: isOver ? `${time.slice(0, 2)}:${between(45, 59)}:00` : null,
                isfull: checked,
                ispriced: checked,
                isfresh: checked,
                shelves: null,
                note: null,
                signature: isOver ? 'pictures/signatures/1.png' : null,
              }
            }),
          )
      },
    },
  },
  lists: {
    todaystops: {
      title: 'Өнөөдрийн уулзалт',
      table: 'stop',
      theme: 'DV_theme77',
      mine: 'employeeid',
      where: isToday,
      sort: 'visittime asc',
      press,
      columns: {
        aim: { label: 'Зорилго', at: 1 },
        customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
        visittime: { label: 'Цаг', at: 3, type: 'string', sql: clock('visittime'), more: { iconname: 'fa-clock' } },
        statename: {
          label: 'Төлөв',
          at: 4,
          sql: `say(CASE ${state} WHEN 'done' THEN 'Дууссан' WHEN 'there' THEN 'Тэнд байна' ELSE 'Очоогүй' END)`,
          more: { iconname: 'fa-map-marker' },
        },
        state: { sql: state },
      },
    },
    todaymap: {
      title: 'Өнөөдрийн газрын зураг',
      table: 'stop',
      mine: 'employeeid',
      where: isToday,
      sort: 'visittime asc',
      style: { detaultviewer: 'gmap', jsonconfig: '{latitudeDelta: 0.06, longitudeDelta: 0.16}' },
      press,
      columns: {
        // The theme takes the second line's sign from here.
        name: { label: 'Нэр', at: 1, of: 'customerid.name', more: { iconname: 'fa-clock' } },
        visittime: { label: 'Цаг', at: 2, type: 'string', sql: clock('visittime') },
        aim: { label: 'Зорилго', at: 3, more: { iconname: 'fa-flag' } },
        address: { label: 'Хаяг', at: 4, of: 'customerid.address', more: { iconname: 'fa-map-marker' } },
        coordinate: { label: 'Байршил', of: 'customerid.coordinate' },
        state: { sql: state },
      },
    },
  },
  forms: {
    stop: {
      title: 'Төлөвлөсөн уулзалт',
      table: 'stop',
      modes: ['update', 'view'],
      viewtheme: 'BP_theme38',
      message: 'Уулзалт хадгалагдлаа',
      fields: {
        customername: read('Харилцагч', 'customerid.name'),
        address: read('Хаяг', 'customerid.address'),
        aim: read('Уулзалтын зорилго', 'aim'),
        camein: { label: 'Ирсэн', type: 'label', render: 'labelValue', sql: clock('camein') },
        wentout: { label: 'Явсан', type: 'label', render: 'labelValue', sql: clock('wentout'), in: ['view'] },
        phone: {
          ...read('Утас', 'customerid.phone'),
          render: 'iconLabel',
          more: { iconname: 'fa-phone', pressable: '1', onPress: 'open-call' },
        },
        come: { label: 'Ирлээ', type: 'button', in: ['update'] },
        isfull: ticked('Тавиур дүүрэн'),
        ispriced: ticked('Үнийн шошго зөв'),
        isfresh: ticked('Хугацаа дууссан бараагүй'),
        shelves: { label: 'Тавиурын зураг', render: 'editImage', more: { fileextension: 'jpeg' } },
        note: { label: 'Тэмдэглэл', type: 'description' },
        signature: { label: 'Харилцагчийн гарын үсэг', type: 'signature' },
        leave: { label: 'Явлаа', type: 'button', in: ['update'] },
        step: { in: ['update'] },
      },
      load: `if ([camein] == '–') {
  [camein].hide();
  [leave].hide();
} else {
  [come].hide();
}`,
      // What is checked there comes next: the form stays open.
      change: `[come].change() {
  if (runprocessvalue('ARRIVAL_002', 'id@id', 'camein')) {
    [come].hide();
    if (![signature]) { [leave].show(); }
    refreshwillback();
  }
}
[signature].change() {
  if ([signature]) {
    [leave].hide();
    renameButton('save', 'Явлаа');
  } else {
    [leave].show();
    renameButton('save', '');
  }
}
[leave].change() {
  [leaves] = '1';
  clickButton('save');
}`,
      // With the signature, the visitor leaves. That she wanted to without one is no part of the next save.
      save: `[step] = [signature] ? '1' : [leaves];
[leaves] = '';`,
      // An empty `step` means an ordinary save, such as ticking the shelves, and nothing is
      // demanded. Otherwise the arrival is tested before the signature, so a signed visit without
      // an arrival still gets the message about arriving. The arrival is read from `before`, not
      // from the submitted values.
      check: ({ step, signature }, { before }) => {
        if (!step) return undefined
        if (!before?.camein) return 'Эхлээд ирснээ бүртгэнэ үү'
        return signature ? undefined : 'Харилцагчаар гарын үсэг зуруулна уу'
      },
      // Only a save with `step` sets the departure. An earlier `wentout` is kept, so saving again
      // doesn't move it; otherwise the time is the part of `now` after the space, '14:05:09' of
      // '2024-05-06 14:05:09'.
      complete: (stop, { now, before }) => {
        if (stop.step) stop.wentout = before?.wentout ?? now.split(' ')[1]
      },
    },
    arrival: {
      title: 'Ирлээ',
      table: 'stop',
      modes: ['update'],
      fields: { camein: { sql: clock('camein') } },
      // Keeps an arrival already recorded, so repeating the action doesn't change the time. The
      // stop form's `check` relies on this value before it lets a visitor leave.
      complete: (stop, { now, before }) => {
        stop.camein = before?.camein ?? now.split(' ')[1]
      },
    },
  },
  workspaces: {
    round: {
      title: 'Өнөөдрийн маршрут',
      tabs: [
        { name: 'Төлөвлөгөө', open: 'todaystops' },
        { name: 'Газрын зураг', open: 'todaymap' },
      ],
    },
  },
  english: {
    'Шинэ бараа танилцуулах': 'Show new products',
    'Захиалга авах': 'Take an order',
    'Тавиур шалгах': 'Check the shelves',
    'Төлбөрийн хуваарь тохирох': 'Agree on payments',
    'Санал гомдол барагдуулах': 'Settle a complaint',
    'Өнөөдрийн уулзалт': "Today's visits",
    'Өнөөдрийн газрын зураг': "Today's map",
    'Өнөөдрийн маршрут': "Today's round",
    'Төлөвлөсөн уулзалт': 'Planned visit',
    Төлөвлөгөө: 'Plan',
    'Тэнд байна': 'There now',
    Очоогүй: 'Ahead',
    'Уулзалт хадгалагдлаа': 'The visit was saved',
    Ирлээ: 'I have come',
    Явлаа: 'I am leaving',
    'Уулзалтын зорилго': 'Purpose',
    'Тавиур дүүрэн': 'Shelves are full',
    'Үнийн шошго зөв': 'Price tags are right',
    'Хугацаа дууссан бараагүй': 'Nothing is out of date',
    'Харилцагчийн гарын үсэг': "Customer's signature",
    'Эхлээд ирснээ бүртгэнэ үү': 'Please note first that you have come',
    'Харилцагчаар гарын үсэг зуруулна уу': 'Please let the customer sign',
  },
}
