import type { EventContext } from '#common/automations/model/event.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What people see of an event that is about a task. */
export const taskContext = ({
  id,
  workspace_id,
  space_id,
  list_id,
  title,
  created_by,
}: RecordOf<'Task'>): EventContext => ({ task_id: id, workspace_id, space_id, list_id, title, created_by })
