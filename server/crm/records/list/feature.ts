import { z } from 'zod'
import { MOST_PROFILES } from '#common/crm/customers/records.ts'
import * as functions from '#common/crm/records/list/functions.ts'
import { RECORD_LAYOUTS } from '#common/crm/records/list/records.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, email, id, timeZone } from '#server/core/inputs.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { followStages } from '#server/crm/configuration/shared/followStages.ts'
import { assignRecords } from '#server/crm/records/list/assignRecords.ts'
import { countRecords } from '#server/crm/records/list/countRecords.ts'
import { findReplaced } from '#server/crm/records/shared/findReplaced.ts'
import { recordFilters } from '#server/crm/records/shared/recordFilters.ts'

const view = {
  kind: z.enum(CRM_RECORD_KINDS),
  name: z.string().trim().min(1).max(80),
  visibility: z.enum(['PERSONAL', 'WORKSPACE']),
  layout: z.enum(RECORD_LAYOUTS),
  filters: recordFilters,
  presentation: z.object({
    columns: z.array(id).max(100),
    sort: z.object({ field: id, direction: z.enum(['asc', 'desc']) }),
    isFlat: z.boolean().optional(),
  }),
}

/** What the lists of leads, deals, tickets and quotations need beside the records themselves. */
export default feature(functions, f => {
  f.record('CrmSavedView', {
    fields: view,
    parent: 'Workspace',
    read: 'VIEW',
    write: { own: 'VIEW' },
    isPersonal: ({ visibility }) => visibility === 'PERSONAL',
    permissions: { read: 'crm.access' },
  })
  followStages(f, 'CrmSavedView')
  f.record('CrmBatch', {
    home: 'person',
    fields: {
      owner_email: email,
      team_id: id.nullable(),
      results: z.array(z.object({ record_id: id, committed: z.boolean(), code: z.string().optional() })).max(50),
    },
    write: 'SYSTEM',
  })

  const access = may('crm.access')
  f.function(
    'countRecords',
    {
      input: {
        kind: view.kind,
        filters: recordFilters,
        days: z.tuple([z.union([day, z.literal('')]), day]).optional(),
        text: z.string().max(200).optional(),
        customer_id: z.array(id).max(MOST_PROFILES).optional(),
        within: z
          .object({
            dateField: z.enum(['created_date', 'expected_close']),
            from: day.optional(),
            until: day.optional(),
            timeZone,
          })
          .optional(),
        counted: z.boolean().optional(),
        today: day,
      },
      access,
    },
    countRecords,
  )
  f.function(
    'readReplaced',
    { input: { record_id: z.array(id).min(1).max(200) }, access },
    async ({ record_id }, c) => {
      const seen = toRecords(await c.lean('CrmRecord', ['id'], { query: { id: record_id, kind: 'QUOTE' } }))
      return seen.length
        ? findReplaced(
            c,
            seen.map(({ id }) => id),
          )
        : []
    },
  )
  f.function(
    'assignRecords',
    {
      input: {
        rows: z
          .array(z.object({ id, revision: id.optional() }))
          .min(1)
          .max(50),
        owner_email: email,
        team_id: id.nullable(),
      },
      access,
      once: 'SALES_BATCH',
    },
    assignRecords,
  )
  f.function(
    'saveSavedView',
    { input: { view_id: id.optional(), revision: id.optional(), ...view }, access, once: 'CRM_VIEW' },
    ({ view_id, revision, ...fields }, c) =>
      view_id ? c.update('CrmSavedView', view_id, fields, revision) : c.create('CrmSavedView', fields),
  )
  f.function(
    'deleteSavedView',
    { input: { view_id: id, revision: id.optional() }, access, once: 'CRM_VIEW' },
    async ({ view_id, revision }, c) => {
      await c.remove('CrmSavedView', view_id, revision)
      return { view_id }
    },
  )
})
