/*
 * Gathers the company's areas into one object and turns them, with the menu, into the server's
 * model. Nothing is built on import: the work waits until company() is called, and each call does
 * it again. The shorthand keys make an import's name the area's name, so renaming an import here
 * also renames the area for rights. An area that is imported but left out of the object reaches
 * neither learnEnglish nor buildModel through this function.
 */
import type { Area } from '../definitions.ts'
import { buildModel } from '../model.ts'
import { controls } from './controls.ts'
import { customers } from './customers.ts'
import { damages } from './damages.ts'
import { dashboards } from './dashboards.ts'
import { deliveries } from './deliveries.ts'
import { department } from './department.ts'
import { documents } from './documents.ts'
import { employees } from './employees.ts'
import { learnEnglish } from './english.ts'
import { equipment } from './equipment.ts'
import { fieldwork } from './fieldwork.ts'
import { inspections } from './inspections.ts'
import { invoices } from './invoices.ts'
import { menu } from './menu.ts'
import { news } from './news.ts'
import { notices } from './notices.ts'
import { orders } from './orders.ts'
import { overviews } from './overviews.ts'
import { presence } from './presence.ts'
import { products } from './products.ts'
import { reminders } from './reminders.ts'
import { requests } from './requests.ts'
import { restock } from './restock.ts'
import { returns } from './returns.ts'
import { reviews } from './reviews.ts'
import { rounds } from './rounds.ts'
import { startpage } from './startpage.ts'
import { stock } from './stock.ts'
import { survey } from './survey.ts'
import { tasks } from './tasks.ts'
import { traces } from './traces.ts'
import { training } from './training.ts'
import { trips } from './trips.ts'
import { users } from './users.ts'
import { warehouse } from './warehouse.ts'

/** The areas by the names that rights use. */
const areas = {
  employees,
  users,
  traces,
  customers,
  products,
  stock,
  orders,
  invoices,
  requests,
  tasks,
  reminders,
  news,
  inspections,
  equipment,
  damages,
  fieldwork,
  rounds,
  controls,
  overviews,
  startpage,
  notices,
  dashboards,
  warehouse,
  restock,
  returns,
  department,
  reviews,
  training,
  survey,
  trips,
  presence,
  deliveries,
  documents,
}

export const company = () => {
  // Wording is learned before the model is built. An area may leave english out, as inspections
  // and notices do, and then learnEnglish is handed undefined.
  for (const { english } of Object.values<Area>(areas)) learnEnglish(english)
  return buildModel(areas, menu)
}
