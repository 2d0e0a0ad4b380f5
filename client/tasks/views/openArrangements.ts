import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Opened {
  list: RecordOf<'List'>
  /** Where the person's own view of it is kept: see `useTaskViewPreferences`. */
  scope: string
}

/** Opens the saved arrangements of a list. */
export const openArrangements = createDialog<Opened>(() => import('#client/tasks/views/SavedArrangements.tsx'))
