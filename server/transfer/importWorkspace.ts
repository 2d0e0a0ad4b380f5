import type { RecordOf } from '#common/core/records.ts'
import { importComments } from '#server/transfer/importComments.ts'
import { keepForReview } from '#server/transfer/keepForReview.ts'
import type { Import } from '#server/transfer/openImport.ts'
import { prepareFields } from '#server/transfer/prepareFields.ts'
import { preparePlaces, prepareStatuses } from '#server/transfer/preparePlaces.ts'
import { preparePriorities } from '#server/transfer/preparePriorities.ts'
import type { ReadImport } from '#server/transfer/readImport.worker.ts'
import { readPeople } from '#server/transfer/readPeople.ts'
import type { PlannedRow } from '#server/transfer/rows.ts'
import { sortRows } from '#server/transfer/sortRows.ts'
import { storeTasks } from '#server/transfer/storeTasks.ts'

type Home = Pick<RecordOf<'List'>, 'id' | 'space_id'>

/** Brings what a file holds into the workspace. Run again, it goes on where it has stopped, and doubles nothing. */
export async function importWorkspace(job: Import, file: ReadImport, place: string) {
  const { plan, repeated, people: named } = file
  const { run, change, counts, stored, report, follow } = job
  counts.skipped_duplicates = repeated + stored.twins
  const { fresh, changed, known, discussed } = await sortRows(job, file, place)

  await report('people')
  const people = await change(readPeople)
  const unknown = named.filter(person => !people.isHere(person))

  await report('locations', { unknown_people: unknown.slice(0, 100), closed_places: plan.closed?.slice(0, 100) })
  const used = new Set([...fresh.values()].map(({ list }) => list))
  // A backup brings its empty lists along.
  const lists = plan.lists.filter(({ key }) => run.kind === 'workspace_json' || used.has(key))
  const { listOf, archive } = await preparePlaces(job, plan, lists, { place, people })

  const homes = new Map<string, Home | undefined>()
  const homeOf = ({ ref }: Pick<PlannedRow, 'ref'>) => {
    const { list_id: id, space_id } = known.get(ref) ?? {}
    return id && space_id ? { id, space_id } : homes.get(ref)
  }
  // What lies in another task is where that one is.
  for (const [ref, { parent = '', list }] of fresh)
    homes.set(ref, homes.has(parent) ? homes.get(parent) : (homeOf({ ref: parent }) ?? listOf.get(list ?? '')))

  await report('statuses')
  const placed = new Map<string, { list: Home; statuses: Set<string>; custom: Record<string, string> }>()
  const fits = ({ ref }: PlannedRow) => fresh.has(ref) || changed.has(ref)
  await follow('statuses', { most: 500, total: fresh.size + changed.size, fits }, async rows => {
    for (const row of rows) {
      const list = homeOf(row)
      if (!list) continue
      const one = placed.get(list.id) ?? { list, statuses: new Set(), custom: {} }
      placed.set(list.id, one)
      one.statuses.add(row.status)
      Object.assign(one.custom, row.custom)
    }
  })
  const wanted = [...placed.values()].flatMap(({ list, statuses }) => [...statuses].map(status => ({ list, status })))
  const statusOf = await prepareStatuses(job, wanted)
  await report('fields')
  const priorityOf = await preparePriorities(job, plan)
  const valuesOf = await prepareFields(job, [...placed.values()], plan)

  await storeTasks(job, fresh, { known, people, valuesOf, statusOf, priorityOf, listOf, homeOf })

  const isChanged = { most: 50, total: changed.size, fits: ({ ref }: PlannedRow) => changed.has(ref) }
  await follow('duplicates', isChanged, async rows => {
    const isKept = await change(c => keepForReview(c, run, rows, { known, people, valuesOf, statusOf }))
    const kept = isKept.filter(Boolean).length
    counts.conflict_count += kept
    counts.skipped_duplicates += rows.length - kept
  })

  // A run that has failed may have stopped before these.
  const isDiscussed = ({ ref, at, comments }: PlannedRow) =>
    comments.length && at >= stored.comments && known.get(ref)?.imported_task_ref && known.get(ref)!.id !== ref
  await follow('comments', { most: 20, total: discussed, fits: isDiscussed }, rows =>
    change(async (c, keep) => {
      await importComments(c, rows, { people, taskOf: ({ ref }) => known.get(ref)!.id })
      keep({ comments: rows.at(-1)!.at + 1 })
    }),
  )
  await archive()
}
