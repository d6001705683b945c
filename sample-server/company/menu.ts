import type { MenuEntry } from '../definitions.ts'

export const menu: MenuEntry[] = [
  {
    name: 'Борлуулалт',
    icon: 'fa-shopping-cart',
    children: [
      { name: 'Захиалга', icon: 'fa-list-alt', list: 'orders', position: 'horizontal' },
      { name: 'Харилцагч', icon: 'fa-address-book', list: 'customers', position: 'horizontal' },
      { name: 'Нэхэмжлэх', icon: 'fa-file-text', list: 'invoices', position: 'horizontal' },
      { name: 'Каталог', icon: 'fa-shopping-basket', list: 'catalog' },
      { name: 'Гүйцэтгэл', icon: 'fa-pie-chart', list: 'targets' },
      { name: 'Борлуулалтын тайлан', icon: 'fa-bar-chart', list: 'orderreport' },
      { name: 'Шинэ захиалга', icon: 'fa-plus-circle', form: 'order.insert' },
    ],
  },
  {
    name: 'Бараа, агуулах',
    icon: 'fa-cubes',
    children: [
      { name: 'Бараа', icon: 'fa-cube', list: 'products' },
      { name: 'Барааны зураг', icon: 'fa-th-large', list: 'productcards' },
      { name: 'Шинэ бараа', icon: 'fa-star', list: 'newproducts' },
      { name: 'Ангилал', icon: 'fa-sitemap', list: 'categories' },
      { name: 'Ангиллын мод', icon: 'fa-indent', list: 'categorytree' },
      { name: 'Үлдэгдэл', icon: 'fa-archive', list: 'stock' },
      { name: 'Үзлэг', icon: 'fa-clipboard', list: 'inspections' },
      { name: 'Нийлүүлэгч', icon: 'fa-truck', list: 'suppliers' },
    ],
  },
  {
    name: 'Хүсэлт',
    icon: 'fa-paper-plane',
    children: [
      { name: 'Чөлөө', icon: 'fa-plane', list: 'leaves' },
      { name: 'Худалдан авалт', icon: 'fa-credit-card', list: 'purchases' },
      { name: 'Надаас хүлээж буй', icon: 'fa-check-square', list: 'toapprove' },
    ],
  },
  {
    name: 'Ажил',
    icon: 'fa-tasks',
    children: [
      { name: 'Миний ажил', icon: 'fa-check', list: 'mytasks' },
      { name: 'Бүх ажил', icon: 'fa-list', list: 'tasks' },
    ],
  },
  { name: 'Ажилтнууд', icon: 'fa-users', list: 'employees' },
  { name: 'Мэдээ', icon: 'fa-newspaper-o', list: 'news' },
  {
    name: 'Талбарын загвар',
    icon: 'fa-th-list',
    children: [
      { name: 'Бичих', icon: 'fa-pencil', list: 'writingfields' },
      { name: 'Сонгох', icon: 'fa-check-square', list: 'choosingfields' },
      { name: 'Харуулах', icon: 'fa-eye', list: 'showingfields' },
    ],
  },
  { name: 'Чөлөө хүсэх', icon: 'fa-calendar-plus-o', form: 'leave.insert' },
  { name: 'Цалингийн мэдээлэл', icon: 'fa-lock', list: 'salaries', password: '1234' },
]
