import { z } from 'zod'
import { mayKey, principalKey } from '#common/access/principals.ts'
import { compareDecimals } from '#common/core/decimals.ts'
import * as functions from '#common/crm/collections/functions.ts'
import { COMMISSION_BASES, type CommissionRule, PROMISE_STATES } from '#common/crm/collections/records.ts'
import { hideAmounts } from '#common/crm/governance/fieldAccess.ts'
import { may, on, type Rule } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, email, id, name, timeZone } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { findReplaced } from '#server/crm/accounting/shared/findReplaced.ts'
import {
  listCollections,
  listLatePromises,
  planCredit,
  savePromise,
  sumCollections,
} from '#server/crm/collections/collections.ts'
import { readCommission, saveCommissionRule, saveProposal } from '#server/crm/collections/readCommission.ts'
import { plannedDay } from '#server/crm/forecasts/shared/daysIn.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

/** Each looks at all open invoices: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 2)

const sampleRule: CommissionRule = {
  label: 'Spring',
  credited_email: 'ada@example.com',
  currency: 'EUR',
  amountUnit: 'EUR',
  ratePercent: '5',
  basis: 'OBSERVED_COLLECTED',
  startsOn: '2026-01-01',
  endsOn: '2026-03-31',
  timezone: 'UTC',
}

/** What customers still owe and have promised to pay, and what those get who have won it. */
export default feature(functions, f => {
  const usesCrm = may('crm.access')
  const managesRevenue: [Rule<unknown>, Rule<unknown>] = [usesCrm, may('crm.revenue')]
  const promise = {
    amount,
    promisedOn: day,
    state: z.enum(PROMISE_STATES),
    note: z.string().trim().min(1).max(2000),
  }
  f.record('CrmPaymentPromise', {
    fields: {
      ...promise,
      note: z.string().max(2000), // nothing is left of it once the customer was erased
      resource_id: id,
      record_id: id,
      outstanding: z.string().nullish(),
      is_current: z.boolean(),
    },
    // It says nothing to whoever reads only the invoice, or only the record.
    parent: { CrmAccountingResource: 'resource_id' },
    read: 'SYSTEM',
    write: 'SYSTEM',
    index: ['record_id', 'state'],
  })

  const rule = {
    label: name,
    credited_email: email,
    currency,
    amountUnit: z.string().trim().min(1).max(20),
    ratePercent: amount.refine(rate => compareDecimals(rate, '100') <= 0, 'A commission is a part of the whole.'),
    basis: z.enum(COMMISSION_BASES),
    startsOn: plannedDay,
    endsOn: plannedDay,
    timezone: timeZone,
  }
  f.record('CrmCommissionRule', {
    fields: rule,
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    circle: ({ credited_email }) => ({
      [principalKey('USER', credited_email)]: 'VIEW',
      [mayKey('crm.revenue')]: 'EDIT',
    }),
    others: 'NONE',
    sample: sampleRule,
  })
  f.record('CrmCommissionProposal', {
    fields: {
      rule_id: id,
      rule: z.object(rule),
      report: z.object({
        basisTotal: z.string(),
        proposalTotal: z.string(),
        invoices: z.int(),
        excluded: z.record(z.string(), z.int()),
      }),
    },
    parent: { CrmCommissionRule: 'rule_id' },
    hiddenFrom: hideAmounts('report'),
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
    sample: { rule: sampleRule, report: { basisTotal: '0', proposalTotal: '0', invoices: 0, excluded: {} } },
  })

  f.function(
    'listCollections',
    {
      input: {
        today: day,
        text: z.string().trim().max(200).optional(),
        after: z
          .string()
          .regex(/^\d{1,6}$/)
          .nullish()
          .meta({ examples: ['50'] }),
        limit: z.int().min(1).max(500).optional(),
      },
      access: usesCrm,
    },
    (input, c) => inLine(c.caller.account, () => listCollections(input, c)),
  )
  f.function('sumCollections', { input: {}, access: usesCrm }, (_, c) =>
    inLine(c.caller.account, () => sumCollections(c)),
  )
  f.function('planCredit', { input: { today: day }, access: usesCrm }, (input, c) =>
    inLine(c.caller.account, () => planCredit(input, c)),
  )
  // What was promised for another invoice says nothing of this one.
  f.follow('CrmAccountingResource', async (changes, c) => {
    const resource_id = findReplaced(changes)
    if (!resource_id.length) return
    const inside = c.systemIn(changes[0]!.workspaceId)
    const query = { resource_id, is_current: true }
    for (const { id } of await inside.list('CrmPaymentPromise', { query, limit: resource_id.length }))
      await inside.update('CrmPaymentPromise', id, { is_current: false })
  })
  f.function('listLatePromises', { input: { today: day }, access: usesCrm }, listLatePromises)
  const reviewed = z.literal(true)
  f.function(
    'savePromise',
    {
      input: { ...promise, recordId: id, resourceId: id, observation: z.int(), before: id.optional(), reviewed },
      access: [on('CrmRecord', 'recordId', 'EDIT'), on('CrmAccountingResource', 'resourceId', 'VIEW')],
      once: 'COLLECTION_PROMISE',
    },
    savePromise,
  )

  f.function(
    'saveCommissionRule',
    { input: { ...rule, reviewed }, access: managesRevenue, once: 'COMMISSION_RULE' },
    saveCommissionRule,
  )
  const ofRule = on('CrmCommissionRule', 'rule_id', 'VIEW')
  f.function('previewCommission', { input: { rule_id: id }, access: ofRule }, ({ rule_id }, c) =>
    inLine(c.caller.account, async () => readCommission(await c.get('CrmCommissionRule', rule_id), c)),
  )
  f.function(
    'saveProposal',
    {
      input: { rule_id: id, digest: z.string().max(100), reviewed },
      access: [...managesRevenue, ofRule],
      once: 'COMMISSION_PROPOSAL',
    },
    saveProposal,
  )
})
