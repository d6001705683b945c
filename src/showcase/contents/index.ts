import { articles } from './articles'
import { cardContents } from './cards'
import type { Contents } from './columns'
import { entries } from './entries'
import { formContents } from './forms'
import { listContents } from './lists'
import { pages } from './pages'
import { plainRows } from './plainRows'
import { work } from './work'

/** Believable records for the templates, by name and position. */
export const contents: Contents = {
  ...plainRows,
  ...listContents,
  ...cardContents,
  ...formContents,
  ...articles,
  ...entries,
  ...work,
  ...pages,
}
