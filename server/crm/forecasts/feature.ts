import { z } from 'zod'
import { mayKey, principalKey } from '#common/access/principals.ts'
import * as functions from '#common/crm/forecasts/functions.ts'
import type { AskedForecast } from '#common/crm/forecasts/functions.ts'
import {
  FORECAST_VISIBILITIES,
  type SalesTarget,
  TARGET_MEASURES,
  TARGET_SCOPES,
} from '#common/crm/forecasts/records.ts'
import { hideAmounts } from '#common/crm/governance/fieldAccess.ts'
import { FORECAST_CATEGORIES } from '#common/crm/records/recordLabels.ts'
import { may, on, type Rule } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, name, revision, timeZone } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import {
  adjustForecast,
  classifyDeal,
  saveForecast,
  saveSalesTarget,
  submitForecast,
} from '#server/crm/forecasts/changes.ts'
import { readForecast } from '#server/crm/forecasts/readForecast.ts'
import { readInvoiceChoices } from '#server/crm/forecasts/readInvoiceChoices.ts'
import { listDeals, readPlan } from '#server/crm/forecasts/readPlan.ts'
import { readTarget } from '#server/crm/forecasts/readTarget.ts'
import { plannedDay } from '#server/crm/forecasts/shared/daysIn.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

/** Each looks at all deals: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 2)

const word = z.string().trim().max(200)
const revenue = mayKey('crm.revenue')
const sampleTarget: SalesTarget = {
  label: 'Spring',
  scope: 'REP',
  scopeId: 'ada@example.com',
  measure: 'WON_VALUE',
  target: '100',
  currency: 'EUR',
  startsOn: '2026-01-01',
  endsOn: '2026-03-31',
  timezone: 'UTC',
}

/** What deals will bring, as seen at some moment, and what people should reach. */
export default feature(functions, f => {
  const managesRevenue: [Rule<unknown>, Rule<unknown>] = [may('crm.access'), may('crm.revenue')]
  const ofManagers = {
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    others: 'NONE',
  } as const
  f.record('CrmForecast', {
    ...ofManagers,
    fields: {
      label: name,
      currency,
      timezone: timeZone,
      asOf: z.iso.datetime(),
      closesFrom: plannedDay.nullish(),
      closesTo: plannedDay.nullish(),
      visibility: z.enum(FORECAST_VISIBILITIES),
      owner_email: email.nullish(),
      team_id: id.nullish(),
      territory_id: id.nullish(),
    },
    isPersonal: ({ visibility }) => visibility === 'PRIVATE',
    circle: (_, author) => ({ [revenue]: 'VIEW', [principalKey('USER', author)]: 'VIEW' }),
  })

  const targetShape = {
    label: name,
    scope: z.enum(TARGET_SCOPES),
    scopeId: id,
    measure: z.enum(TARGET_MEASURES),
    target: amount,
    currency,
    amountUnit: word.optional(),
    connectionId: word.optional(),
    productCode: word.optional(),
    startsOn: plannedDay,
    endsOn: plannedDay,
    timezone: timeZone,
  }
  f.record('CrmSalesTarget', {
    ...ofManagers,
    fields: targetShape,
    circle: ({ scope, scopeId }) => ({
      ...(scope !== 'TERRITORY' && { [principalKey(scope === 'REP' ? 'USER' : 'TEAM', scopeId)]: 'VIEW' }),
      [revenue]: 'EDIT',
    }),
    sample: sampleTarget,
  })
  f.record('CrmForecastSubmission', {
    ...ofManagers,
    fields: {
      label: name,
      commentary: z.string().max(4000).optional(),
      target_id: id,
      targetVersion: id,
      target: z.object(targetShape),
      asOf: z.iso.datetime(),
    },
    // Whoever has answered for it goes on reading it, also when others manage forecasts by now.
    circle: (_, author) => ({ [principalKey('USER', author)]: 'VIEW', [revenue]: 'EDIT' }),
    index: ['target_id'],
    sample: { target: sampleTarget },
  })
  f.record('CrmForecastAdjustment', {
    fields: {
      submission_id: id,
      version: z.int().min(1),
      estimate: amount,
      reason: z.string().trim().min(1).max(2000),
    },
    parent: { CrmForecastSubmission: 'submission_id' },
    hiddenFrom: hideAmounts('estimate'),
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
  })

  f.function(
    'saveForecast',
    {
      input: {
        label: name,
        currency,
        timezone: timeZone,
        asOfDate: plannedDay,
        closesFrom: z.union([plannedDay, z.literal('')]),
        closesTo: z.union([plannedDay, z.literal('')]),
        visibility: z.enum(FORECAST_VISIBILITIES),
        owner_email: z.union([email, z.literal('')]),
        team_id: id.optional(),
        territory_id: id.optional(),
      },
      access: managesRevenue,
      once: 'FORECAST_SNAPSHOT',
    },
    saveForecast,
  )
  f.function(
    'readForecast',
    { input: { forecast_id: id }, access: on('CrmForecast', 'forecast_id', 'VIEW') },
    ({ forecast_id }, c) =>
      inLine(c.caller.account, async () => readForecast(await c.get('CrmForecast', forecast_id), c)),
  )

  f.function(
    'saveSalesTarget',
    {
      input: { target_id: id.optional(), revision, ...targetShape },
      access: managesRevenue,
      once: 'SALES_TARGET',
    },
    saveSalesTarget,
  )
  f.function(
    'readSalesTarget',
    { input: { target_id: id }, access: on('CrmSalesTarget', 'target_id', 'VIEW') },
    ({ target_id }, c) => inLine(c.caller.account, async () => readTarget(await c.get('CrmSalesTarget', target_id), c)),
  )

  f.function(
    'readInvoiceChoices',
    { input: { connection_id: id.optional() }, access: managesRevenue },
    readInvoiceChoices,
  )

  f.function(
    'classifyDeal',
    {
      input: { record_id: id, revision, category: z.enum(FORECAST_CATEGORIES) },
      access: managesRevenue,
      once: 'FORECAST_CATEGORY',
    },
    classifyDeal,
  )
  const asked = { target_id: id, submission_id: id.optional() }
  const readsForecast: [Rule<unknown>, Rule<AskedForecast>] = [
    may('crm.access'),
    {
      needs: 'workspace',
      check: ({ submission_id }, c) =>
        submission_id ? c.check('CrmForecastSubmission', submission_id, 'VIEW') : may('crm.revenue').check({}, c),
    },
  ]
  f.function('readForecastPlan', { input: { ...asked, compareId: id.optional() }, access: readsForecast }, (input, c) =>
    inLine(c.caller.account, () => readPlan(input, c)),
  )
  f.function(
    'listForecastDeals',
    {
      input: {
        ...asked,
        text: word.optional(),
        after: z
          .string()
          .regex(/^\d{1,6}$/)
          .nullish()
          .meta({ examples: ['50'] }),
        limit: z.int().min(1).max(500).optional(),
      },
      access: readsForecast,
    },
    (input, c) => inLine(c.caller.account, () => listDeals(input, c)),
  )
  const reviewed = z.literal(true)
  f.function(
    'submitForecast',
    {
      input: {
        label: name,
        target_id: id,
        targetVersion: id,
        snapshotId: id,
        commentary: z.string().trim().max(4000),
        reviewed,
      },
      access: managesRevenue,
      once: 'FORECAST_SUBMISSION',
    },
    submitForecast,
  )
  f.function(
    'adjustForecast',
    {
      input: {
        submission_id: id,
        version: z.int().min(0),
        estimate: amount,
        reason: z.string().trim().min(1).max(2000),
        reviewed,
      },
      access: [...managesRevenue, on('CrmForecastSubmission', 'submission_id', 'VIEW')],
      once: 'FORECAST_ADJUSTMENT',
    },
    adjustForecast,
  )
})
