import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ImportPlan } from '#common/transfer/importPlan.ts'
import type { Changing } from '#server/core/feature.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'
import { isCommonNumber, isMade, type NamedTask, numberIn, OWN_REF } from '#server/transfer/nameTasks.ts'

type Task = RecordOf<'Task'>
type Homes = Awaited<ReturnType<typeof findHomes>>

const search = { projection: 'task_list', limit: 10_000 } as const
const nameOf = ({ name }: { name: string }) => name.trim().toLowerCase()

/** The tasks that have come in under these names earlier, and those that have them as their ids here. */
export async function findKnown(c: Changing, refs: string[]) {
  const ids = refs.filter(ref => !isMade(ref))
  const [meant, imported] = await Promise.all([
    ids.length ? c.asSystem.list('Task', { ...search, query: { id: ids } }) : [],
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
  // Whoever has brought in the last table may have another language.
  const places = ['Imported tasks', ...(translationsOf('Imported tasks') ?? [])].map(name => nameOf({ name }))
  const isIn = (key: string | null | undefined, id: string | null | undefined) =>
    !key || wanted.get(key) === stored.get(id ?? '')
  return new Map(
    lists.map(list => {
      const isNamed = !!list.space || list.name !== place
      const names = isNamed ? [nameOf(list)] : places
      const found = names
        .flatMap(name => named.get(name) ?? [])
        .filter(({ space_id, folder_id }) => isIn(list.space, space_id) && isIn(list.folder, folder_id))
      // `strangers`: so many more rows have another name than the task of their number.
      return [list.key, { ids: new Set(found.map(({ id }) => id)), isNamed, hasOwnNumbers: false, strangers: 0 }]
    }),
  )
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

type Past = Pick<RecordOf<'ActivityLog'>, 'task_id' | 'field' | 'from'>

/** Whether a task is what a row says, or was before somebody changed that here. */
function openComparison(homes: Homes, past: ReadonlyMap<string, readonly Past[]>) {
  const was = ({ id }: Task, field: string, fits: (value: unknown) => unknown) =>
    !!past.get(id)?.some(change => change.field === field && fits(change.from))
  return {
    isCalled: (task: Task, { title }: NamedTask) => task.title === title || was(task, 'title', from => from === title),
    /** A row that names no list can mean any, unless its table is another one. */
    isAtHome: (task: Task, { list }: NamedTask) => {
      const { ids, isNamed, hasOwnNumbers } = homes.get(list ?? '') ?? {}
      return (
        (!isNamed && !hasOwnNumbers) ||
        !!ids?.has(task.list_id ?? '') ||
        was(task, 'list_id', from => ids?.has(from as string))
      )
    },
    isOnDay: ({ due_date, original_due_date }: Task, { fields, isAlone, isCounted }: NamedTask) => {
      const day = fields.due_date
      const isSame = day === undefined || day === (due_date ?? null) || (!!day && day === original_due_date)
      return isSame || (!!isAlone && (isCounted || !due_date))
    },
  }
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
  const there = new Map<string, Task>()
  const past = new Map<string, readonly Past[]>()
  const { isCalled, isAtHome, isOnDay } = openComparison(homes, past)

  async function lookFor(refs: string[]) {
    const found = [...(await findKnown(c, refs))]
    for (const [ref, task] of found) there.set(ref, task)
    const task_id = found.flatMap(([ref, { id }]) => (isCommonNumber(ref) ? id : []))
    const query = { task_id, field: ['title', 'list_id'] }
    const changes = task_id.length ? await c.asSystem.list('ActivityLog', { query, limit: 10_000 }) : []
    for (const [id, ofTask] of groupBy(changes, change => change.task_id)) past.set(id, ofTask)
  }

  function fits(ref: string, row: NamedTask) {
    const task = there.get(ref)
    if (!task) return false
    if (!isCommonNumber(ref)) return ref === row.ref || !ref.startsWith(OWN_REF) || isOnDay(task, row)
    const { isNamed, hasOwnNumbers } = homes.get(row.list ?? '') ?? {}
    const isOfOther = !isNamed && hasOwnNumbers && row.title
    if (row.isCounted || isOfOther) return isCalled(task, row) && isAtHome(task, row)
    return isAtHome(task, row) || (isCalled(task, row) && !hasOwnNumbers)
  }

  const meant = new Map<string, Task>()
  const taken = new Set<string>()
  const findMissing = () => rows.filter(({ ref }) => !meant.has(ref))
  function take({ ref }: NamedTask, task: Task | undefined) {
    if (!task) return
    meant.set(ref, task)
    taken.add(task.id)
  }

  const namesOf = ({ ref, also = [] }: NamedTask) => (isCommonNumber(ref) ? [...also, ref] : [ref])
  await lookFor(rows.flatMap(row => [...namesOf(row), ...parentsOf(row)]))
  // Where the number of one means another task, and none means a task of this list, the same name says nothing.
  for (const [list, inList] of groupBy(rows, ({ list }) => list ?? '')) {
    const numbered = inList.flatMap(row => {
      const task = isCommonNumber(row.ref) && there.get(row.ref)
      return task ? { row, task } : []
    })
    const home = homes.get(list)
    if (home && !home.isNamed) {
      // Only the names can say whether it is the same table. Whoever gives a number alone means a task that is here.
      for (const { row, task } of numbered)
        if (!row.title) home.strangers = -Infinity
        else if (task.import_run_id !== run.id) home.strangers += isCalled(task, row) ? -1 : 1
      home.hasOwnNumbers = home.strangers > 0
    } else if (home && !numbered.some(({ row, task }) => isAtHome(task, row)))
      home.hasOwnNumbers ||= numbered.some(({ row, task }) => !isCalled(task, row))
  }
  for (const row of rows) take(row, there.get(namesOf(row).find(ref => fits(ref, row)) ?? ''))

  const others = findMissing().flatMap(({ also = [] }) => also.filter(ref => !there.has(ref)))
  if (others.length) await lookFor(others)
  for (const row of findMissing()) {
    const ref = row.also?.find(each => fits(each, row) && !taken.has(there.get(each)!.id))
    take(row, there.get(ref ?? ''))
  }

  const missing = run.kind === 'workspace_json' ? [] : findMissing().filter(({ title }) => title)
  const namesakes = await findNamesakes(c, missing, homes)
  for (const row of missing) {
    const { ids, isNamed } = homes.get(row.list ?? '') ?? {}
    const hasId = !row.ref.startsWith(OWN_REF)
    // The list of those that name none is called otherwise in another language, and so are their numbers in it.
    const isOpen = (ref: string) => ref.startsWith(OWN_REF) || (!isNamed && isMade(ref))
    const isMeant = (task: Task) => {
      const { id, list_id, imported_task_ref: ref, import_run_id } = task
      const isEarlier = ref && import_run_id !== run.id && !taken.has(id)
      // Those of other ids are others.
      return isEarlier && (!hasId || isOpen(ref)) && ids?.has(list_id ?? '') && isOnDay(task, row)
    }
    take(row, namesakes.get(row.title)?.find(isMeant))
  }

  return {
    meant,
    /** In which task a row lies, if that is not in the file. */
    parentOf: (row: NamedTask) => {
      const ref = parentsOf(row).find(
        each => there.has(each) && (!isCommonNumber(each) || isAtHome(there.get(each)!, row)),
      )
      return there.get(ref ?? '')
    },
    isTaken: (ref: string) => there.has(ref),
  }
}

/** By what the task in which a row lies may be here. */
const parentsOf = ({ parent, list }: NamedTask) =>
  !parent ? [] : isCommonNumber(parent) ? [numberIn(list, parent), parent] : [parent]
