import { buildModel } from '../model.ts'
import { customers } from './customers.ts'
import { employees } from './employees.ts'
import { menu } from './menu.ts'
import { users } from './users.ts'

/** The areas by the names that rights use. */
export const company = () => buildModel({ employees, users, customers }, menu)
