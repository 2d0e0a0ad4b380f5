import { type StepEntries, steps } from '#common/automations/catalogue/allRules.ts'
import type { Parameter, ParameterKind, RuleStep, ValuesOf } from '#common/automations/catalogue/featureRules.ts'

export type ActionType = keyof StepEntries

/** On which task a step works: `current` where it says nothing, `made` by an earlier step. Only steps whose task can be `chosen` have one. */
export const TASK_TARGETS = ['current', 'event', 'parent', 'made', 'specific'] as const
export type TaskTarget = (typeof TASK_TARGETS)[number]

/** What any step may say besides. Names only spare whoever describes the step a look at what the ids mean. */
export interface SharedParams {
  taskTarget?: TaskTarget
  targetTaskId?: string
  targetTaskName?: string
  /** Of what creates subtasks. */
  parentTaskSelection?: 'context' | 'specific'
  parentTaskId?: string
  parentTaskName?: string
  channelName?: string
  formLabel?: string
  listName?: string
  spaceName?: string
  emailLabel?: string
}

/** The parameters of a step, as far as somebody has given them. */
export type ActionParams<Type extends ActionType> = SharedParams &
  (StepEntries[Type] extends { params: infer Named } ? ValuesOf<Named> : object)

/** What rules can do, in the order in which people are offered it. */
export const actionTypes = Object.keys(steps) as ActionType[]

export const isActionType = (type: unknown): type is ActionType =>
  typeof type === 'string' && Object.hasOwn(steps, type)

/** What is known of a step. Older rules can have some that nobody knows any more. */
export const stepOf = (type: string): RuleStep | undefined => (isActionType(type) ? steps[type] : undefined)

/** All parameters of a step, with what there is to say of each. */
export const parametersOf = (type: string): readonly (readonly [name: string, parameter: Parameter])[] =>
  Object.entries(stepOf(type)?.params ?? {}).map(([name, entry]) => [
    name,
    typeof entry === 'string' ? { kind: entry as ParameterKind } : (entry as Parameter),
  ])

/** The step works without a task. These are offered to events that come without one. */
export const isFree = (type: string) => ['free', 'makes'].includes(stepOf(type)?.task ?? '')
