import type { OfferedConditions } from '#client/automations/shared/conditions/OfferedConditions.ts'
import { OPERATORS_WITHOUT_VALUES } from '#common/automations/model/conditionRules.ts'
import {
  type AutomationCondition,
  type ConditionGroup,
  type ConditionMember,
  type GroupOperator,
} from '#common/automations/model/rule.ts'

export const newCondition = (): AutomationCondition => ({ field: 'title', op: 'contains', value: '' })

/** So many members a group of the editor can have. */
export const mostMembers = (operator: GroupOperator) => (operator === 'NOT' ? 1 : 10)

type Offered = Pick<OfferedConditions, 'fields' | 'optionsByField'>

/** A condition after a change. What belonged to the field or the comparison before goes with it. */
export function changeCondition(
  condition: AutomationCondition,
  patch: Partial<AutomationCondition>,
  { fields, optionsByField }: Offered,
): AutomationCondition {
  const next = { ...condition, ...patch }
  const entry = fields.find(({ value }) => value === next.field)
  if (patch.op !== undefined) Object.assign(next, { valueSource: 'literal', valueFieldKey: '' })
  if (patch.field !== undefined) {
    const isListed = ['status', 'priority', 'task_type'].includes(next.field)
    const first = isListed ? optionsByField[next.field]?.[0]?.value : Object.keys(entry?.values ?? {})[0]
    Object.assign(next, {
      op: entry?.operators[0] ?? next.op,
      value: first ?? '',
      valueLabel: undefined,
      secondaryValue: '',
      currency: undefined,
      fieldKey: '',
      valueSource: 'literal',
      valueFieldKey: '',
      statusKey: '',
    })
  } else if (entry && !entry.operators.includes(next.op)) next.op = entry.operators[0]!
  if (OPERATORS_WITHOUT_VALUES.has(next.op)) Object.assign(next, { value: '', currency: undefined })
  if (next.op !== 'between') next.secondaryValue = ''
  return next
}

/** What somebody adds begins with the title, or with the first field where there is none. */
export function firstCondition(offered: Offered): AutomationCondition {
  const { fields } = offered
  const [first] = fields
  const begun = newCondition()
  return !first || fields.some(({ value }) => value === begun.field)
    ? begun
    : changeCondition(begun, { field: first.value }, offered)
}

/** A group with another operator. "Not" is said of one thing, so that it takes what was there as one group. */
export function changeOperator(group: ConditionGroup, operator: GroupOperator): ConditionGroup {
  const { conditions } = group
  const isTooMany = conditions.length > mostMembers(operator)
  return { operator, conditions: isTooMany ? [group] : conditions }
}

export const changeMember = (
  group: ConditionGroup,
  at: number,
  member: ConditionMember | undefined,
): ConditionGroup => ({
  ...group,
  conditions: group.conditions.toSpliced(at, 1, ...(member ? [member] : [])),
})
