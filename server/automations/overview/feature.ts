import { z } from 'zod'
import * as functions from '#common/automations/overview/functions.ts'
import { AUDIT_ACTIONS } from '#common/automations/packs/records.ts'
import { decide, handOver, reviewRunner } from '#server/automations/overview/approvals.ts'
import { noteChanges } from '#server/automations/overview/audits.ts'
import { readHistory, readOverview } from '#server/automations/overview/readOverview.ts'
import { readRule } from '#server/automations/rules/saveRule.ts'
import { may, member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { job } from '#server/core/jobs/jobs.ts'

const manager = may('automations.manage')
const MOST_AUDITS = 200

export default feature(functions, f => {
  f.record('AutomationAudit', {
    fields: {
      rule_id: id,
      rule_name: z.string(),
      action: z.enum(AUDIT_ACTIONS),
      detail: z.string().nullish(),
    },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['rule_id'],
    isUnwatched: true,
  })
  f.follow('AutomationRule', noteChanges)
  f.job(job('reviewRunner'), reviewRunner)
  f.function('listAutomationRules', { input: {}, access: member }, (_, c) => readOverview(c))
  f.function('getAutomationRule', { input: { rule_id: id }, access: member }, ({ rule_id }, c) => readRule(c, rule_id))
  f.function('listAutomationHistory', { input: {}, access: member }, (_, c) => readHistory(c))
  f.function('approveAutomationRule', { input: { rule_id: id, base: id }, access: manager }, decide('APPROVED'))
  f.function('rejectAutomationRule', { input: { rule_id: id, base: id }, access: manager }, decide('REJECTED'))
  f.function(
    'transferAutomationOwnership',
    { input: { rule_id: id, next_owner_email: z.string().trim().toLowerCase().max(320) }, access: manager },
    handOver,
  )
  f.function('listAutomationAudits', { input: {}, access: manager }, async (_, c) => ({
    items: await c.asSystem.list('AutomationAudit', { sort: '-created_date', limit: MOST_AUDITS }),
  }))
})
