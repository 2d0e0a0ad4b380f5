import '#server/crm/configuration/copy.ts'
import { z } from 'zod'
import * as functions from '#common/crm/configuration/functions.ts'
import { DEAL_CATEGORIES } from '#common/crm/records/recordLabels.ts'
import { feature } from '#server/core/feature.ts'
import { timeZone } from '#server/core/inputs.ts'
import { configurePipeline, configureQueue } from '#server/crm/configuration/configure.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { serviceGoals } from '#server/crm/operations/shared/goalsInput.ts'

const id = z.string().min(1).max(100)
const name = z.string().trim().min(1).max(120)
const key = z
  .string()
  .trim()
  .toLowerCase()
  .regex(/^[a-z\d][a-z\d_-]{0,59}$/, 'A code has Latin letters, digits and hyphens.')
  .meta({ examples: ['sales'] })
const stage = { key, name, category: z.enum(DEAL_CATEGORIES), probability: z.number().min(0).max(100) }
const configured = { id: id.optional(), revision: z.string().max(50).optional(), name }

/** What records of the CRM refer to. All who use it read this, and its admins change it. */
export default feature(functions, f => {
  const rules = { parent: 'Workspace', read: 'VIEW', write: 'SYSTEM', permissions: { read: 'crm.access' } } as const
  const common = { name, key, archived: z.boolean() }
  f.record('CrmPipeline', { ...rules, fields: { ...common, stages: z.array(z.object({ ...stage, id })) } })
  const ofQueue = { timezone: timeZone, service_goals: serviceGoals.optional() }
  f.record('CrmQueue', { ...rules, fields: { ...common, ...ofQueue } })

  const input = { ...configured, key: key.optional(), archived: z.boolean().optional() }
  f.function(
    'configurePipeline',
    {
      input: { ...input, stages: z.array(z.object(stage)).min(1).max(50), moves: z.record(key, key).optional() },
      access: configuresCrm,
      once: 'CRM_CONFIGURATION',
    },
    configurePipeline,
  )
  f.function(
    'configureQueue',
    { input: { ...input, ...ofQueue }, access: configuresCrm, once: 'CRM_CONFIGURATION' },
    configureQueue,
  )
})
