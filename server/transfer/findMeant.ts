import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ImportPlan } from '#common/transfer/importPlan.ts'
import type { Changing } from '#server/core/feature.ts'
import { isCommonNumber, type NamedTask, numberIn, OWN_REF } from '#server/transfer/nameTasks.ts'

type Task = RecordOf<'Task'>
type Homes = Awaited<ReturnType<typeof findHomes>>

const search = { projection: 'task_list', limit: 10_000 } as const
const nameOf = ({ name }: { name: string }) => name.trim().toLowerCase()

/** The tasks that have come in under these names earlier, and those that have them as their ids here. */
export async function findKnown(c: Changing, refs: string[]) {
  const [meant, imported] = await Promise.all([
    c.asSystem.list('Task', { ...search, query: { id: refs } }),
    c.asSystem.list('Task', { ...search, query: { imported_task_ref: refs } }),
  ])
  return new Map<string, Task>([
    ...meant.map(task => [task.id, task] as const),
    ...imported.map(task => [task.imported_task_ref!, task] as const),
  ])
}

/** Which lists here a list of the file can mean. Nothing for the one of the rows that name none. */
export async function findHomes(
  c: Changing,
  { spaces, folders, lists }: Pick<ImportPlan, 'spaces' | 'folders' | 'lists'>,
  place: string,
) {
  const all = { limit: 10_000 }
  const [storedSpaces, storedFolders, storedLists] = await Promise.all([
    c.asSystem.list('Space', all),
    c.asSystem.list('Folder', all),
    c.asSystem.list('List', all),
  ])
  const wanted = new Map([...spaces, ...folders].map(each => [each.key, nameOf(each)]))
  const stored = new Map([...storedSpaces, ...storedFolders].map(each => [each.id, nameOf(each)]))
  const named = groupBy(storedLists, nameOf)
  const isIn = (key: string | null | undefined, id: string | null | undefined) =>
    !key || wanted.get(key) === stored.get(id ?? '')
  return new Map(
    lists.map(list => {
      const found = (named.get(nameOf(list)) ?? []).filter(
        ({ space_id, folder_id }) => isIn(list.space, space_id) && isIn(list.folder, folder_id),
      )
      return [
        list.key,
        { ids: new Set(found.map(({ id }) => id)), isNamed: !!list.space || list.name !== place, hasOwnNumbers: false },
      ]
    }),
  )
}

/** What tasks were called, and the ids of the lists in which they were, before somebody changed that here. */
async function findPast(c: Changing, tasks: readonly Task[]) {
  const query = { task_id: tasks.map(({ id }) => id), field: ['title', 'list_id'] }
  const changes = tasks.length ? await c.asSystem.list('ActivityLog', { query, limit: 10_000 }) : []
  return groupBy(changes, ({ task_id }) => task_id)
}

/** Tasks that have come in with other rows or columns, by their lists and names. */
async function findNamesakes(c: Changing, rows: readonly NamedTask[], homes: Homes) {
  const list_id = [...new Set(rows.flatMap(({ list }) => [...(homes.get(list ?? '')?.ids ?? [])]))]
  if (!list_id.length) return new Map<string, Task[]>()
  const query = { list_id, title: rows.map(({ title }) => title) }
  // Those that came first in their file are the newest.
  const tasks = await c.asSystem.list('Task', { ...search, query, sort: '-created_date' })
  return groupBy(tasks, ({ title }) => title)
}

/**
 * Finds the tasks that rows of a table mean, and those in which they lie. An id tells by itself, but a number such as 12 other tables give to other
 * tasks: these have another name, and are in another list. Without an id, list and name tell, and the day if both have one.
 */
