import { randomUUID } from 'node:crypto'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { freeKey } from '#common/crm/configuration/freeKey.ts'
import type * as functions from '#common/crm/configuration/functions.ts'
import type { ServiceGoals } from '#common/crm/operations/serviceGoals.ts'
import { isTicketOver, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { dealsOpen, keyInUse, sameStages, stageInUse, ticketsOpen, tooMany } from '#server/crm/configuration/errors.ts'
import { takeWorkflows } from '#server/crm/configuration/shared/workflows.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'

type Input<Name extends keyof typeof functions> = InputOf<(typeof functions)[Name]>

const MOST = 200
/** So many deals of a stage that is taken away move within one change. */
const MOST_MOVED = 1000

/** The one that is changed, and the code that it gets: no other one has it. */
async function take<K extends 'CrmPipeline' | 'CrmQueue'>(
  c: Changing,
  kind: K,
  { id, key, name }: Input<'configureQueue'> | Input<'configurePipeline'>,
) {
  await takeWorkflows(c)
  const all = await c.asSystem.list(kind, { limit: MOST })
  const own = all.find(each => each.id === id)
  if (id && !own) throw notFound()
  if (!own && all.length === MOST) throw tooMany(MOST)
  const taken = all.flatMap(other => (other === own ? [] : [other.key]))
  if (key && taken.includes(key)) throw keyInUse(key)
  return { own, key: key || own?.key || freeKey(name, taken, kind === 'CrmQueue' ? 'queue' : 'pipeline') }
}

async function countRecords(c: Changing, search: SearchOf<'CrmRecord'>) {
  const [all] = await c.asSystem.group('CrmRecord', search)
  return all?.count ?? 0
}

export async function configurePipeline(asked: Input<'configurePipeline'>, c: Changing) {
  const { name, archived = false, revision } = asked
  if (new Set(asked.stages.map(({ key }) => key)).size < asked.stages.length) throw sameStages()
  const { own, key } = await take(c, 'CrmPipeline', asked)
  const idOf = new Map(own?.stages.map(({ key, id }) => [key, id]))
  const stages = asked.stages.map(stage => ({ ...stage, id: idOf.get(stage.key) ?? randomUUID() }))
  const pipeline = { name, key, archived, stages }
  if (!own) return c.asSystem.create('CrmPipeline', pipeline)
  await keepDeals(c, own, pipeline, asked.moves)
  return c.asSystem.update('CrmPipeline', own.id, pipeline, revision)
}

/**
 * Moves the deals of a stage that is gone to where somebody wants them. Refuses what would leave deals in such a stage, in one that
 * says something else of them, or where nobody looks.
 */
async function keepDeals(
  c: Changing,
  own: RecordOf<'CrmPipeline'>,
  { stages, archived }: Pick<RecordOf<'CrmPipeline'>, 'stages' | 'archived'>,
  moves: Record<string, string> = {},
) {
  for (const { id, key, name, category } of own.stages) {
    if (stages.some(stage => stage.key === key && stage.category === category)) continue
    const count = await countRecords(c, { query: { stage_id: id } })
    if (!count) continue
    const next = stages.find(stage => stage.key === moves[key] && stage.category === category)
    if (next && count <= MOST_MOVED && !stages.some(stage => stage.id === id)) {
      const deals = await c.asSystem.list('CrmRecord', { query: { stage_id: id }, limit: MOST_MOVED })
      const { asSystem } = c.because({ isQuiet: true })
      for (const deal of deals) await asSystem.update('CrmRecord', deal.id, { stage_id: next.id })
      continue
    }
    const isArchived = !(await countRecords(c, { query: { stage_id: id, archived_at: null } }))
    throw stageInUse(name, count).with({ list: { section: 'deals', stage_id: id, archived: isArchived || undefined } })
  }
  if (!archived || own.archived) return
  const count = await countRecords(c, { query: { pipeline_id: own.id, status: 'OPEN', archived_at: null } })
  if (count) throw dealsOpen(own.name, count).with({ list: { section: 'deals', pipeline_id: own.id, status: 'OPEN' } })
}

export async function configureQueue(asked: Input<'configureQueue'>, c: Changing) {
  const { name, archived = false, timezone, service_goals, revision } = asked
  const { own, key } = await take(c, 'CrmQueue', asked)
  if (service_goals) {
    const named = (goals?: ServiceGoals) => goals?.escalationSteps.flatMap(({ userEmails }) => userEmails) ?? []
    // Whoever may not use the CRM any more need not be taken out first.
    const known = named(own?.service_goals)
    await checkCrmPeople(
      c,
      named(service_goals).filter(email => !known.includes(email)),
    )
  }
  if (own && archived && !own.archived) {
    const count = await countRecords(c, {
      query: { queue_id: own.id, archived_at: null },
      where: [{ field: 'status', texts: TICKET_STATUSES.filter(isTicketOver), isNot: true }],
    })
    if (count) throw ticketsOpen(own.name, count).with({ list: { section: 'tickets', queue_id: own.id } })
  }
  const queue = { name, key, archived, timezone, ...(service_goals && { service_goals }) }
  return own ? c.asSystem.update('CrmQueue', own.id, queue, revision) : c.asSystem.create('CrmQueue', queue)
}
