import { callable } from '#client/core/data/serverFunctions.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  DEFAULT_TASK_PRIORITY_FLAGS,
  prioritiesForTask,
  type TaskPriority,
  toPriorityCatalog,
} from '#common/tasks/priorities.ts'
import * as functions from '#common/workflows/functions.ts'
import type { PriorityInUse } from '#common/workflows/functions.ts'

const { updateTaskPriorityWorkflow } = callable(functions)

/** Whose priorities these are. */
export interface PriorityScope {
  type: 'workspace' | 'space' | 'list' | 'personal'
  id: string
  /** The space itself, or that of the list. */
  space_id?: string
}

type Workflows = RecordOf<'PriorityWorkflow'>[]

export const findOwn = (workflows: Workflows, { id }: PriorityScope) =>
  workflows.find(({ scope_id }) => scope_id === id)

/** What a place goes by without priorities of its own. */
export const inheritedPriorities = (workflows: Workflows, scope: PriorityScope): readonly TaskPriority[] =>
  scope.type === 'workspace'
    ? DEFAULT_TASK_PRIORITY_FLAGS
    : prioritiesForTask(toPriorityCatalog(workflows.filter(({ scope_id }) => scope_id !== scope.id)), {
        space_id: scope.space_id,
      })

/** Which deleted priorities tasks still use, if the server has refused a change for that. */
export const readPrioritiesInUse = (error: unknown) =>
  isRequestError<PriorityInUse>(error) && error.response?.data?.code === 'TASK_PRIORITY_IN_USE'
    ? error.response.data.affected_priorities
    : null

interface SaveOptions {
  /** What the person began with. */
  base: Workflows
  replacements?: Record<string, string>
}

/** Gives a place these priorities, or with null those of the level above. */
export const savePriorities = (
  scope: PriorityScope,
  rows: readonly TaskPriority[] | null,
  { base, replacements }: SaveOptions,
) =>
  updateTaskPriorityWorkflow({
    scope_type: scope.type,
    scope_id: scope.id,
    mode: rows ? 'custom' : 'inherit',
    priorities: [...(rows ?? inheritedPriorities(base, scope))],
    expected_version: findOwn(base, scope)?.record_revision ?? null,
    replacements,
  })
