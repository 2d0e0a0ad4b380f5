import { createHash } from 'node:crypto'
import type { RecordOf } from '#common/core/records.ts'
import { importDuplicateKey } from '#common/transfer/importDuplicateKey.ts'
import type { PlannedTask } from '#common/transfer/importPlan.ts'
import type { Changing } from '#server/core/feature.ts'
import { type Import, inBatches } from '#server/transfer/openImport.ts'

export type Known = Pick<RecordOf<'Task'>, 'id' | 'list_id' | 'space_id' | 'imported_task_ref' | 'import_run_id'>

/** Stands before the name that a row gets here if the file has none for it. */
const own = 'row:'
export const hasOwnRef = ({ ref }: PlannedTask) => !ref.startsWith(own)

function withRef(task: PlannedTask): PlannedTask {
  if (task.ref && task.ref.length <= 200) return task
  const key = task.ref || importDuplicateKey({ list_id: task.list, title: task.title, due_date: task.day })
  return { ...task, ref: own + createHash('sha256').update(key).digest('base64url') }
}

/** People name the task in which another lies as often as its id. Two of the same name tell nothing. */
function withParents(rows: readonly PlannedTask[]) {
  const refs = new Set(rows.map(({ ref }) => ref))
  const named = new Map<string, string | null>()
  for (const { title, ref } of rows) named.set(title, named.has(title) ? null : ref)
  return rows.map(row => {
    const { parent, ref } = row
    const found = parent && !refs.has(parent) && named.get(parent)
    return found && found !== ref ? { ...row, parent: found } : row
  })
}

/** The tasks that have come of these rows earlier, and those that the rows mean by their ids here. */
export async function findKnown(c: Changing, refs: string[]) {
  const search = { projection: 'task_list', limit: 10_000 } as const
  const [meant, imported] = await Promise.all([
    c.asSystem.list('Task', { ...search, query: { id: refs } }),
    c.asSystem.list('Task', { ...search, query: { imported_task_ref: refs } }),
  ])
  return new Map<string, Known>([
    ...meant.map(task => [task.id, task] as const),
    ...imported.map(task => [task.imported_task_ref!, task] as const),
  ])
}

/** Finds out which rows become new tasks, and which have to be held against tasks that are here. */
export async function sortRows({ run, change, counts, refuse }: Import, tasks: readonly PlannedTask[]) {
  const seen = new Set<string>()
  const rows = withParents(tasks.map(withRef).filter(({ ref }) => !seen.has(ref) && seen.add(ref)))
  counts.skipped_duplicates += tasks.length - rows.length

  const known = new Map<string, Known>()
  for (const batch of inBatches(rows, 1000)) {
    const refs = batch.flatMap(({ ref, parent }) => (parent ? [ref, parent] : ref))
    for (const [ref, task] of await change(c => findKnown(c, refs))) known.set(ref, task)
  }

  const leavesAlone = run.kind === 'workspace_json' || run.skip_existing
  const fresh: PlannedTask[] = []
  const changed: PlannedTask[] = []
  for (const row of rows) {
    const task = known.get(row.ref)
    if (task?.import_run_id === run.id) counts.created_tasks++
    else if (task && (leavesAlone || row.operation === 'create')) counts.skipped_duplicates++
    else if (task) changed.push(row)
    else if (row.operation === 'delete') refuse(row, 'This task is not here, so it could not be deleted.')
    else if (row.title) fresh.push(row)
    else refuse(row, 'This row has no name.')
  }
  return { rows, fresh, changed, known }
}
