import { facts } from '#common/automations/catalogue/allRules.ts'
import type { RuleFact } from '#common/automations/catalogue/featureRules.ts'

export interface ConditionFieldEntry extends RuleFact {
  value: string
}

/** All that conditions can look at. */
export const conditionFields: readonly ConditionFieldEntry[] = Object.entries(facts).map(([value, fact]) => ({
  value,
  ...fact,
}))

/** What is known of a field. */
export const conditionFieldEntry = (field: string): RuleFact | undefined =>
  Object.hasOwn(facts, field) ? facts[field] : undefined
