/*
 * Builds the start page, a desk for sales and the menu that leads to them. `counted` is the single
 * source of the key figures: its names and codes fill the `figure` table, while its SQL becomes
 * the branches of one CASE that the `figures` list evaluates for each row. The two layout strings
 * go to the lists as `widgetconfig`, and their positions '1' and '2' correspond to the `at`
 * numbers of the columns. They hold expressions such as FontSize[14], so they are not JSON and
 * must stay text. The home page, tabs and menu refer to lists and forms by name only, many of them
 * defined in other areas.
 */
import type { Area } from '../definitions.ts'
import { isSold } from './sold.ts'

/** "Good day" and the name of who has signed in, without a card around them. */
const greeting = `{
  type: 'list',
  renderNoPositionFields: '0',
  bodyStyle: { paddingHorizontal: 20 },
  itemStyle: { width: '100%', paddingTop: 10 },
  showFields: [
    { position: '1', datatype: 'text', rendertype: 'text', rowItemCount: 1, style: { fontSize: FontSize[14], color: '#616E7C' } },
    {
      position: '2', datatype: 'text', rendertype: 'text', rowItemCount: 1,
      style: {
        fontSize: FontSize[24],
        color: '#1F2933',
        fontFamily: Fonts.nunitoExtraBold
      },
    },
  ],
}`

/** Two figures to a line. */
const figures = `{
  type: 'grid',
  colWidth: '50%',
  renderNoPositionFields: '0',
  bodyStyle: { paddingHorizontal: 15 },
  itemStyle: { backgroundColor: '#fff', borderRadius: 10, padding: 14, marginHorizontal: 5, marginBottom: 10 },
  showFields: [
    {
      position: '1', datatype: 'text', rendertype: 'text', rowItemCount: 1,
      style: {
        fontSize: FontSize[22],
        color: Colors.DEFAULT_COLOR,
        fontFamily: Fonts.nunitoExtraBold
      },
    },
    { position: '2', datatype: 'text', rendertype: 'text', rowItemCount: 1, style: { fontSize: FontSize[13], color: '#616E7C' } },
  ],
}`

/**
 * since(30) gives date('now', '-30 days'), worked out by SQLite when the query runs, so the span
 * moves along with the calendar. Pass a positive whole number: the minus sign is already in the
 * text, and a second one would make the modifier invalid and the date NULL.
 */
const since = (days: number) => `date('now', '-${days} days')`
/**
 * Each key is the code stored in the `figure` table. Each SQL must give a single value that can
 * stand after THEN, hence the brackets around the subqueries. For `sold`, a total of 12345678 is
 * divided by 1000000.0 and printed as '12.3 ' before the unit; the decimal divisor avoids
 * whole-number division, and `coalesce` turns the NULL sum of no orders into 0.0. `orders` and
 * `sold` both leave out cancelled orders through `isSold`. For `leaves`, BETWEEN includes the
 * first and the last day.
 */
const counted: Record<string, [name: string, sql: string]> = {
  sold: [
    '30 хоногийн борлуулалт',
    `(SELECT printf('%.1f ', coalesce(sum(o.total), 0) / 1000000.0) FROM salesorder o
      WHERE ${isSold('o')} AND o.orderdate >= ${since(30)}) || say('сая ₮')`,
  ],
  orders: [
    '7 хоногийн захиалга',
    `(SELECT count(*) FROM salesorder o WHERE ${isSold('o')} AND o.orderdate >= ${since(7)})`,
  ],
  customers: ['Нийт харилцагч', '(SELECT count(*) FROM customer)'],
  leaves: ['Өнөөдөр чөлөөтэй', `(SELECT count(*) FROM leave WHERE date('now') BETWEEN startdate AND enddate)`],
}
/**
 * Yields pieces such as WHEN 'customers' THEN (SELECT count(*) FROM customer), which the `figures`
 * list joins with spaces into a CASE over t.code. There is no ELSE, so a row whose code is missing
 * from `counted` shows NULL. The codes are put between single quotes as they are and must not
 * contain one. The text is put together once, when the module loads; the counting happens with
 * each query.
 */
const figure = Object.entries(counted).map(([code, [, sql]]) => `WHEN '${code}' THEN ${sql}`)

/**
 * Used for the first three entries under the home menu; the others are written out without a
 * `position`. `as const` keeps the literal type 'horizontal', which would otherwise widen to
 * string.
 */
const tab = (name: string, open: string, icon: string) => ({ name, open, icon, position: 'horizontal' as const })

