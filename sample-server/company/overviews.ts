/*
 * Describes the company's start pages, dashboards and calendars as one nested object, whose lists
 * take their figures straight from SQL text. Lists come first in the chain: sections, tabs, charts
 * and calendars name a list, page or form as a string, and the menu names those in turn. So
 * pressing the sales board opens the page salesroom, which opens soldcategories, which runs the
 * query that soldBy wrote. The SQL helpers above the object run once, while the module loads, and
 * so must be declared before it. Renaming a list or a column means changing each string that
 * refers to it.
 */
import type { Area } from '../definitions.ts'
import { daysFilter } from './days.ts'
import { isSold } from './sold.ts'

/**
 * Writes the query for the sum of sold order lines; it runs nothing itself. The condition in what
 * may use l, o and p from the joins, and t, the row of the list around it: 'p.categoryid = t.id'
 * gives one sum per category. since is a SQLite date modifier with its sign, so on 31 March '-30
 * days' starts at 1 March, that day included. Both are pasted in as they stand, so they have to be
 * valid SQL. coalesce turns the NULL of a sum over no lines into 0, so a category without sales
 * still has a number to sort and chart by.
 */
const soldBy = (what: string, since: string) =>
  `SELECT coalesce(sum(l.amount), 0) FROM orderline l JOIN salesorder o ON o.id = l.orderid JOIN product p ON p.id = l.productid
    WHERE ${what} AND ${isSold('o')} AND o.orderdate >= date('now', '${since}')`

/**
 * The cities whose suppliers count as imports, as SQL text that goes between the parentheses of
 * IN. The single quotes belong to the text, and a further city needs its own quotes and a comma.
 * The spelling has to equal supplier.city exactly, as the suppliers in products.ts have it, or the
 * supplier drops out of the list imports. That list has one row for each supplier, not for each
 * city, so two suppliers in one city give two rows with the same label. The amount beside the city
 * is bought: a cost of 70000000 divided by 3500 and by 1000 shows as 20.
 */
const abroad = "'Хөх хот', 'Улаан-Үд', 'Сөүл'"
/** What the goods sold in 90 days had cost, in thousands of dollars. */
const bought = `(SELECT round(coalesce(sum(l.quantity * p.costprice), 0) / 3500 / 1000) FROM orderline l
  JOIN salesorder o ON o.id = l.orderid JOIN product p ON p.id = l.productid
  WHERE p.supplierid = t.id AND ${isSold('o')} AND o.orderdate >= date('now', '-90 days'))`

