import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { noName, notHere } from '#server/transfer/errors.ts'
import type { Import } from '#server/transfer/openImport.ts'
import type { PlannedRow } from '#server/transfer/rows.ts'

export type Known = Pick<RecordOf<'Task'>, 'id' | 'list_id' | 'space_id' | 'imported_task_ref' | 'import_run_id'>

export const toKnown = ({ id, list_id, space_id, imported_task_ref, import_run_id }: Known): Known => ({
  id,
  list_id,
  space_id,
  imported_task_ref,
  import_run_id,
})

/** The tasks that have come of these rows earlier, and those that the rows mean by their ids here. */
export async function findKnown(c: Changing, refs: string[]) {
  const search = { projection: 'task_list', limit: 10_000 } as const
  const [meant, imported] = await Promise.all([
    c.asSystem.list('Task', { ...search, query: { id: refs } }),
    c.asSystem.list('Task', { ...search, query: { imported_task_ref: refs } }),
  ])
  return new Map<string, Known>([
    ...meant.map(task => [task.id, toKnown(task)] as const),
    ...imported.map(task => [task.imported_task_ref!, toKnown(task)] as const),
  ])
}

/** Finds out which rows become new tasks, and which have to be held against tasks that are here. */
export async function sortRows({ run, change, counts, refuse, follow, isResumed }: Import, total: number) {
  const known = new Map<string, Known>()
  const leavesAlone = run.kind === 'workspace_json' || run.skip_existing
  /** Those before the tasks that they hold. */
  const fresh = new Map<string, Pick<PlannedRow, 'parent' | 'list'>>()
  const changed = new Set<string>()
  let discussed = 0
  await follow('read', { most: 2500, total, fits: () => true }, async rows => {
    const refs = rows.flatMap(({ ref, parent }) => (parent ? [ref, parent] : ref))
    for (const [ref, task] of await change(c => findKnown(c, refs))) known.set(ref, task)
    for (const row of rows) {
      const { ref, operation, title, parent, list, comments } = row
      const task = known.get(ref)
      if (comments.length) discussed++
      if (task?.import_run_id === run.id) counts.created_tasks++
      else if (task && (leavesAlone || operation === 'create')) counts.skipped_duplicates++
      else if (task) changed.add(ref)
      else if (operation !== 'delete' && title) fresh.set(ref, { parent, list })
      else if (!isResumed) refuse({ ...row, reason: operation === 'delete' ? notHere() : noName() })
    }
  })
  return { fresh, changed, known, discussed }
}
