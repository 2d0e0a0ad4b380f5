import { refusal } from '#server/core/errors.ts'

export const statusInUse = refusal(409, 'STATUS_IN_USE', 'Tasks still use these statuses.')
export const statusWorkflowConflict = refusal(
  409,
  'STATUS_WORKFLOW_CONFLICT',
  'Somebody has changed these statuses in the meantime. Please look at them again.',
)
export const taskPriorityInUse = refusal(409, 'TASK_PRIORITY_IN_USE', 'Tasks still use these priorities.')
