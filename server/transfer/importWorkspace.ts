import { createHash } from 'node:crypto'
import type { Draft, RecordOf } from '#common/core/records.ts'
import { importDuplicateKey } from '#common/transfer/importDuplicateKey.ts'
import type { ImportPlan, PlannedTask } from '#common/transfer/importPlan.ts'
import type { ImportStage } from '#common/transfer/importStages.ts'
import { parseImportEmail } from '#common/transfer/importValues.ts'
import { listColleagues } from '#server/core/accounts/accounts.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { refuseLongTexts } from '#server/core/text/longTexts.ts'
import { waitForTurn } from '#server/core/waitForTurn.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'
import { importComments } from '#server/transfer/importComments.ts'
import { keepForReview } from '#server/transfer/keepForReview.ts'
import type { Import } from '#server/transfer/openImport.ts'
import { prepareFields } from '#server/transfer/prepareFields.ts'
import { preparePlaces, prepareStatuses } from '#server/transfer/preparePlaces.ts'

type Task = RecordOf<'Task'>
type Known = Pick<Task, 'id' | 'list_id' | 'space_id' | 'imported_task_ref' | 'import_run_id'>

/** A row of the file, with a name under which its task is found again. */
export type Row = PlannedTask & { ref: string }

/** Others who add tasks wait for the end of a batch: this many take a tenth of a second. */
const BATCH = 50

function withRef(task: PlannedTask): Row {
  const key = task.ref || importDuplicateKey({ list_id: task.list, title: task.title, due_date: task.day })
  if (task.ref && key.length <= 200) return task
  return { ...task, ref: `row:${createHash('sha256').update(key).digest('base64url')}` }
}

/** What has become of earlier imports of these rows, and the tasks that the rows mean by their own ids. */
async function findKnown(c: Changing, refs: string[]) {
  const search = { projection: 'task_list', limit: 10_000 } as const
  const [own, imported] = await Promise.all([
    c.asSystem.list('Task', { ...search, query: { id: refs } }),
    c.asSystem.list('Task', { ...search, query: { imported_task_ref: refs } }),
  ])
  return new Map<string, Known>([
    ...own.map(task => [task.id, task] as const),
    ...imported.map(task => [task.imported_task_ref!, task] as const),
  ])
}

/** So many at a time. */
function* inBatches<Item>(items: readonly Item[], size = BATCH) {
  for (let at = 0; at < items.length; at += size) yield items.slice(at, at + size)
}

/** What lies in another task comes after that. */
function* inLevels(rows: readonly Row[]) {
  const waiting = new Set(rows.map(({ ref }) => ref))
  for (let left = rows; left.length;) {
    const isReady = ({ ref, parent = '' }: Row) => parent === ref || !waiting.has(parent)
    const ready = left.filter(isReady)
    const level = ready.length ? ready : left // in a circle, none comes first
    yield level
    for (const { ref } of level) waiting.delete(ref)
    left = left.filter(({ ref }) => waiting.has(ref))
  }
}

