import { z } from 'zod'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import * as functions from '#common/crm/sales/routing/functions.ts'
import { ROUTE_MODES } from '#common/crm/sales/routing/records.ts'
import { on } from '#server/core/access.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { email, id, revision } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { findQueue } from '#server/crm/configuration/shared/workflows.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { noteTurns } from '#server/crm/sales/routing/noteTurns.ts'
import { applyRouting, evaluateRouting, listRoutings } from '#server/crm/sales/routing/routings.ts'

/** As much as people can type in one line. */
const skills = z
  .array(z.string().trim().min(1).max(100))
  .refine(all => all.join(', ').length <= 1200, 'These are too many skills.')

/** Whoever may not use the CRM any more need not be taken out first. */
async function checkRoute(
  { queueId, agents }: SavedDefinition<'CrmServiceRoute'>,
  c: Changing,
  own?: RecordOf<'CrmServiceRoute'>,
) {
  if (queueId !== own?.current?.queueId && !(await findQueue(c, queueId ?? null))) throw notFound()
  if (!agents) return
  const emails = agents.map(({ email }) => email)
  if (new Set(emails).size < emails.length) throw wrongInput('An agent can stand there once.')
  const known = own?.current?.agents.map(({ email }) => email) ?? []
  await checkCrmPeople(
    c,
    emails.filter(each => !known.includes(each)),
  )
}

/** Who is to get a ticket, by what they know, how much they have, and whether they are there. */
export default feature(functions, f => {
  const routes = definition(f, 'CrmServiceRoute', {
    fields: {
      labelFa: z.string().trim().max(120),
      queueId: id,
      requiredSkills: skills,
      availabilityMinutes: z.int().min(1).max(1440),
      agents: z
        .array(z.object({ email, skills, maxOpen: z.int().min(1).max(1000), escalation: z.boolean() }))
        .min(1)
        .max(100),
    },
    check: checkRoute,
    hasFixedKey: true,
    versions: true,
    hasCurrent: true,
  })
  f.function('configureServiceRoute', routes.saving, routes.save)
  f.record('CrmAgentTurn', {
    fields: { email, got_at: z.iso.datetime() },
    parent: 'Workspace',
    read: 'SYSTEM',
    write: 'SYSTEM',
    index: ['email'],
    skipsTrash: true,
  })
  f.follow('CrmRecord', noteTurns)

  const inLine = fewOfEach(3, 1)
  const edits = on('CrmRecord', 'record_id', 'EDIT')
  f.function(
    'listRoutings',
    {
      input: { record_id: id, after: z.string().max(1000).nullish() },
      access: on('CrmRecord', 'record_id', 'VIEW'),
    },
    (input, c) => inLine(c.caller.account, () => listRoutings(input, c)),
  )
  f.function(
    'evaluateRouting',
    {
      input: { record_id: id, definition_id: id, version: z.int(), mode: z.enum(ROUTE_MODES) },
      access: edits,
      once: 'SERVICE_ROUTE_EVAL',
    },
    evaluateRouting,
  )
  f.function(
    'applyRouting',
    {
      input: { record_id: id, revision, evaluation_id: id },
      access: edits,
      once: 'SERVICE_ROUTE_APPLY',
    },
    applyRouting,
  )
})
