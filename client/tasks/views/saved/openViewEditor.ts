import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export const openViewEditor = createDialog<{ view: RecordOf<'View'> }>(
  () => import('#client/tasks/views/saved/ViewEditorDialog.tsx'),
)
