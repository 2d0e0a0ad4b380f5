import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

export interface GanttRow {
  task: Task
  /** In how many other tasks it lies here. */
  depth: number
  hasChildren: boolean
}

/** While others are still to come, subtasks wait for their parents, instead of moving there later. */
export function withParents(tasks: readonly Task[]) {
  const ids = new Set(tasks.map(({ id }) => id))
  return tasks.filter(({ parent_task_id: parent }) => !parent || ids.has(parent))
}

/**
 * Tasks in their order, each followed by those that lie in it, unless these are hidden or it is folded. A task whose parent
 * is not here stands for itself.
 */
export function buildGanttRows(
  tasks: readonly Task[],
  showsSubtasks = false,
  folded: ReadonlySet<string> = new Set(),
): GanttRow[] {
  const ids = new Set(tasks.map(({ id }) => id))
  const children = new Map<string, Task[]>()
  const roots: Task[] = []
  for (const task of tasks) {
    const parent = task.parent_task_id
    if (!parent || !ids.has(parent)) roots.push(task)
    else if (children.has(parent)) children.get(parent)!.push(task)
    else children.set(parent, [task])
  }

  const rows: GanttRow[] = []
  const seen = new Set<string>()
  function add(some: readonly Task[], depth: number) {
    for (const task of some) {
      if (seen.has(task.id)) continue
      seen.add(task.id)
      const own = children.get(task.id) ?? []
      rows.push({ task, depth, hasChildren: own.length > 0 })
      if (showsSubtasks && !folded.has(task.id)) add(own, depth + 1)
    }
  }
  add(roots, 0)
  return rows
}
