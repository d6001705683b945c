import { articles } from './articles'
import { cards } from './cards'
import type { Contents } from './columns'
import { entries } from './entries'
import { forms } from './forms'
import { lists } from './lists'
import { pages } from './pages'
import { plainRows } from './plainRows'
import { work } from './work'

/** Believable records for the templates, by name and position. */
export const contents: Contents = {
  ...plainRows,
  ...lists,
  ...cards,
  ...forms,
  ...articles,
  ...entries,
  ...work,
  ...pages,
}
