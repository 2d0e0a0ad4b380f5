import { lacksCustomers } from '#server/automations/runner/lacksCustomers.ts'
import { lacksPlace } from '#server/automations/shared/places.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whether a rule hears nothing, or can do nothing, as long as it runs as them. */
export async function isShutOut(
  person: Pick<Reading, 'list' | 'caller'>,
  rule: Parameters<typeof lacksCustomers>[1] & Parameters<typeof lacksPlace>[1],
) {
  if (lacksCustomers(person.caller, rule)) return true
  return rule.scope_type === 'WORKSPACE' ? !person.caller.standing : lacksPlace(person, rule)
}
