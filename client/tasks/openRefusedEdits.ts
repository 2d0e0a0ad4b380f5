import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Shows what people have written and the server has refused, with what was half typed in the task that is named. */
export const openRefusedEdits = createDialog<{ draftsOf?: string }>(
  () => import('#client/tasks/refused/RefusedEditsDialog.tsx'),
)
