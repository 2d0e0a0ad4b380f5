import { lacksCustomers } from '#server/automations/runner/lacksCustomers.ts'
import type { RuleThen } from '#server/automations/runner/runState.ts'
import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { findNamed } from '#server/core/reach/colleagues.ts'

/** Who hears of what becomes of a rule: its owner. Once they have left, or can not open it, the owner of the workspace does. */
export async function findRuleOwner(c: Changing, workspace: string, rule: RuleThen) {
  const person = await findNamed(c.queries, workspace, rule.owner_email)
  const isThere = !!person?.standing && !lacksCustomers(person, rule)
  const { owner_email } = await c.systemIn(workspace).get('Workspace', workspace)
  return findAccount(c.queries, isThere ? rule.owner_email : owner_email)
}
