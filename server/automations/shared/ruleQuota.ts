import type { Kind } from '#common/core/records.ts'
import { tooManyRules } from '#server/automations/errors.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

/** So many rules a workspace has at most, together with all else that hears what happens there. */
export const MOST_RULES = 1000

const kinds = new Set<Kind>(['AutomationRule'])

/** For what hears of events as rules do, and so counts as one: `countAsRules('CrmEventConnection')`. */
export const countAsRules = (kind: Kind) => void kinds.add(kind)

export async function countRules({ asSystem }: Pick<Reading, 'asSystem'>) {
  const groups = await Promise.all([...kinds].map(kind => asSystem.group(kind, {})))
  return groups.flat().reduce((sum, { count }) => sum + count, 0)
}

/** Refuses one more than there can be. Two can not take the last place at once. */
export async function checkRuleQuota(c: Changing) {
  await waitForTurn(c.queries, `rules of ${c.caller.workspace}`)
  if ((await countRules(c)) >= MOST_RULES) throw tooManyRules(MOST_RULES)
}
