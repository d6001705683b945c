import type { MenuEntry } from '../definitions.ts'

export const menu: MenuEntry[] = [
  {
    name: 'Борлуулалт',
    icon: 'fa-shopping-cart',
    children: [{ name: 'Харилцагч', icon: 'fa-address-book', list: 'customers' }],
  },
  { name: 'Харилцагч бүртгэх', icon: 'fa-user-plus', form: 'customer.insert' },
]
