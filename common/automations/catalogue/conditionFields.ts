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

/** Fields that a workspace has thought of itself stand in the catalogue as one: `customer.own_*`. */
export const catalogueNameOf = (field: string) => field.replace(/(?<=\.own_).*/s, '*')

/** What is known of a field. */
export function conditionFieldEntry(field: string): RuleFact | undefined {
  const name = catalogueNameOf(field)
  return Object.hasOwn(facts, name) ? facts[name] : undefined
}
