import type { ImportPlan, PlannedTask } from '#common/transfer/importPlan.ts'
import { importComments } from '#server/transfer/importComments.ts'
import { keepForReview } from '#server/transfer/keepForReview.ts'
import { type Import, inBatches } from '#server/transfer/openImport.ts'
import { prepareFields } from '#server/transfer/prepareFields.ts'
import { preparePlaces, prepareStatuses } from '#server/transfer/preparePlaces.ts'
import { readPeople } from '#server/transfer/readPeople.ts'
import { sortRows } from '#server/transfer/sortRows.ts'
import { storeTasks } from '#server/transfer/storeTasks.ts'

/** Brings what a file holds into the workspace. Run again, it goes on where it has stopped, and doubles nothing. */
export async function importWorkspace(job: Import, plan: ImportPlan, place: string) {
  const { run, change, counts, report } = job
  await report('read')
  const { rows, fresh, changed, known } = await sortRows(job, plan.tasks)

  await report('people')
  const people = await change(readPeople)
  const unknown = new Set(rows.flatMap(row => (row.people ?? []).filter(person => !people.isHere(person))))

  await report('locations', { unknown_people: [...unknown].slice(0, 100) })
  const used = new Set(fresh.map(({ list }) => list))
  // A backup brings its empty lists along.
  const lists = plan.lists.filter(({ key }) => run.kind === 'workspace_json' || used.has(key))
  const { listOf, archive } = await preparePlaces(job, plan, lists, place)

  const freshOf = new Map(fresh.map(row => [row.ref, row]))
  /** What lies in another task is where that one is. */
  function homeOf(row: PlannedTask) {
    let root = row
    for (let steps = 0; freshOf.has(root.parent ?? '') && steps < fresh.length; steps++)
      root = freshOf.get(root.parent!)!
    const { list_id: id, space_id } = known.get(row.ref) ?? known.get(root.parent ?? '') ?? {}
    return id && space_id ? { id, space_id } : listOf.get(root.list ?? '')
  }
  const placed = [...fresh, ...changed].flatMap(row => {
    const list = homeOf(row)
    return list ? [{ ...row, list }] : []
  })
  await report('statuses')
  const statusOf = await prepareStatuses(job, placed)
  await report('fields')
  const valuesOf = await prepareFields(job, placed, plan)

  await storeTasks(job, fresh, { known, people, valuesOf, statusOf, listOf, homeOf })

  await job.follow('duplicates', inBatches(changed, 50), async batch => {
    const isKept = await change(c => keepForReview(c, run, batch, { known, people, valuesOf, statusOf }))
    const kept = isKept.filter(Boolean).length
    counts.conflict_count += kept
    counts.skipped_duplicates += batch.length - kept
  })

  // A run that has failed may have stopped before these.
  const discussed = rows.filter(({ ref, comments }) => comments.length && known.get(ref)?.imported_task_ref === ref)
  await job.follow('comments', inBatches(discussed, 20), batch =>
    change(c => importComments(c, batch, { people, taskOf: ({ ref }) => known.get(ref)!.id })),
  )
  await archive()
}
