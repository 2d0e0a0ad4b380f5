import type { TaskEditRequest } from '#common/tasks/edits.ts'

/** The body of `POST /tasks/<id>/edits`, for a task as its sender saw it or for one that they have not seen. */
export const taskEdit = (
  patch: object,
  operation: TaskEditRequest['operation'] = 'update',
  seen: { record_revision?: string } = {},
): TaskEditRequest => ({
  mutation_id: crypto.randomUUID(),
  workspace_id: 'workspace',
  base_revision: seen.record_revision ?? 'unobserved',
  base_snapshot: { ...seen },
  base_site: 'current',
  patch: { ...patch },
  operation,
})
