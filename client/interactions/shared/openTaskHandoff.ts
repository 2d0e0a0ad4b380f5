import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface TaskHandoff {
  /** Without one, the person chooses it there. */
  task?: RecordOf<'Task'>
  /** With whom to share it, if that is known already. */
  interactionId?: string
}

/** Sends a task to a connected workspace. */
export const openTaskHandoff = createDialog<TaskHandoff>(
  () => import('#client/interactions/work/InteractionHandoffDialog.tsx'),
)
