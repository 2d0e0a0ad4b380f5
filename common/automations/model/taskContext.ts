import { isFree, stepOf } from '#common/automations/catalogue/actions.ts'
import {
  branchActions,
  branchConditions,
  flattenConditions,
  hasWays,
} from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction, TaskContext } from '#common/automations/model/rule.ts'
import { asksTask } from '#common/tasks/rules/facts.ts'

const isSame = (one: TaskContext, other: TaskContext) => one.kind === other.kind && one.title === other.title

/** The task on which the step after these works. */
export const automationTaskContextAfter = (
  actions: readonly AutomationAction[],
  context?: TaskContext,
): TaskContext | undefined =>
  actions.reduce<TaskContext | undefined>((task, action) => {
    const { type, params } = action
    const makes = stepOf(type)?.task
    if (makes === 'deletes') return undefined
    if (makes === 'makes')
      return { kind: 'created', title: typeof params?.title === 'string' ? params.title : undefined }
    if (!hasWays(type)) return task
    const [one, other] = (['then', 'otherwise'] as const).map(path =>
      automationTaskContextAfter(branchActions(action, path), task),
    )
    if (!one || !other) return undefined
    return isSame(one, other) ? one : { kind: 'branch' }
  }, context)

/** Whether a step works only on a task that is there already. */
export function lacksTask({ type, params }: AutomationAction, context: TaskContext | undefined) {
  if (context) return false
  const { task, needsTask } = stepOf(type) ?? {}
  if (needsTask) return needsTask(params ?? {})
  return !isFree(type) && !(task === 'inside' && !!params?.parentTaskId)
}

/** Whether the texts of a step, or the conditions by which it chooses, speak of the task. */
function namesTask(action: AutomationAction) {
  const { then: _then, otherwise: _otherwise, ...own } = action.params ?? {}
  return /\{\{\s*task\./.test(JSON.stringify(own)) || flattenConditions(branchConditions(action)).some(asksTask)
}

/** Whether somebody who starts these steps by hand has to choose a task for them. */
export function actionsNeedTask(actions: readonly AutomationAction[], context?: TaskContext): boolean {
  return actions.some((action, at) => {
    const here = automationTaskContextAfter(actions.slice(0, at), context)
    if (!here && namesTask(action)) return true
    if (!hasWays(action.type)) return lacksTask(action, here)
    if (action.type !== 'branch' && lacksTask(action, here)) return true
    return (['then', 'otherwise'] as const).some(path => actionsNeedTask(branchActions(action, path), here))
  })
}
