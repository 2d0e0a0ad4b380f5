import type {
  AutomationAction,
  AutomationCondition,
  ConditionGroup,
  ConditionMember,
} from '#common/automations/model/rule.ts'

/** Where somebody has said nothing else about a condition that comes from elsewhere. */
export const DEFAULT_CONDITION: Readonly<AutomationCondition> = { field: 'status', op: 'is', value: 'done' }

export const isConditionGroup = (value: unknown): value is ConditionGroup =>
  !!value && typeof value === 'object' && Array.isArray((value as ConditionGroup).conditions)

/** A group from which somebody has taken all conditions says nothing beside others. */
export const isEmptied = (member: ConditionMember): boolean =>
  isConditionGroup(member) && member.conditions.every(isEmptied)

const withoutEmptied = (member: ConditionMember): ConditionMember =>
  isConditionGroup(member)
    ? { ...member, conditions: member.conditions.filter(each => !isEmptied(each)).map(withoutEmptied) }
    : member

/** A group or condition in its proper form, wherever it comes from. */
export function normalizeConditionGroup(value: unknown): ConditionMember {
  if (!isConditionGroup(value)) return { ...DEFAULT_CONDITION, ...(value as Partial<AutomationCondition> | null) }
  const named = String(value.operator ?? '').toUpperCase()
  const operator = named === 'OR' || named === 'NOT' ? named : 'AND'
  const conditions = value.conditions.map(normalizeConditionGroup)
  return { ...value, operator, conditions: conditions.length ? conditions : [{ ...DEFAULT_CONDITION }] }
}

/** Conditions as a group, wherever they come from. */
export function toGroup(conditions: ConditionMember | null | undefined): ConditionGroup {
  if (!conditions || isEmptied(conditions)) return { operator: 'AND', conditions: [] }
  const known = normalizeConditionGroup(withoutEmptied(conditions))
  return isConditionGroup(known) ? known : { operator: 'AND', conditions: [known] }
}

/** All single conditions of a group, whatever it makes of them. */
export const flattenConditions = (conditions: ConditionMember | null | undefined): AutomationCondition[] =>
  isConditionGroup(conditions) ? conditions.conditions.flatMap(flattenConditions) : conditions ? [conditions] : []

/** The group by which a branch chooses. Some lie under an older name. */
export const branchConditions = ({ params }: AutomationAction) =>
  (params?.conditions ?? params?.condition ?? null) as ConditionMember | null

/** One of the two lists of a branch. */
export const branchActions = ({ params }: AutomationAction, path: 'then' | 'otherwise') =>
  Array.isArray(params?.[path]) ? (params[path] as AutomationAction[]) : []

/** Whether a step has two lists of its own, of which the rule goes on with one. */
export const hasWays = (type: string) => type === 'branch' || type === 'wait_for_task'

/** Every step, those of all branches included, in the order in which people read them. */
export const flattenActions = (actions: readonly AutomationAction[] | null | undefined): AutomationAction[] =>
  (actions ?? []).flatMap(action =>
    hasWays(action.type)
      ? [
          action,
          ...flattenActions(branchActions(action, 'then')),
          ...flattenActions(branchActions(action, 'otherwise')),
        ]
      : [action],
  )
