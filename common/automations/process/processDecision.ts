import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { ConditionGroup } from '#common/automations/model/rule.ts'
import { parseProcessAmount } from '#common/automations/process/parseProcessAmount.ts'
import type { StepCondition } from '#common/automations/process/processPlan.ts'

export interface ProcessDecision {
  kind: Exclude<StepCondition, 'always'>
  /** Null for what is no readable amount. */
  threshold: number | null
}

/** The decision about an amount that the conditions of a branch mean, if they mean one. */
export function processDecisionFromConditions(group: ConditionGroup | null | undefined): ProcessDecision | null {
  const conditions = flattenConditions(group)
  const [first] = conditions
  if (!first || conditions.some(({ field, value }) => field !== 'amount' || value !== first.value)) return null
  const threshold = parseProcessAmount(first.value)
  switch (conditions.map(({ op }) => op).join()) {
    case 'greater_than':
      return { kind: 'above', threshold }
    case 'less_than':
      return { kind: 'below', threshold }
    case 'greater_than,is':
      return group?.operator === 'OR' ? { kind: 'at_least', threshold } : null
    case 'less_than,is':
      return group?.operator === 'OR' ? { kind: 'at_most', threshold } : null
    default:
      return null
  }
}

/** Whether a process goes this way with an amount. */
export const isDecisionMet = ({ kind, threshold }: ProcessDecision, amount: number) =>
  threshold !== null &&
  {
    above: amount > threshold,
    at_least: amount >= threshold,
    below: amount < threshold,
    at_most: amount <= threshold,
  }[kind]

/** What holds whenever the other does not. */
export const oppositeDecision = {
  above: 'at_most',
  at_least: 'below',
  below: 'at_least',
  at_most: 'above',
} as const satisfies Record<ProcessDecision['kind'], ProcessDecision['kind']>
