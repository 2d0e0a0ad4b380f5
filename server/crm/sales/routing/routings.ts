import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import type * as functions from '#common/crm/sales/routing/functions.ts'
import type { RouteMode } from '#common/crm/sales/routing/records.ts'
import { type AgentState, routeTicket } from '#common/crm/sales/routing/routeTicket.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import {
  applyEvaluation,
  isCurrent,
  keepEvaluation,
  pageEvaluations,
} from '#server/crm/sales/evaluations/evaluations.ts'
import { ticketOver } from '#server/crm/sales/routing/errors.ts'
import { readAgents } from '#server/crm/sales/routing/readAgents.ts'

type Ticket = RecordOf<'CrmRecord'>
type Route = RecordOf<'CrmServiceRoute'>

/** Who is there, and how much they have, changes all the time. */
const VALID_MS = 5 * 60_000

/**
 * What the newest version of a configuration makes of a ticket, and that on which people rely: that whoever was recommended can have it,
 * or that nobody can. Others may come and go meanwhile.
 */
function evaluate(
  { id, version, archived, current }: Route,
  ticket: Ticket,
  mode: RouteMode,
  states: ReadonlyMap<string, AgentState>,
) {
  const { owner_email: owner, queue_id, status, archived_at } = ticket
  const own = states.get(owner)
  // What somebody has already takes no further room.
  const others = new Map(states)
  if (own && !isTicketOver(status) && !archived_at) others.set(owner, { ...own, open: own.open - 1 })
  const result = routeTicket(current!, others, { mode, owner, now: new Date().toISOString() })
  const isOpen = !archived && !archived_at && !isTicketOver(status) && current!.queueId === queue_id
  const isFree = (email: string) => !result.candidates.find(each => each.email === email)?.reasons.length
  const reliedFor = (selected = result.selected) => [
    id,
    version,
    isOpen,
    owner,
    selected,
    !!selected && isFree(selected),
  ]
  return { result, isOpen, reliedFor }
}
const agentsOf = (routes: readonly Route[]) => [
  ...new Set(routes.flatMap(({ current }) => current?.agents.map(({ email }) => email) ?? [])),
]

export async function evaluateRouting(
  { record_id, definition_id, version, mode }: InputOf<typeof functions.evaluateRouting>,
  c: Changing,
) {
  const ticket = await c.get('CrmRecord', record_id)
  const [route] = await c.list('CrmServiceRoute', { query: { id: definition_id } })
  if (!route?.current || route.version !== version) throw stale()
  const { isOpen, result, reliedFor } = evaluate(route, ticket, mode, await readAgents(agentsOf([route]), c))
  if (!isOpen) throw ticketOver()
  const expires_at = new Date(Date.now() + VALID_MS).toISOString()
  return keepEvaluation(c, 'SERVICE_ROUTE', ticket, {
    definition_id,
    version,
    expires_at,
    relied: reliedFor(),
    result,
  })
}

export async function listRoutings(
  { record_id, after }: InputOf<typeof functions.listRoutings>,
  c: Reading,
): Promise<AnswerOf<typeof functions.listRoutings>> {
  const page = await pageEvaluations(c, 'SERVICE_ROUTE', { record_id, after })
  const now = new Date().toISOString()
  const ticket = await c.get('CrmRecord', record_id)
  const ids = [...new Set(page.rows.map(({ definition_id }) => definition_id))]
  const routes = new Map((await c.list('CrmServiceRoute', { query: { id: ids } })).map(route => [route.id, route]))
  const young = page.rows.filter(({ expires_at }) => (expires_at ?? '') > now)
  const states = young.length
    ? await readAgents(agentsOf(young.flatMap(({ definition_id }) => routes.get(definition_id) ?? [])), c)
    : new Map<string, AgentState>()
  return {
    ...page,
    now,
    rows: page.rows.map(evaluation => {
      const { id, created_date, definition_id, version, expires_at, result } = evaluation
      const route = routes.get(definition_id)
      const holds =
        young.includes(evaluation) &&
        !!route?.current &&
        isCurrent(evaluation, evaluate(route, ticket, result.mode, states).reliedFor(result.selected))
      return {
        id,
        created_date,
        version,
        result,
        name: route?.name ?? '',
        labelFa: route?.current?.labelFa ?? '',
        isCurrent: holds,
        expires_at: expires_at ?? created_date,
      }
    }),
  }
}

/** Somebody else may be the better choice by now, but this one was reviewed. */
export const applyRouting = (input: InputOf<typeof functions.applyRouting>, c: Changing) =>
  applyEvaluation(c, 'SERVICE_ROUTE', input, async (evaluation, ticket) => {
    const { mode, selected } = evaluation.result
    const [route] = await c.list('CrmServiceRoute', { query: { id: evaluation.definition_id } })
    if (!route?.current || !selected) return
    const { reliedFor } = evaluate(route, ticket, mode, await readAgents(agentsOf([route]), c))
    return isCurrent(evaluation, reliedFor(selected)) ? { owner_email: selected } : undefined
  })