/** What somebody sees first in the morning, and the desk of who sells. */
export const startpage: Area = {
  tables: {
    figure: {
      columns: { code: 'text', name: 'text' },
      words: ['name'],
      // Stores only code and name; the figures themselves are never saved. A new entry in
      // `counted` gets its CASE branch at once, but it appears in the list only when the table has
      // a row with its code.
      seed: () => Object.entries(counted).map(([code, [name]]) => ({ code, name })),
    },
  },
  lists: {
    greeting: {
      title: 'Мэндчилгээ',
      table: 'employee',
      mine: 'id',
      columns: {
        hello: { label: 'Мэндчилгээ', at: 1, sql: "say('Өдрийн мэнд')" },
        name: { label: 'Нэр', at: 2 },
        id: { filter: 'silent' },
      },
      style: { widgetconfig: greeting },
    },
    figures: {
      title: 'Тоон үзүүлэлт',
      table: 'figure',
      columns: {
        figure: { label: 'Тоо', at: 1, sql: `CASE t.code ${figure.join(' ')} END` },
        name: { label: 'Нэр', at: 2 },
      },
      style: { widgetconfig: figures },
    },
    buyers: {
      title: 'Харилцагч',
      table: 'customer',
      theme: 'DV_theme81',
      sort: 'name asc',
      press: [{ open: 'customerfile', give: { customerid: 'id' } }],
      columns: {
        kindname: { label: 'Төрөл', at: 2, of: 'kindid.name' },
        name: { label: 'Нэр', at: 1, filter: 'always' },
      },
    },
  },
  layouts: {
    lastweek: {
      title: 'Борлуулалт өдрөөр',
      charts: [{ title: 'Сая ₮', list: 'solddays', labels: 'day', values: 'millions', diagram: 'line' }],
    },
  },
  pages: {
    home: {
      title: 'Товч тойм',
      sections: [
        { open: 'greeting' },
        { open: 'figures' },
        {
          open: 'toapprove',
          title: 'Надаас хүлээж буй',
          limit: 3,
          reload: true,
          more: { label: 'Бүгд', open: 'toapprove' },
        },
        { open: 'news', title: 'Мэдээ', limit: 2, more: { label: 'Бүгд', open: 'news' } },
        { open: 'mytasks', title: 'Миний ажил', limit: 4, reload: true, more: { label: 'Бүгд', open: 'mytasks' } },
        { open: 'lastweek', title: 'Борлуулалт өдрөөр' },
      ],
    },
  },
  workspaces: {
    salesdesk: {
      title: 'Борлуулалтын өрөө',
      theme: 'theme3',
      tabs: [
        { name: 'Захиалга', open: 'orders' },
        { name: 'Харилцагч', open: 'buyers' },
        { name: 'Ажил', open: 'mytasks' },
        { name: 'Гүйцэтгэл', open: 'targets' },
      ],
    },
  },
  menu: [
    { under: 'Ажил', name: 'Товч тойм', icon: 'fa-binoculars', open: 'home' },
    { under: 'Борлуулалт', name: 'Борлуулалтын өрөө', icon: 'fa-briefcase', open: 'salesdesk' },
    {
      name: 'Нүүр',
      icon: 'fa-home',
      first: true,
      children: [
        {
          name: 'Нүүр',
          open: 'home',
          children: [
            tab('Захиалга', 'orders', 'fa-list-alt'),
            tab('Миний ажил', 'mytasks', 'fa-check'),
            tab('Мэдээ', 'news', 'fa-newspaper-o'),
            { name: 'Надаас хүлээж буй', icon: 'fa-check-square', open: 'toapprove' },
            { name: 'Батлах худалдан авалт', icon: 'fa-check-circle', open: 'purchasestoapprove' },
            { name: 'Борлуулалтын өрөө', icon: 'fa-briefcase', open: 'salesdesk' },
            { name: 'Борлуулалтын хяналт', icon: 'fa-tachometer', open: 'salesdashboard' },
            { name: 'Барааны эргэлт', icon: 'fa-line-chart', open: 'salescharts' },
            { name: 'Борлуулалтын тайлан', icon: 'fa-bar-chart', open: 'orderreport' },
            { name: 'Ажилтнууд', icon: 'fa-users', open: 'employees' },
            { name: 'Ажлын үнэлгээ', icon: 'fa-star-half-o', open: 'appraisals' },
            { name: 'Жилийн үнэлгээ', icon: 'fa-trophy', open: 'yearreviews' },
            { name: 'Багийн үнэлгээ', icon: 'fa-sitemap', open: 'teamreviews' },
            { name: 'Чөлөө хүсэх', icon: 'fa-calendar-plus-o', open: 'leave.insert' },
            { name: 'Миний чөлөө', icon: 'fa-paper-plane', open: 'ownleaves' },
            { name: 'Мэдээ бичих', icon: 'fa-bullhorn', open: 'ownnews' },
            { name: 'Ажлын орчны судалгаа', icon: 'fa-comments', open: 'survey.insert' },
            { name: 'Цалингийн мэдээлэл', icon: 'fa-lock', open: 'salaries', password: '1234' },
          ],
        },
      ],
    },
  ],
  english: {
    Мэндчилгээ: 'Greeting',
    'Тоон үзүүлэлт': 'Figures',
    'Өдрийн мэнд': 'Good day',
    'сая ₮': 'M ₮',
    '30 хоногийн борлуулалт': 'Sold in 30 days',
    '7 хоногийн захиалга': 'Orders in 7 days',
    'Өнөөдөр чөлөөтэй': 'On leave today',
    'Нийт харилцагч': 'Customers',
    'Борлуулалтын өрөө': 'Sales desk',
    Нүүр: 'Home',
    'Товч тойм': 'At a glance',
  },
}
