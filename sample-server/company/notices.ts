/*
 * Declares the table of messages to users, which starts empty; nothing here writes rows or shows
 * them.
 */
import type { Area } from '../definitions.ts'

/** What users were told of. */
export const notices: Area = {
  tables: {
    notice: {
      columns: {
        userid: { ref: 'user' },
        text: 'text',
        form: 'text',
        recordid: 'whole',
        createddate: 'datetime',
        isread: 'flag',
      },
      display: 'text',
      seed: () => [],
    },
  },
}
