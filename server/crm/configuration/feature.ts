import '#server/crm/configuration/copy.ts'
import { z } from 'zod'
import * as functions from '#common/crm/configuration/functions.ts'
import { DEAL_CATEGORIES } from '#common/crm/records/recordLabels.ts'
import { feature } from '#server/core/feature.ts'
import { id, name, timeZone } from '#server/core/inputs.ts'
import { checkPipeline, checkQueue, MOST_FORMER } from '#server/crm/configuration/configure.ts'
import { keepTeamNames } from '#server/crm/configuration/keepTeamNames.ts'
import { definition, definitionKey } from '#server/crm/configuration/shared/definition.ts'
import { serviceGoals } from '#server/crm/operations/shared/goalsInput.ts'
import { offerToStarters } from '#server/crm/starters/shared/offerToStarters.ts'

const stage = {
  key: definitionKey,
  name,
  category: z.enum(DEAL_CATEGORIES),
  probability: z.number().min(0).max(100),
}

/** What records of the CRM refer to. All who use it read this, and its admins change it. */
export default feature(functions, f => {
  const pipelines = definition(f, 'CrmPipeline', {
    fields: {
      stages: z.array(z.object({ ...stage, id })),
      former_stages: z
        .array(z.object({ id, name, category: stage.category, successor_id: id.optional() }))
        .max(MOST_FORMER)
        .optional(),
    },
    input: {
      stages: z.array(z.object(stage)).min(1).max(50),
      moves: z.record(definitionKey, definitionKey).optional(),
      reasons: z.record(definitionKey, z.string().trim().max(2000)).optional(),
    },
    check: checkPipeline,
    history: ['stages'],
  })
  f.function('configurePipeline', pipelines.saving, pipelines.save)
  offerToStarters('CrmPipeline', pipelines.save)
  f.record('CrmFormerTeam', {
    fields: { team_id: id, name },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  })
  f.follow('Team', keepTeamNames)
  const queues = definition(f, 'CrmQueue', {
    fields: { timezone: timeZone, service_goals: serviceGoals.optional() },
    check: checkQueue,
  })
  f.function('configureQueue', queues.saving, queues.save)
  offerToStarters('CrmQueue', queues.save)
})
