/*
 * Declares departments, employees and their salaries, with the lists and read-only forms that show
 * them. The rows start from two arrays, and position links them: a person names a department by
 * its number in the first array. Salaries are then worked out from the employee rows, so the
 * tables have to be filled in the order department, employee, salary. Both forms show the same
 * fields, and the one for the signed-in person differs by its own settings.
 */
import type { Area, FormField } from '../definitions.ts'
import { day, maker } from './made.ts'

/**
 * The order matters: people below refer to a department by its position, counted from 1. Add new
 * ones at the end, or renumber the people.
 */
const departments = [
  ['Удирдлага', 'UD'],
  ['Борлуулалтын алба', 'BA'],
  ['Худалдан авалтын алба', 'HA'],
  ['Агуулах, тээвэр', 'AT'],
  ['Санхүүгийн алба', 'SA'],
  ['Хүний нөөцийн алба', 'HN'],
  ['Засвар үйлчилгээ', 'ZU'],
  ['Мэдээлэл технологи', 'MT'],
]

/** Surname, name, woman or man, department (from 1), position. */
const people: [string, string, 'э' | 'р', number, string][] = [
  ['Батмөнх', 'Энхтуяа', 'э', 1, 'Гүйцэтгэх захирал'],
  ['Дорж', 'Сараа', 'э', 2, 'Борлуулалтын албаны дарга'],
  ['Цэрэндорж', 'Номин', 'э', 2, 'Борлуулалтын менежер'],
  ['Мөнхбаяр', 'Тэмүүлэн', 'р', 2, 'Борлуулалтын менежер'],
  ['Ганзориг', 'Анударь', 'э', 2, 'Борлуулалтын менежер'],
  ['Лхагвасүрэн', 'Билгүүн', 'р', 2, 'Худалдааны төлөөлөгч'],
  ['Баасанжав', 'Солонго', 'э', 2, 'Худалдааны төлөөлөгч'],
  ['Нямдорж', 'Отгонбаяр', 'р', 3, 'Худалдан авалтын албаны дарга'],
  ['Сүхбаатар', 'Мишээл', 'э', 3, 'Худалдан авалтын мэргэжилтэн'],
  ['Даваадорж', 'Эрдэнэбат', 'р', 3, 'Гаалийн мэргэжилтэн'],
  ['Пүрэвжав', 'Баярмаа', 'э', 4, 'Агуулахын эрхлэгч'],
  ['Чулуунбат', 'Төгөлдөр', 'р', 4, 'Нярав'],
  ['Ганболд', 'Мөнх-Эрдэнэ', 'р', 4, 'Жолооч'],
  ['Батсайхан', 'Ууганбаяр', 'р', 4, 'Жолооч'],
  ['Жаргалсайхан', 'Оюунчимэг', 'э', 5, 'Ерөнхий нягтлан бодогч'],
  ['Энхболд', 'Сарангэрэл', 'э', 5, 'Нягтлан бодогч'],
  ['Түмэнжаргал', 'Дөлгөөн', 'р', 5, 'Санхүүгийн шинжээч'],
  ['Баттулга', 'Нарантуяа', 'э', 6, 'Хүний нөөцийн менежер'],
  ['Алтангэрэл', 'Хулан', 'э', 6, 'Сургалтын мэргэжилтэн'],
  ['Гантөмөр', 'Бат-Оргил', 'р', 7, 'Сервисийн ахлах инженер'],
  ['Сандагдорж', 'Энхжин', 'э', 7, 'Үйлчилгээний зохицуулагч'],
  ['Бямбасүрэн', 'Тэлмэн', 'р', 7, 'Засварын инженер'],
  ['Очирбат', 'Жавхлан', 'р', 7, 'Засварын инженер'],
  ['Эрдэнэчимэг', 'Мөнгөнцэцэг', 'э', 8, 'Системийн администратор'],
  ['Цогтбаяр', 'Ирмүүн', 'р', 8, 'Програм хөгжүүлэгч'],
  ['Равдан', 'Гэрэлмаа', 'э', 1, 'Бичиг хэргийн ажилтан'],
]

/**
 * Gives the month that lies count months before the current one, as year-month text in local time.
 */
const monthBack = (count: number) => {
  const date = new Date()
  // Moves to the first of the month before the month changes. On the 31st, going back to a month
  // of 30 days would otherwise spill over into the next one: 31 May less one month would come out
  // as May again.
  date.setDate(1)
  // A negative month is fine here, since Date carries it into the year before: in February (1), a
  // count of 3 gives -2, which is November.
  date.setMonth(date.getMonth() - count)
  // getMonth counts from 0, hence the 1 added. The leading zero keeps text order equal to time
  // order, which the salaries list needs when it sorts by month.
  return `${date.getFullYear()}-${String(date.getMonth() + 1).padStart(2, '0')}`
}

/**
 * Both forms below hold this same object, so a change to a field shows in the employee card and in
 * one's own.
 */
