import type { Kind } from '#common/core/records.ts'
import { tooManyRules } from '#server/automations/errors.ts'
import { countRecords } from '#server/automations/queries.ts'
import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'

/** So many rules a workspace has at most, together with all else that hears what happens there. */
export const MOST_RULES = 1000

const kinds = new Set<Kind>(['AutomationRule'])

/** For what hears of events as rules do, and so counts as one: `countAsRules('CrmEventConnection')`. */
export const countAsRules = (kind: Kind) => void kinds.add(kind)

export const countRules = (queries: Queries, workspace: string) => countRecords(queries, workspace, [...kinds])

/** Refuses one more than there can be. Two can not take the last place at once. */
export async function checkRuleQuota(c: Changing) {
  await waitForTurn(c.queries, `rules of ${c.caller.workspace}`)
  if ((await countRules(c.queries, c.caller.workspace)) >= MOST_RULES) throw tooManyRules(MOST_RULES)
}
