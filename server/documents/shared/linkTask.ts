import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { linkDocToTask } from '#common/documents/docs/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { noSuchTask } from '#server/documents/docs/errors.ts'

/** Two who link the same at once make one link. */
export async function linkTask(c: Changing, doc_id: string, task_id: string): Promise<RecordOf<'DocTaskLink'>> {
  const [known] = await c.asSystem.list('DocTaskLink', { query: { doc_id, task_id }, limit: 1 })
  return known ?? c.asSystem.create('DocTaskLink', { id: fixedId('doc-task', doc_id, task_id), doc_id, task_id })
}

export async function linkByNumber({ doc_id, task_number, task_id }: InputOf<typeof linkDocToTask>, c: Changing) {
  const query = { task_number, ...(task_id && { id: task_id }) }
  const tasks = await c.withPartners.list('Task', { query, limit: 100, projection: 'task_count' })
  // Workspaces that share a space number their tasks each for itself.
  const task = tasks.find(({ workspace_id }) => workspace_id === c.caller.workspace) ?? tasks[0]
  if (!task) throw noSuchTask()
  return { link: await linkTask(c, doc_id, task.id) }
}
