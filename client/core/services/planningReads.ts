/*
 * Reads the tasks of a scope page by page through the shared `request`, follows the `next` cursor
 * until it is empty, and sorts the result in the client. Pages are merged into one map by task id,
 * so a task that turns up on two pages appears once. The last context that a page carried is
 * returned beside the tasks.
 */
import { request } from '#client/core/http/httpClient.ts'
import type { RecordOf } from '#common/core/records.ts'

const PAGE_SIZE = 1000

export type PlanningScope = 'list' | 'space' | 'personal' | 'mine' | 'workspace'
export type PlanningProjection = 'task_list' | 'task_table' | 'task_picker'

export interface PlanningOptions {
  includeDependencies?: boolean
  omitDescriptions?: boolean
  /** Also tells of what lies around the tasks. */
  includeContext?: boolean
  sortField?: 'created_date' | 'updated_date' | 'due_date'
  signal?: AbortSignal
}

interface PlanningPage {
  tasks: RecordOf<'Task'>[]
  /** Where the next page begins. Empty at the end. */
  next?: string | null
  context?: Record<string, unknown>
}

/** All tasks of a scope, whichever their number. The newest come first. */
export async function readPlanningSnapshot(
  scope: PlanningScope,
  id: string,
  projection: PlanningProjection = 'task_list',
  { includeDependencies, omitDescriptions, includeContext, sortField, signal }: PlanningOptions = {},
) {
  const tasks = new Map<string, RecordOf<'Task'>>()
  let context: PlanningPage['context']
  let after = ''
  do {
    const params = {
      scope,
      id,
      projection,
      after,
      page_size: PAGE_SIZE,
      include_dependencies: includeDependencies || undefined,
      omit_descriptions: omitDescriptions || undefined,
      include_context: (includeContext && !after) || undefined,
    }
    const page = await request<PlanningPage>('GET', '/entities/Task/planning-page', undefined, undefined, {
      params,
      signal,
    })
    // A repeated id keeps its first place in the map but takes the later record.
    for (const task of page.tasks) tasks.set(task.id, task)
    context = page.context ?? context
    const next = String(page.next ?? '')
    // Without this a server repeating its cursor would keep the loop going for ever: 'x' followed
    // by 'x' throws.
    if (after && next === after) throw new Error('Task page did not advance')
    after = next
  } while (after)

  const field = sortField ?? (projection === 'task_table' ? 'created_date' : 'updated_date')
  // A missing date becomes '', which sorts last: '2030-03', '2030-01', ''.
  const valueOf = (task: RecordOf<'Task'>) => String(task[field] ?? '')
  const sorted = [...tasks.values()].toSorted((one, other) => {
    const [first, second] = [valueOf(one), valueOf(other)]
    return first === second ? 0 : first > second ? -1 : 1
  })
  return { tasks: sorted, context }
}
