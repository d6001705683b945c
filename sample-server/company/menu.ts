import type { MenuEntry } from '../definitions.ts'

export const menu: MenuEntry[] = [
  {
    name: 'Борлуулалт',
    icon: 'fa-shopping-cart',
    children: [
      { name: 'Захиалга', icon: 'fa-list-alt', open: 'orders', position: 'horizontal' },
      { name: 'Харилцагч', icon: 'fa-address-book', open: 'customers', position: 'horizontal' },
      { name: 'Нэхэмжлэх', icon: 'fa-file-text', open: 'invoices', position: 'horizontal' },
      { name: 'Каталог', icon: 'fa-shopping-basket', open: 'catalog' },
      { name: 'Гүйцэтгэл', icon: 'fa-pie-chart', open: 'targets' },
      { name: 'Борлуулалтын тайлан', icon: 'fa-bar-chart', open: 'orderreport' },
      { name: 'Шинэ захиалга', icon: 'fa-plus-circle', open: 'order.insert' },
    ],
  },
  {
    name: 'Бараа, агуулах',
    icon: 'fa-cubes',
    children: [
      { name: 'Бараа', icon: 'fa-cube', open: 'products' },
      { name: 'Барааны зураг', icon: 'fa-th-large', open: 'productcards' },
      { name: 'Шинэ бараа', icon: 'fa-star', open: 'newproducts' },
      { name: 'Ангилал', icon: 'fa-sitemap', open: 'categories' },
      { name: 'Ангиллын мод', icon: 'fa-indent', open: 'categorytree' },
      { name: 'Үлдэгдэл', icon: 'fa-archive', open: 'stock' },
      { name: 'Үзлэг', icon: 'fa-clipboard', open: 'inspections' },
      { name: 'Нийлүүлэгч', icon: 'fa-truck', open: 'suppliers' },
    ],
  },
  {
    name: 'Хүсэлт',
    icon: 'fa-paper-plane',
    children: [
      { name: 'Чөлөө', icon: 'fa-plane', open: 'leaves' },
      { name: 'Худалдан авалт', icon: 'fa-credit-card', open: 'purchases' },
      { name: 'Надаас хүлээж буй', icon: 'fa-check-square', open: 'toapprove' },
    ],
  },
  {
    name: 'Ажил',
    icon: 'fa-tasks',
    children: [
      { name: 'Миний ажил', icon: 'fa-check', open: 'mytasks' },
      { name: 'Бүх ажил', icon: 'fa-list', open: 'tasks' },
    ],
  },
  { name: 'Ажилтнууд', icon: 'fa-users', open: 'employees' },
  { name: 'Мэдээ', icon: 'fa-newspaper-o', open: 'news' },
  {
    name: 'Талбарын загвар',
    icon: 'fa-th-list',
    children: [
      { name: 'Бичих', icon: 'fa-pencil', open: 'writingfields' },
      { name: 'Сонгох', icon: 'fa-check-square', open: 'choosingfields' },
      { name: 'Харуулах', icon: 'fa-eye', open: 'showingfields' },
    ],
  },
  { name: 'Чөлөө хүсэх', icon: 'fa-calendar-plus-o', open: 'leave.insert' },
  { name: 'Цалингийн мэдээлэл', icon: 'fa-lock', open: 'salaries', password: '1234' },
]