/** Pages that bring several screens together. */
export const overviews: Area = {
  lists: {
    latestorders: {
      title: 'Сүүлийн захиалга',
      table: 'salesorder',
      theme: 'DV_theme81',
      sort: 'ordernumber desc',
      press: [{ open: 'order.view' }],
      columns: {
        customername: { label: 'Харилцагч', at: 1, of: 'customerid.name' },
        ordernumber: { label: 'Дугаар', at: 2 },
        total: { label: 'Нийт дүн', at: 3 },
        customerid: { filter: 'silent' },
      },
    },
    soldcategories: {
      title: 'Ангиллын борлуулалт',
      table: 'productcategory',
      theme: 'DV_theme81',
      where: 't.id IN (SELECT categoryid FROM product)',
      sort: 'sold desc',
      columns: {
        name: { label: 'Ангилал', at: 1 },
        sold: { label: 'Борлуулалт', at: 3, type: 'bigdecimal', sql: soldBy('p.categoryid = t.id', '-30 days') },
        population: { sql: soldBy('p.categoryid = t.id', '-30 days') },
      },
    },
    /** What was sold on each day of the last week. */
    solddays: {
      title: 'Борлуулалт өдрөөр',
      table: 'salesorder',
      theme: 'DV_theme81',
      where: `t.id IN (SELECT max(o.id) FROM salesorder o
        WHERE ${isSold('o')} AND o.orderdate > date('now', '-7 days') GROUP BY o.orderdate)`,
      sort: 'orderdate asc',
      columns: {
        day: { label: 'Өдөр', at: 1, sql: "strftime('%m-%d', t.orderdate)" },
        millions: {
          label: 'Сая ₮',
          at: 3,
          sql: `(SELECT round(sum(o.total) / 1000000.0, 1) FROM salesorder o
            WHERE ${isSold('o')} AND o.orderdate = t.orderdate)`,
        },
      },
    },
    imports: {
      title: 'Импорт',
      table: 'supplier',
      theme: 'DV_theme81',
      where: `t.city IN (${abroad})`,
      columns: {
        city: { label: 'Хот', at: 1 },
        thousands: { label: 'Мянган $', at: 3, sql: bought },
      },
    },
    openwork: {
      title: 'Хийх ажлын тоо',
      table: 'employee',
      mine: 'id',
      columns: {
        count: {
          sql: "(SELECT count(*) FROM task k JOIN taskstatus s ON s.id = k.statusid WHERE k.employeeid = t.id AND s.code != 'done')",
        },
      },
    },
    openrequests: {
      title: 'Хүлээгдэж буй хүсэлтийн тоо',
      table: 'employee',
      mine: 'id',
      columns: {
        count: {
          sql: "(SELECT count(*) FROM leave l JOIN leavestatus s ON s.id = l.statusid WHERE l.approverid = t.id AND s.code = 'sent')",
        },
      },
    },
    leavedays: {
      title: 'Чөлөөний хуанли',
      table: 'leave',
      theme: 'DV_theme81',
      sort: 'startdate asc',
      press: [{ open: 'leave.view' }],
      columns: {
        picture: { label: 'Зураг', at: 1, of: 'employeeid.picture' },
        employeename: { label: 'Ажилтан', at: 2, of: 'employeeid.fullname' },
        startdate: { label: 'Эхлэх огноо', at: 3 },
        reason: { label: 'Шалтгаан', at: 4 },
        enddate: { label: 'Дуусах огноо', at: 6 },
        ...daysFilter('startdate', 'enddate'),
      },
    },
    workdays: {
      title: 'Ажлын хуанли',
      table: 'task',
      theme: 'DV_theme119',
      mine: 'employeeid',
      sort: 'duedate asc, starttime asc',
      press: [{ open: 'task.update' }],
      columns: {
        wfmstatusname: { label: 'Төлөв', at: 1, of: 'statusid.name' },
        title: { label: 'Ажил', at: 2 },
        priorityname: { label: 'Эрэмбэ', at: 3, of: 'priorityid.name' },
        starttime: { label: 'Эхлэх цаг', at: 4 },
        duedate: { label: 'Хугацаа', at: 5 },
        customername: { label: 'Харилцагч', at: 6, of: 'customerid.name' },
        // Where it stands in the calendar.
        begins: { at: 10, of: 'duedate' },
        wfmstatuscolor: { of: 'statusid.color' },
        ...daysFilter('duedate'),
      },
    },
  },
  pages: {
    today: {
      title: 'Өнөөдөр',
      style: { backgroundColor: '#F4F6F8' },
      sections: [
        { open: 'newproducts', title: 'Шинэ бараа' },
        { open: 'mytasks', title: 'Миний ажил', limit: 4, reload: true, more: { label: 'Бүгд', open: 'mytasks' } },
        {
          open: 'latestorders',
          title: 'Сүүлийн захиалга',
          limit: 5,
          reload: true,
          more: { label: 'Бүгд', open: 'orders' },
        },
        { menu: 'Хүсэлт/Бүгд', title: 'Хүсэлт' },
        { open: 'leave.insert', title: 'Чөлөө хүсэх' },
        { open: 'myday', title: 'Миний өдөр' },
        { open: 'news', title: 'Мэдээ', limit: 3 },
      ],
    },
    customerdesk: {
      title: 'Харилцагчийн тойм',
      sections: [
        { open: 'orders', title: 'Захиалга', limit: 3 },
        { open: 'invoices', title: 'Нэхэмжлэх', limit: 3 },
      ],
    },
    salesroom: {
      title: 'Борлуулалтын самбар',
      sections: [
        { open: 'targets', tab: 'Гүйцэтгэл', title: 'Борлуулалтын гүйцэтгэл' },
        { open: 'soldcategories', tab: 'Ангилал', title: 'Ангиллын борлуулалт' },
        { open: 'latestorders', tab: 'Захиалга', title: 'Сүүлийн захиалга', limit: 20 },
      ],
    },
  },
  workspaces: {
    customerfile: {
      title: 'Харилцагчийн хавтас',
      theme: 'theme5',
      tabs: [
        { name: 'Тойм', icon: 'fa-th-large', open: 'customerdesk' },
        { name: 'Мэдээлэл', icon: 'fa-address-card', open: 'customer.view' },
        { name: 'Захиалга', icon: 'fa-list-alt', open: 'orders', give: { customerid: 'id' } },
        // Narrowed by what the pressed row gives: the list knows that column.
        { name: 'Нэхэмжлэх', icon: 'fa-file-text', open: 'invoices' },
      ],
    },
    myday: {
      title: 'Миний өдөр',
      tabs: [
        { name: 'Ажил', open: 'mytasks', count: 'openwork' },
        { name: 'Хүсэлт', open: 'toapprove', count: 'openrequests' },
        { name: 'Шинэ ажил', open: 'task.insert' },
      ],
    },
  },
  layouts: {
    salescharts: {
      title: 'Барааны эргэлт',
      charts: [
        { title: 'Борлуулалт өдрөөр, сая ₮', list: 'solddays', labels: 'day', values: 'millions', diagram: 'line' },
        { title: 'Импорт хотоор', list: 'imports', labels: 'city', values: 'thousands', diagram: 'barChart' },
        { title: 'Ангиллын хувь', list: 'soldcategories', labels: 'name', values: 'sold', diagram: 'pieChart' },
      ],
    },
  },
  calendars: { leavecalendar: { title: 'Чөлөөний хуанли', list: 'leavedays', start: 'startdate', end: 'enddate' } },
  menu: [
    { under: 'Борлуулалт', name: 'Борлуулалтын самбар', icon: 'fa-columns', open: 'salesroom' },
    { under: 'Борлуулалт', name: 'Барааны эргэлт', icon: 'fa-line-chart', open: 'salescharts' },
    { under: 'Хүсэлт', name: 'Чөлөөний хуанли', icon: 'fa-calendar', open: 'leavecalendar' },
    { under: 'Ажил', name: 'Ажлын хуанли', icon: 'fa-calendar-check-o', open: 'workdays' },
    { under: 'Ажил', name: 'Миний өдөр', icon: 'fa-sun-o', open: 'myday' },
    { name: 'Өнөөдөр', icon: 'fa-home', open: 'today' },
  ],
  english: {
    Тойм: 'Overview',
    'Харилцагчийн тойм': 'Customer overview',
    'Хийх ажлын тоо': 'Open tasks',
    'Хүлээгдэж буй хүсэлтийн тоо': 'Requests waiting for me',
    'Сүүлийн захиалга': 'Latest orders',
    'Ангиллын борлуулалт': 'Sales by category',
    'Чөлөөний хуанли': 'Leave calendar',
    'Ажлын хуанли': 'Task calendar',
    Өнөөдөр: 'Today',
    Бүгд: 'All',
    'Борлуулалтын самбар': 'Sales board',
    'Харилцагчийн хавтас': 'Customer file',
    Мэдээлэл: 'Information',
    'Миний өдөр': 'My day',
    'Барааны эргэлт': 'Turnover of goods',
    'Борлуулалт өдрөөр': 'Sales by day',
    'Борлуулалт өдрөөр, сая ₮': 'Sales by day, ₮ million',
    'Сая ₮': '₮ million',
    'Мянган $': '$ thousand',
    Импорт: 'Imports',
    'Импорт хотоор': 'Imports by city',
    'Ангиллын хувь': 'Share of categories',
  },
}