const shown: Record<string, FormField> = {
  picture: {
    label: 'Зураг',
    render: 'avatar',
    more: { style: { width: 96, height: 96, borderRadius: 48 } },
  },
  fullname: { label: 'Нэр', more: { iconname: 'fa-user' } },
  positionname: { label: 'Албан тушаал', more: { iconname: 'fa-briefcase' } },
  departmentid: { label: 'Алба', more: { iconname: 'fa-building' } },
  phone: { label: 'Утас', more: { iconname: 'fa-phone', pressable: '1', onPress: 'open-call' } },
  email: { label: 'И-мэйл', more: { iconname: 'fa-envelope', pressable: '1', onPress: 'open-email' } },
  birthday: { label: 'Төрсөн өдөр', more: { iconname: 'fa-birthday-cake' } },
  startdate: { label: 'Ажилд орсон', more: { iconname: 'fa-calendar' } },
}

export const employees: Area = {
  tables: {
    department: {
      columns: { name: 'text', code: 'text' },
      words: ['name'],
      // Keeps the order of the array, which the employee seed relies on when it picks a department
      // by index.
      seed: () => departments.map(([name, code]) => ({ name, code })),
    },
    employee: {
      columns: {
        lastname: 'text',
        name: 'text',
        fullname: 'text',
        gender: 'text',
        departmentid: { ref: 'department' },
        positionname: 'text',
        phone: 'text',
        workphone: 'text',
        email: 'text',
        birthday: 'date',
        startdate: 'date',
        picture: 'file',
      },
      display: 'fullname',
      words: ['gender', 'positionname'],
      choice: {
        theme: 'DV_theme94',
        columns: {
          picture: { label: 'Зураг', at: 1 },
          name: { label: 'Нэр', at: 2, of: 'fullname', filter: 'always' },
          positionname: { label: 'Албан тушаал', at: 3 },
        },
      },
      // Needs the department rows first. A department number outside the list would find no row,
      // and reading its id would throw.
      seed: (rows) => {
        const { between, phone } = maker(7)
        // The place of a person also gives the work number, mail address and picture: the first
        // gets 1200, 1 and 1.png. Inserting someone in the middle shifts these for everybody
        // after, and the appraisals pick managers from positions 0, 1 and 3. The full name is the
        // first letter of the surname, a dot and the name, so a surname cannot be empty. Birthdays
        // count a year as 365 days: 30 years and 100 days give day(-11050).
        return people.map(([lastname, name, gender, department, positionname], place) => ({
          lastname,
          name,
          fullname: `${lastname[0]}.${name}`,
          gender: gender === 'э' ? 'Эмэгтэй' : 'Эрэгтэй',
          departmentid: rows('department')[department - 1].id,
          positionname,
          phone: phone(),
          workphone: `7011 ${1200 + place}`,
          email: `ajiltan${place + 1}@altangobi.mn`,
          birthday: day(-365 * between(23, 58) - between(0, 364)),
          startdate: day(-between(40, 4200)),
          picture: `pictures/people/${place + 1}.png`,
        }))
      },
    },
    salary: {
      columns: {
        employeeid: { ref: 'employee' },
        month: 'text',
        gross: 'money',
        tax: 'money',
        net: 'money',
      },
      display: 'month',
      seed: (rows) => {
        const { between } = maker(3)
        // flatMap joins the six rows of each person into one flat list.
        return rows('employee').flatMap((person) => {
          // Drawn once per person, outside the inner loop, so the pay stays the same in all six
          // months.
          const gross = between(16, 62) * 100_000
          // back runs from 0 to 5, so the months are the six before the current one, which itself
          // has no row.
          return Array.from({ length: 6 }, (_, back) => {
            // Rounded to a whole amount. Net is then what remains, so tax and net add up to gross
            // exactly: 2,000,000 gives 410,000 and 1,590,000.
            const tax = Math.round(gross * 0.205)
            return { employeeid: person.id, month: monthBack(back + 1), gross, tax, net: gross - tax }
          })
        })
      },
    },
  },
  lists: {
    employees: {
      title: 'Ажилтнууд',
      table: 'employee',
      theme: 'DV_theme88',
      sort: 'fullname asc',
      press: [{ open: 'employee.view' }],
      columns: {
        picture: { label: 'Зураг', at: 1 },
        departmentname: { label: 'Алба', at: 2, of: 'departmentid.name' },
        fullname: { label: 'Нэр', at: 3, filter: 'always' },
        positionname: { label: 'Албан тушаал', at: 4 },
        // The buttons in the rows call this number, and save the person as a contact.
        employeemobile: { of: 'phone' },
        employeeemail: { of: 'email' },
        firstname: { of: 'name' },
        lastname: {},
        departmentid: { label: 'Алба', filter: 'always' },
      },
    },
    salaries: {
      title: 'Цалингийн мэдээлэл',
      table: 'salary',
      theme: 'DV_theme81',
      mine: 'employeeid',
      sort: 'month desc',
      columns: {
        month: { label: 'Сар', at: 1 },
        gross: { label: 'Үндсэн цалин', at: 2 },
        net: { label: 'Гарт олгох', at: 3, total: 'sum' },
      },
    },
  },
  forms: {
    employee: {
      title: 'Ажилтан',
      table: 'employee',
      modes: ['view'],
      viewtheme: 'BP_theme45',
      fields: shown,
    },
    /** A press on one's own name in the side menu leads here. */
    me: {
      id: '1681184131215327',
      title: 'Миний мэдээлэл',
      table: 'employee',
      modes: ['view'],
      viewtheme: 'BP_theme45',
      open: true,
      own: true,
      fields: shown,
    },
  },
}
