import { z } from 'zod'
import { MOST_GOAL_MINUTES } from '#common/crm/operations/serviceGoals.ts'
import * as functions from '#common/crm/sales/distribution/functions.ts'
import { MOST_IN_TURN } from '#common/crm/sales/distribution/records.ts'
import { stale } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { email, revision, someOf, timeZone } from '#server/core/inputs.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { serviceGoals } from '#server/crm/operations/shared/goalsInput.ts'

/** Who gets new leads in turn, and how soon these are answered. */
export default feature(functions, f => {
  const fields = {
    user_emails: someOf(email).max(MOST_IN_TURN),
    responseMinutes: z.int().min(1).max(MOST_GOAL_MINUTES).nullable(),
    serviceCalendar: serviceGoals.shape.serviceCalendar,
    timezone: timeZone,
  }
  f.record('CrmLeadDistribution', {
    fields,
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    history: ['user_emails', 'responseMinutes'],
  })
  f.record('CrmLeadTurn', { fields: { last_email: email }, parent: 'Workspace', read: 'SYSTEM', write: 'SYSTEM' })
  f.function(
    'saveLeadDistribution',
    { input: { ...fields, revision }, access: configuresCrm, once: 'LEAD_DISTRIBUTION' },
    async ({ revision, ...rule }, c) => {
      const [before] = await c.asSystem.list('CrmLeadDistribution', { limit: 1 })
      // Whoever has left the CRM need not be taken out first.
      await checkCrmPeople(
        c,
        rule.user_emails.filter(each => !before?.user_emails.includes(each)),
      )
      if (!before) {
        const id = fixedId(c.caller.workspace, 'lead-distribution')
        return c.asSystem.create('CrmLeadDistribution', { id, ...rule })
      }
      if (!revision) throw stale()
      return c.asSystem.update('CrmLeadDistribution', before.id, rule, revision)
    },
  )
})
