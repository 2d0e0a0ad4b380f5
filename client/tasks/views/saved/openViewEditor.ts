import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Edited {
  view: RecordOf<'View'>
  /** Is called with the view as it was saved, before the dialog closes. */
  onSaved?: (view: RecordOf<'View'>) => unknown
}

export const openViewEditor = createDialog<Edited>(() => import('#client/tasks/views/saved/ViewEditorDialog.tsx'))