/** Brings what a file holds into the workspace. Run again, it goes on where it has stopped, and doubles nothing. */
export async function importWorkspace(job: Import, plan: ImportPlan, place: string) {
  const { run, change, counts, refuse, report } = job
  const isBackup = run.kind === 'workspace_json'
  const known = new Map<string, Known>()
  const isOfThisRun = ({ ref }: Row) => known.get(ref)?.import_run_id === run.id

  let lastReport = 0
  async function follow(stage: ImportStage, done: number, total: number) {
    if (performance.now() - lastReport < 500) return
    await report(stage, { done, total })
    lastReport = performance.now()
  }

  await report('read')
  const seen = new Set<string>()
  const rows = plan.tasks.map(withRef).filter(({ ref }) => {
    if (!seen.has(ref)) return seen.add(ref)
    counts.skipped_duplicates++
    return false
  })
  for (const batch of inBatches(rows, 1000)) {
    const refs = batch.flatMap(({ ref, parent }) => (parent ? [ref, parent] : ref))
    for (const [ref, task] of await change(c => findKnown(c, refs))) known.set(ref, task)
  }
  const fresh: Row[] = []
  const changed: Row[] = []
  for (const row of rows) {
    if (isOfThisRun(row)) counts.created_tasks++
    else if (known.has(row.ref)) {
      if (isBackup || run.skip_existing || row.operation === 'create') counts.skipped_duplicates++
      else changed.push(row)
    } else if (row.operation === 'delete') refuse(row, 'This task is not here, so it could not be deleted.')
    else if (!row.title) refuse(row, 'This row has no name.')
    else fresh.push(row)
  }

  await report('people')
  const people = await change(c => readPeople(c, job.workspace))
  const unknown = new Set(rows.flatMap(row => (row.people ?? []).filter(person => !people.find(person).isKnown)))
  const unknown_people = [...unknown].slice(0, 100)

  await report('locations', { unknown_people })
  const used = new Set(fresh.map(({ list }) => list))
  const lists = plan.lists.filter(({ key }) => isBackup || used.has(key))
  const listOf = await preparePlaces(job, plan, lists, place)

  await report('statuses')
  const freshOf = new Map(fresh.map(row => [row.ref, row]))
  /** The list in which a task lies, or is going to: what lies in another task is where that is. */
  function homeOf(row: Row) {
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
  await prepareStatuses(job, placed)
  await report('fields')
  const valuesOf = await prepareFields(job, placed, plan.fieldTypes)

  async function create(c: Changing, row: Row) {
    const { ref, title, status, fields, custom, created_by, created_date } = row
    const list = homeOf(row)
    const parent_task_id = row.parent && known.get(row.parent)?.id
    const { member_emails = [], is_private } = fields
    const draft: Draft<'Task'> = {
      ...fields,
      title,
      status: status || null,
      assignee_emails: [...new Set((row.people ?? []).flatMap(person => people.find(person).email))],
      ...(is_private && { member_emails: [...new Set([...member_emails, c.caller.email])] }),
      ...(list && { custom_fields_values: valuesOf(list, custom).values }),
      ...(parent_task_id ? { parent_task_id } : { list_id: listOf.get(row.list ?? '')?.id }),
      imported_task_ref: ref,
      import_run_id: run.id,
    }
    await refuseLongTexts(c.queries, draft)
    const author = created_by && !fields.personal_list ? c.as({ ...c.caller, email: created_by }) : c
    return [ref, await createTask(author, draft, { isQuiet: true, created: created_date })] as const
  }

  /** The task is there, without what its fields cannot hold. */
  function noteMisfits(row: Row) {
    const list = homeOf(row)
    for (const misfit of list ? valuesOf(list, row.custom).misfits : [])
      refuse({ line: row.line, title: misfit }, 'This does not fit its field, and was left out of the task.')
  }

  /** Stores these rows together. If one of them cannot be, the others still are. */
  async function store(batch: readonly Row[]): Promise<void> {
    try {
      const created = await change(async c => {
        await waitForTurn(c.queries, `import into ${job.workspace}`)
        const there = await findKnown(
          c,
          batch.map(({ ref }) => ref),
        )
        const twins = await findTwins(c, batch)
        const missing = batch.filter(row => !there.has(row.ref) && !twins.has(row))
        return Promise.all(missing.map(row => create(c, row)))
      })
      for (const [ref, task] of created) known.set(ref, task)
      const isNew = new Set(created.map(([ref]) => ref))
      for (const row of batch.filter(({ ref }) => isNew.has(ref))) noteMisfits(row)
      counts.created_tasks += created.length
      counts.skipped_duplicates += batch.length - created.length
    } catch (error) {
      if (!isAboutRow(error)) throw error
      if (batch.length === 1) refuse(batch[0]!, error)
      else for (const row of batch) await store([row])
    }
  }

  /** Those without an id for which somebody has made the same task here by hand. */
  async function findTwins(c: Changing, batch: readonly Row[]) {
    const unnamed = batch.filter(({ ref, list }) => ref.startsWith('row:') && listOf.has(list ?? ''))
    if (!unnamed.length) return new Set<Row>()
    const query = {
      list_id: [...new Set(unnamed.map(({ list }) => listOf.get(list!)!.id))],
      title: unnamed.map(({ title }) => title),
    }
    const tasks = await c.asSystem.list('Task', { query, projection: 'task_list', limit: 10_000 })
    const keys = new Set(tasks.filter(task => !task.imported_task_ref).map(task => importDuplicateKey(task)))
    return new Set(
      unnamed.filter(({ list, title, day }) =>
        keys.has(importDuplicateKey({ list_id: listOf.get(list!)!.id, title, due_date: day })),
      ),
    )
  }

  const stage = isBackup ? 'workspace' : 'tasks'
  await report(stage, { total: fresh.length })
  let done = 0
  for (const level of inLevels(fresh))
    for (const batch of inBatches(level)) {
      await store(batch)
      await follow(stage, (done += batch.length), fresh.length)
    }

  await report('duplicates', { total: changed.length })
  done = 0
  for (const batch of inBatches(changed)) {
    const isKept = await change(c => keepForReview(c, job, batch, { known, people, valuesOf }))
    counts.conflict_count += isKept.filter(Boolean).length
    counts.skipped_duplicates += isKept.filter(kept => !kept).length
    await follow('duplicates', (done += batch.length), changed.length)
  }

  // A run that has failed may have stopped before these.
  const discussed = rows.filter(({ ref, comments }) => comments.length && known.get(ref)?.imported_task_ref === ref)
  await report('comments', { total: discussed.length })
  done = 0
  for (const batch of inBatches(discussed, 20)) {
    await change(c => importComments(c, batch, { people, taskOf: ({ ref }) => known.get(ref)!.id }))
    await follow('comments', (done += batch.length), discussed.length)
  }
}

/** PostgreSQL's codes begin with 22 for what it can not store, such as a NUL in a text. */
const isAboutRow = (error: unknown) =>
  error instanceof Refusal || String((error as { code?: unknown }).code).startsWith('22')

/** Finds people by what files say of them. A name must mean one person alone. */
async function readPeople(c: Changing, workspace: string) {
  const colleagues = await listColleagues(c.queries, workspace)
  const emails = new Set(colleagues.map(({ email }) => email))
  const named = new Map<string, string[]>()
  for (const { full_name, email } of colleagues) {
    const name = full_name.trim().toLowerCase()
    named.set(name, [...(named.get(name) ?? []), email])
  }
  return {
    /** An address stands for somebody also before they are here. */
    find: (said: string): { email: string[]; isKnown: boolean } => {
      const email = parseImportEmail(said)
      if (email) return { email: [email], isKnown: emails.has(email) }
      const found = named.get(said.trim().toLowerCase()) ?? []
      return found.length === 1 ? { email: found, isKnown: true } : { email: [], isKnown: false }
    },
  }
}
export type People = Awaited<ReturnType<typeof readPeople>>
