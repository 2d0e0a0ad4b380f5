import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface ArrangedPlace extends Pick<RecordOf<'View'>, 'scope_type' | 'scope_id'> {
  /** In which workspace it lies, if that may be another than the open one. */
  workspaceId?: string | null
  /** What is arranged, as "list:" with the id of a list. */
  scopeKey: string
  /** Where the person's own view of it is kept: see `useTaskViewPreferences`. */
  scope: string
  /** The saved view that shows the tasks, if it is one. Others that are saved there have its filters too. */
  view?: RecordOf<'View'>
}

/** Opens the saved arrangements of a place in which tasks stand. */
export const openArrangements = createDialog<ArrangedPlace>(() => import('#client/tasks/views/SavedArrangements.tsx'))
