import { ruleNotApproved } from '#server/automations/errors.ts'
import { startRuns } from '#server/automations/runner/startRuns.ts'
import { rulesIn } from '#server/automations/shared/programName.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

interface Reported {
  workspace_id: string
  rule_id: string
  title?: string
  description?: string
  source_type?: string
}

/** Lets a rule hear what another program reports to its address. What it has caused itself by way of others it does not answer. */
export async function hearProgram({ workspace_id, rule_id, ...said }: Reported, c: Changing) {
  const [rule] = await c.systemIn(workspace_id).list('AutomationRule', { query: { id: rule_id } })
  if (rule?.event !== 'webhook.received') throw notFound()
  if (rule.approval_status !== 'APPROVED') throw ruleNotApproved()
  const event = { type: rule.event, actor: null, context: { workspace_id, ...said } } as const
  if (rule.is_active && !rulesIn(c.origin.device).includes(rule.id)) await startRuns(c, workspace_id, [event], [rule])
  return { accepted: true }
}
