import { stepOf, TASK_TARGETS } from '#common/automations/catalogue/actions.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import { branchActions, hasWays } from '#common/automations/model/conditionGroups.ts'
import { textIn } from '#common/automations/model/copy.ts'
import { makesTask } from '#common/automations/model/earlierTasks.ts'
import { isBlank } from '#common/automations/model/lacks.ts'
import { automationOptionErrors } from '#common/automations/model/optionErrors.ts'
import type { AutomationAction, TaskContext } from '#common/automations/model/rule.ts'
import { automationTaskContextAfter, lacksTask } from '#common/automations/model/taskContext.ts'
import type { Language } from '#common/core/text/language.ts'

function* problemsOf(
  action: AutomationAction,
  context: TaskContext | undefined,
  language: Language,
): Generator<string> {
  const t = textIn(language)
  const { type } = action
  const params = action.params ?? {}
  const { taskTarget, targetTaskId, parentTaskSelection, parentTaskId } = params
  const task = stepOf(type)?.task
  yield* automationOptionErrors(type, params, language)
  if (taskTarget) {
    if (task !== 'chosen' || !TASK_TARGETS.some(target => target === taskTarget))
      yield t('Choose a supported task target.')
    if ((taskTarget === 'specific' || taskTarget === 'made') && isBlank(targetTaskId))
      yield t('Choose the target task.')
  }
  if (lacksTask(action, context)) yield t('Create a task in an earlier step before using this task action.')
  if (task === 'inside' && parentTaskSelection === 'specific' && isBlank(parentTaskId))
    yield t('Choose the parent task.')
}

export interface ActionProblem {
  /** As people count: "2.1.1" is the first step of the first path of the second one. */
  step: string
  message: string
}

function validate(
  actions: readonly AutomationAction[],
  language: Language,
  start: TaskContext | undefined,
  prefix: string,
  earlier: readonly (string | undefined)[] = [],
): ActionProblem[] {
  const t = textIn(language)
  let context = start
  return actions.flatMap((action, at) => {
    const step = `${prefix}${at + 1}`
    const here = context
    context = automationTaskContextAfter([action], here)
    const known = [...earlier, ...actions.slice(0, at).flatMap(each => (makesTask(each) ? each.id : []))]
    const { after: listed, taskTarget, targetTaskId } = action.params ?? {}
    const after = [...(Array.isArray(listed) ? listed : []), ...(taskTarget === 'made' ? [targetTaskId] : [])]
    const problems = [
      ...problemsOf(action, here, language),
      ...(after.every(id => known.includes(id as string))
        ? []
        : [t('A task can only wait for one that an earlier step makes.')]),
    ].map(message => ({ step, message }))
    if (!hasWays(action.type)) return problems
    return [
      ...problems,
      ...validate(branchActions(action, 'then'), language, here, `${step}.1.`, known),
      ...validate(branchActions(action, 'otherwise'), language, here, `${step}.2.`, known),
    ]
  })
}

/** What the steps of a rule still lack. */
export const validateAutomationActions = (
  actions: readonly AutomationAction[],
  event: string,
  language: Language = 'en',
  { context = triggerTaskContext(event), prefix = '' }: { context?: TaskContext; prefix?: string } = {},
) => validate(actions, language, context, prefix)
