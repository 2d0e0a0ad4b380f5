import type { RecordOf } from '#common/core/records.ts'
import { noName, notHere } from '#server/transfer/errors.ts'
import { findHomes, findMeant } from '#server/transfer/findMeant.ts'
import { numberIn } from '#server/transfer/nameTasks.ts'
import type { Import } from '#server/transfer/openImport.ts'
import type { ReadImport } from '#server/transfer/readImport.worker.ts'
import type { PlannedRow } from '#server/transfer/rows.ts'

export type Known = Pick<RecordOf<'Task'>, 'id' | 'list_id' | 'space_id' | 'imported_task_ref' | 'import_run_id'>

export const toKnown = ({ id, list_id, space_id, imported_task_ref, import_run_id }: Known): Known => ({
  id,
  list_id,
  space_id,
  imported_task_ref,
  import_run_id,
})

/** A row that becomes a new task. */
export interface Fresh extends Pick<PlannedRow, 'parent' | 'list'> {
  /** Under which name it comes in: another task may have that of the file. */
  as: string
}

/** Finds out which rows become new tasks, and which have to be held against tasks that are here. */
export async function sortRows(
  { run, change, counts, refuse, follow, isResumed }: Import,
  { plan, total }: Pick<ReadImport, 'plan' | 'total'>,
  place: string,
) {
  const homes = await change(c => findHomes(c, plan, place))
  /** By what the file calls them. */
  const known = new Map<string, Known>()
  const leavesAlone = run.kind === 'workspace_json' || run.skip_existing
  /** Those before the tasks that they hold. */
  const fresh = new Map<string, Fresh>()
  const changed = new Set<string>()
  let discussed = 0
  await follow('read', { most: 2000, total, fits: () => true }, async rows => {
    const { meant, parentOf, isTaken } = await change(c => findMeant(c, rows, homes, run))
    for (const row of rows) {
      const { ref, operation, title, parent, list, comments } = row
      const task = meant.get(ref)
      if (task) known.set(ref, toKnown(task))
      const around = parent && !known.has(parent) && !fresh.has(parent) && parentOf(row)
      if (around) known.set(parent, toKnown(around))
      if (comments.length) discussed++
      if (task?.import_run_id === run.id) counts.created_tasks++
      else if (task && (leavesAlone || operation === 'create')) counts.skipped_duplicates++
      else if (task) changed.add(ref)
      else if (operation !== 'delete' && title)
        fresh.set(ref, { parent, list, as: isTaken(ref) ? numberIn(list, ref) : ref })
      else if (!isResumed) refuse({ ...row, reason: operation === 'delete' ? notHere() : noName() })
    }
  })
  return { fresh, changed, known, discussed }
}
