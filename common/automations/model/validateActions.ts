import { PARENT_TASK_ACTIONS, TASK_CREATING_ACTIONS } from '#common/automations/catalogue/actions.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import { automationOptionErrors, automationTaskChange, isBlank } from '#common/automations/model/actionRules.ts'
import { branchActions } from '#common/automations/model/conditionGroups.ts'
import { type Problem, textIn } from '#common/automations/model/copy.ts'
import type { AutomationAction, TaskContext } from '#common/automations/model/rule.ts'
import { automationTaskContextAfter, lacksTask } from '#common/automations/model/taskContext.ts'
import type { Language } from '#common/core/text/language.ts'

/** What certain steps can't do without, and what is said where it is missing. */
const required: readonly (readonly [types: string, params: string, problem: Problem])[] = [
  [
    'add_assignee remove_assignee assign_to_email add_follower_email remove_follower_email request_approval',
    'email',
    'Choose the person for this action.',
  ],
  ['notify_people add_multiple_followers', 'emailsText', 'Choose at least one recipient.'],
  ['move_to_list', 'listId', 'Choose the destination list.'],
  ['move_to_space', 'spaceId', 'Choose the destination space.'],
  ['send_chat_message reply_in_thread attach_clip_to_message', 'channelId', 'Choose a chat or channel.'],
  ['request_form_response', 'formId email', 'Choose a form and its recipient.'],
  ['create_subtask', 'title', 'Enter the subtask title.'],
  ['create_multiple_subtasks', 'titlesText', 'Enter at least one subtask title.'],
]

function* problemsOf(action: AutomationAction, context: TaskContext | undefined): Generator<Problem> {
  const { type } = action
  const params = action.params ?? {}
  const { listId, personalList, templateId, title } = params
  yield* automationOptionErrors(type, params)
  const error = automationTaskChange(type, params)?.error
  if (error) yield error
  if (lacksTask(action, context)) yield 'Create a task in an earlier step before using this task action.'
  if (PARENT_TASK_ACTIONS.has(type) && params.parentTaskSelection === 'specific' && isBlank(params.parentTaskId))
    yield 'Choose the parent task.'
  if (TASK_CREATING_ACTIONS.has(type)) {
    if (isBlank(listId) && !personalList) yield 'Choose the destination list.'
    if (type === 'apply_task_template' && isBlank(templateId)) yield 'Choose a task template.'
    if (type === 'create_task' && isBlank(title) && isBlank(templateId)) yield 'Enter the task title.'
  }
  for (const [types, names, problem] of required)
    if (types.split(' ').includes(type) && names.split(' ').some(name => isBlank(params[name]))) yield problem
  const isEmptyBranch = !branchActions(action, 'then').length && !branchActions(action, 'otherwise').length
  if (type === 'branch' && isEmptyBranch) yield 'Add an action to at least one branch.'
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
): ActionProblem[] {
  let context = start
  return actions.flatMap((action, at) => {
    const step = `${prefix}${at + 1}`
    const here = context
    context = automationTaskContextAfter([action], here)
    const problems = [...problemsOf(action, here)].map(problem => ({ step, message: textIn(language)(problem) }))
    if (action.type !== 'branch') return problems
    return [
      ...problems,
      ...validate(branchActions(action, 'then'), language, here, `${step}.1.`),
      ...validate(branchActions(action, 'otherwise'), language, here, `${step}.2.`),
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
