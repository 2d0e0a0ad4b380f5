import { randomUUID } from 'node:crypto'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Configured, SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { TypedPipeline } from '#common/crm/configuration/functions.ts'
import type { FormerStage } from '#common/crm/configuration/records.ts'
import type { ServiceGoals } from '#common/crm/operations/serviceGoals.ts'
import { isTicketOver, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'
import { renameInRules } from '#server/automations/shared/renameInRules.ts'
import type { Changing } from '#server/core/feature.ts'
import { dealsOpen, sameStages, stageInUse, ticketsOpen } from '#server/crm/configuration/errors.ts'
import { admitDeals } from '#server/crm/configuration/shared/offerStageEntry.ts'
import { takeWorkflows } from '#server/crm/configuration/shared/workflows.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'

type Pipeline = RecordOf<'CrmPipeline'>
type Queue = RecordOf<'CrmQueue'>

/** So many deals of a stage that is taken away move within one change. */
const MOST_MOVED = 1000

/** So many stages that were taken away keep their names. */
export const MOST_FORMER = 1000

async function countRecords(c: Changing, search: SearchOf<'CrmRecord'>) {
  const [all] = await c.asSystem.group('CrmRecord', search)
  return all?.count ?? 0
}

/** Stages keep their ids by their keys. */
export async function checkPipeline(typed: Configured & TypedPipeline, c: Changing, own?: Pipeline) {
  if (new Set(typed.stages.map(({ key }) => key)).size < typed.stages.length) throw sameStages()
  await takeWorkflows(c)
  const idOf = new Map(own?.stages.map(({ key, id }) => [key, id]))
  const stages = typed.stages.map(stage => ({ ...stage, id: idOf.get(stage.key) ?? randomUUID() }))
  const successors = own && (await keepDeals(c, own, { stages, archived: !!typed.archived }, typed))
  const isHere = ({ id }: FormerStage) => stages.some(stage => stage.id === id)
  const gone = own?.stages
    .filter(stage => !isHere(stage))
    .map(({ id, name, category }): FormerStage => {
      const successor_id = successors?.get(id)
      return { id, name, category, ...(successor_id && { successor_id }) }
    })
  const former_stages = [...(gone ?? []), ...(own?.former_stages ?? [])].slice(0, MOST_FORMER)
  return { stages, ...(former_stages.length && { former_stages }) }
}

/**
 * Moves the deals of a stage that is gone to where somebody wants them, and the rules that name it with them. Refuses what would leave deals in such a stage, in one that
 * says something else of them, or where nobody looks. Answers which stage has taken the place of which, by their ids.
 */
async function keepDeals(
  c: Changing,
  own: Pipeline,
  { stages, archived }: Pick<Pipeline, 'stages' | 'archived'>,
  { moves = {}, reasons }: TypedPipeline,
) {
  const successors = new Map<string, string>()
  for (const { id, key, name, category } of own.stages) {
    if (stages.some(stage => stage.key === key && stage.category === category)) continue
    const count = await countRecords(c, { query: { stage_id: id } })
    const isGone = !stages.some(stage => stage.id === id)
    const next = isGone && stages.find(stage => stage.key === moves[key] && stage.category === category)
    if (next && count <= MOST_MOVED) {
      await renameInRules(c, id, next.id)
      successors.set(id, next.id)
    }
    if (!count) continue
    if (next && count <= MOST_MOVED) {
      const deals = await c.asSystem.list('CrmRecord', { query: { stage_id: id }, limit: MOST_MOVED })
      await admitDeals({ deals, from: key, to: next, reason: reasons?.[key] }, c)
      const moved = new Map(deals.map(deal => [deal.id, { stage_id: next.id }]))
      await c.because({ isQuiet: true }).asSystem.updateAll('CrmRecord', moved)
      continue
    }
    const isArchived = !(await countRecords(c, { query: { stage_id: id, archived_at: null } }))
    throw stageInUse(name, count).with({ list: { section: 'deals', stage_id: id, archived: isArchived || undefined } })
  }
  if (!archived || own.archived) return successors
  const count = await countRecords(c, { query: { pipeline_id: own.id, status: 'OPEN', archived_at: null } })
  if (count) throw dealsOpen(own.name, count).with({ list: { section: 'deals', pipeline_id: own.id, status: 'OPEN' } })
  return successors
}

export async function checkQueue({ archived, service_goals }: SavedDefinition<'CrmQueue'>, c: Changing, own?: Queue) {
  await takeWorkflows(c)
  const named = (goals?: ServiceGoals) => goals?.escalationSteps.flatMap(({ userEmails }) => userEmails) ?? []
  // Whoever may not use the CRM any more need not be taken out first.
  const known = named(own?.service_goals)
  const added = named(service_goals).filter(email => !known.includes(email))
  if (added.length) await checkCrmPeople(c, added)
  if (!own || !archived || own.archived) return
  const count = await countRecords(c, {
    query: { queue_id: own.id, archived_at: null },
    where: [{ field: 'status', texts: TICKET_STATUSES.filter(isTicketOver), isNot: true }],
  })
  if (count) throw ticketsOpen(own.name, count).with({ list: { section: 'tickets', queue_id: own.id } })
}