export async function findMeant(
  c: Changing,
  rows: readonly NamedTask[],
  homes: Homes,
  run: Pick<RecordOf<'WorkspaceImport'>, 'id' | 'kind'>,
) {
  const there = await findKnown(
    c,
    rows.flatMap(({ ref, also = [], parent, list }) => [ref, ...also, ...(parent ? refsOfParent(parent, list) : [])]),
  )
  const numbered = [...there].flatMap(([ref, task]) => (isCommonNumber(ref) ? task : []))
  const past = await findPast(c, numbered)

  const isCalled = ({ id, title }: Task, row: NamedTask) =>
    title === row.title || !!past.get(id)?.some(({ field, from }) => field === 'title' && from === row.title)
  const isAtHome = ({ id, list_id }: Task, list: string | null) => {
    const { ids, isNamed } = homes.get(list ?? '') ?? {}
    const wasThere = () => past.get(id)?.some(({ field, from }) => field === 'list_id' && ids?.has(from as string))
    return !isNamed || !!ids?.has(list_id ?? '') || !!wasThere()
  }
  const isOnDay = ({ due_date, original_due_date }: Task, { fields, isAlone, isCounted }: NamedTask) => {
    const day = fields.due_date
    const isSame = day === undefined || day === (due_date ?? null) || (!!day && day === original_due_date)
    return isSame || (!!isAlone && (isCounted || !due_date))
  }

  // Where the number of one means another task, and none means a task of this list, the same name says nothing.
  for (const [list, inList] of groupBy(rows, ({ list }) => list ?? '')) {
    const numbered = inList.flatMap(row => {
      const task = isCommonNumber(row.ref) && there.get(row.ref)
      return task ? { row, task } : []
    })
    const home = homes.get(list)
    if (home && !numbered.some(({ row, task }) => isAtHome(task, row.list)))
      home.hasOwnNumbers ||= numbered.some(({ row, task }) => !isCalled(task, row))
  }
  function fits(ref: string, row: NamedTask) {
    const task = there.get(ref)
    if (!task) return false
    if (!isCommonNumber(ref)) return ref === row.ref || !ref.startsWith(OWN_REF) || isOnDay(task, row)
    if (row.isCounted) return isCalled(task, row) && isAtHome(task, row.list)
    return isAtHome(task, row.list) || (isCalled(task, row) && !homes.get(row.list ?? '')?.hasOwnNumbers)
  }

  const meant = new Map<string, Task>()
  const taken = new Set<string>()
  function take({ ref }: NamedTask, task: Task | undefined) {
    if (!task) return
    meant.set(ref, task)
    taken.add(task.id)
  }
  for (const row of rows) {
    const { ref, also = [] } = row
    const found = [...(isCommonNumber(ref) ? also : []), ref].find(each => fits(each, row))
    take(row, there.get(found ?? ''))
  }
  const findMissing = () => rows.filter(({ ref }) => !meant.has(ref))
  for (const row of findMissing()) {
    const found = row.also?.find(ref => fits(ref, row) && !taken.has(there.get(ref)!.id))
    take(row, there.get(found ?? ''))
  }

  const missing = run.kind === 'workspace_json' ? [] : findMissing().filter(({ title }) => title)
  const namesakes = await findNamesakes(c, missing, homes)
  for (const row of missing) {
    const { ids } = homes.get(row.list ?? '') ?? {}
    const hasId = !row.ref.startsWith(OWN_REF)
    const isMeant = (task: Task) => {
      const { id, list_id, imported_task_ref: ref, import_run_id } = task
      const isEarlier = ref && import_run_id !== run.id && !taken.has(id)
      // Those of other ids are others.
      return isEarlier && (!hasId || ref.startsWith(OWN_REF)) && ids?.has(list_id ?? '') && isOnDay(task, row)
    }
    take(row, namesakes.get(row.title)?.find(isMeant))
  }

  /** In which task a row lies, if that is not in the file. */
  const parentOf = ({ parent = '', list }: NamedTask) =>
    refsOfParent(parent, list)
      .filter(ref => !isCommonNumber(ref) || (there.has(ref) && isAtHome(there.get(ref)!, list)))
      .map(ref => there.get(ref))
      .find(Boolean)
  return { meant, parentOf, isTaken: (ref: string) => there.has(ref) }
}

const refsOfParent = (parent: string, list: string | null) =>
  isCommonNumber(parent) ? [numberIn(list, parent), parent] : [parent]
