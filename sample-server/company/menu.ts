import type { MenuEntry } from '../definitions.ts'

/** Areas add entries of their own. */
export const menu: MenuEntry[] = [
  { name: 'Өнөөдрийн маршрут', icon: 'fa-map-signs', open: 'round' },
  {
    name: 'Борлуулалт',
    icon: 'fa-shopping-cart',
    cards: 'last',
    children: [
      { name: 'Захиалга', icon: 'fa-list-alt', open: 'orders', position: 'horizontal' },
      { name: 'Харилцагч', icon: 'fa-address-book', open: 'customers', position: 'horizontal' },
      { name: 'Нэхэмжлэх', icon: 'fa-file-text', open: 'invoices', position: 'horizontal' },
      { name: 'Каталог', icon: 'fa-shopping-basket', open: 'catalog', right: 'orders' },
      { name: 'Шинэ захиалга', icon: 'fa-plus-circle', open: 'order.insert' },
      { name: 'Лавлах захиалга', icon: 'fa-phone', open: 'ordercalls', right: 'customers' },
      { name: 'Гүйцэтгэл', icon: 'fa-pie-chart', open: 'targets' },
      { name: 'Борлуулалтын тайлан', icon: 'fa-bar-chart', open: 'orderreport' },
    ],
  },
  {
    name: 'Бараа, агуулах',
    icon: 'fa-cubes',
    cards: 'first',
    children: [
      { name: 'Бараа', icon: 'fa-cube', open: 'products', position: 'horizontal' },
      { name: 'Үлдэгдэл', icon: 'fa-archive', open: 'stock', position: 'horizontal' },
      { name: 'Хөдөлгөөн', icon: 'fa-exchange', open: 'stockmoves', position: 'horizontal' },
      { name: 'Бараа тоолох', icon: 'fa-barcode', open: 'stockcount.insert' },
      { name: 'Тооллого', icon: 'fa-check-square-o', open: 'stockcounts' },
      { name: 'Дуусаж буй бараа', icon: 'fa-exclamation-triangle', open: 'lowstock' },
      { name: 'Барааны зураг', icon: 'fa-th-large', open: 'productcards' },
      { name: 'Шинэ бараа', icon: 'fa-star', open: 'newproducts' },
      { name: 'Ангилал', icon: 'fa-sitemap', open: 'categories' },
      { name: 'Ангиллын мод', icon: 'fa-indent', open: 'categorytree' },
      { name: 'Үзлэг', icon: 'fa-clipboard', open: 'inspections' },
      { name: 'Нийлүүлэгч', icon: 'fa-truck', open: 'suppliers' },
    ],
  },
  {
    name: 'Хүсэлт',
    icon: 'fa-paper-plane',
    cards: 'last',
    children: [
      { name: 'Чөлөө', icon: 'fa-plane', open: 'leaves', position: 'horizontal' },
      { name: 'Миний чөлөө', icon: 'fa-user-circle-o', open: 'ownleaves' },
      { name: 'Худалдан авалт', icon: 'fa-credit-card', open: 'purchases', position: 'horizontal' },
      { name: 'Надаас хүлээж буй', icon: 'fa-check-square', open: 'toapprove', position: 'horizontal' },
    ],
  },
  {
    name: 'Ажил',
    icon: 'fa-tasks',
    cards: 'last',
    children: [
      { name: 'Миний ажил', icon: 'fa-check', open: 'mytasks', position: 'horizontal' },
      {
        name: 'Шинэ уулзалт',
        icon: 'fa-microphone',
        open: 'visit.insert',
        position: 'horizontal',
        // Raised among the others.
        more: { menutheme: 'MB_special' },
      },
      { name: 'Бүх ажил', icon: 'fa-list', open: 'tasks', position: 'horizontal' },
    ],
  },
  { name: 'Ажилтнууд', icon: 'fa-users', open: 'employees' },
  { name: 'Мэдээ', icon: 'fa-newspaper-o', open: 'news' },
  { name: 'Чөлөө хүсэх', icon: 'fa-calendar-plus-o', open: 'leave.insert' },
  { name: 'Цалингийн мэдээлэл', icon: 'fa-lock', open: 'salaries', password: '1234' },
  {
    name: 'Талбарын загвар',
    icon: 'fa-th-list',
    children: [
      { name: 'Бичих', icon: 'fa-pencil', open: 'writingfields' },
      { name: 'Сонгох', icon: 'fa-check-square', open: 'choosingfields' },
      { name: 'Харуулах', icon: 'fa-eye', open: 'showingfields' },
    ],
  },
]
