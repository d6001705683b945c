import type { Area } from '../definitions.ts'
import { structureOf } from '../metadata/ids.ts'
import { day } from './made.ts'

/** Table, and who said what: place of the user key, text, time. */
const talks: [string, [number, string, string][]][] = [
  [
    'salesorder',
    [
      [1, 'Харилцагч өглөө 10 цагаас өмнө хүлээж авна гэсэн.', '09:12'],
      [0, 'Ойлголоо, эхний машинд ачуулъя.', '09:40'],
    ],
  ],
  ['purchase', [[1, 'Хоёр өөр нийлүүлэгчийн үнийг хавсаргана уу.', '14:05']]],
]

/** What the server's own commands keep beside the records of any area. */
export const traces: Area = {
  tables: {
    /** Who changed the status of which record. */
    statuslog: {
      columns: {
        tablename: 'text',
        recordid: 'number',
        statusname: 'text',
        statuscolor: 'text',
        description: 'text',
        employeeid: { ref: 'employee' },
        createddate: 'datetime',
      },
      display: 'statusname',
      index: ['recordid'],
      seed: () => [],
    },
    comment: {
      columns: {
        structureid: 'text',
        recordid: 'number',
        parentid: { ref: 'comment' },
        commenttext: 'text',
        userkeyid: { ref: 'userkey' },
        createddate: 'datetime',
      },
      display: 'commenttext',
      index: ['recordid'],
      // The latest records have been talked about.
      seed: (rows) =>
        talks.flatMap(([table, said]) =>
          rows(table)
            .slice(-6)
            .flatMap(({ id }) =>
              said.map(([key, commenttext, hour]) => ({
                structureid: structureOf(table),
                recordid: id,
                parentid: null,
                commenttext,
                userkeyid: rows('userkey')[key].id,
                createddate: `${day(-1)} ${hour}:00`,
              })),
            ),
        ),
    },
    /** Stored files, linked to a record once that is saved. */
    attachment: {
      columns: {
        structureid: 'text',
        recordid: 'number',
        filename: 'text',
        filesize: 'text',
        fileextension: 'text',
        physicalpath: 'text',
        isphoto: 'flag',
        createddate: 'date',
      },
      display: 'filename',
      index: ['recordid'],
      seed: () => [],
    },
    /** The requests whose steps are followed, and which record did which step. */
    steplog: { columns: { indicatorid: 'text', recordid: 'number' }, display: 'indicatorid', seed: () => [] },
    steplink: {
      columns: { sourceid: 'number', structureid: 'text', recordid: 'number' },
      display: 'structureid',
      index: ['sourceid'],
      seed: () => [],
    },
    menupassword: { columns: { menuid: 'text', password: 'text' }, display: 'menuid', seed: () => [] },
    passwordrequest: {
      columns: { username: 'text', phone: 'text', createddate: 'date' },
      display: 'username',
      seed: () => [],
    },
  },
  forms: {
    passwordrequest: {
      id: '16842316051849',
      title: 'Нууц үг сэргээх',
      table: 'passwordrequest',
      modes: ['insert'],
      open: true,
      button: 'Илгээх',
      message: 'Таны утсанд шинэ нууц үг илгээлээ',
      fields: {
        username: { label: 'Нэвтрэх нэр', required: true },
        phone: { label: 'Утасны дугаар', required: true },
      },
      check: ({ username, phone }, { find }) => {
        const sql =
          'SELECT u.id FROM user u JOIN employee e ON e.id = u.employeeid WHERE u.username = ? AND e.phone = ?'
        return find(sql, username, phone).length ? undefined : 'Нэвтрэх нэр, утасны дугаар таарахгүй байна'
      },
      complete: (request) => {
        request.createddate = day()
      },
    },
    /** The profile screen shows these fields. */
    myinfo: {
      id: '1519364852296628',
      title: 'Миний мэдээлэл',
      table: 'employee',
      modes: ['insert'],
      open: true,
      fields: {
        // The app has an icon for each place in this row.
        email: { label: 'И-мэйл' },
        phone: { label: 'Утас' },
        workphone: { label: 'Ажлын утас' },
        gender: { label: 'Хүйс' },
        departmentid: { label: 'Алба' },
        birthday: { label: 'Төрсөн өдөр' },
        startdate: { label: 'Ажилд орсон өдөр' },
        positionname: { label: 'Албан тушаал' },
      },
      check: () => 'Мэдээллээ хүний нөөцийн албаар засуулна уу',
    },
  },
}
