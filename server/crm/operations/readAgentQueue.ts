import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Condition, Page } from '#common/core/search.ts'
import type { AgentQueueCase, getAgentQueue } from '#common/crm/operations/functions.ts'
import { isTicketOver, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'
import type { Reading } from '#server/core/feature.ts'

type Commitment = RecordOf<'CrmServiceCommitment'>

const isDue: Condition<'due_at'> = { field: 'due_at', texts: ['2000-01-01', ''], isRange: true }
const MOST_AT_ONCE = 500
const MOST_PASSED = 5000

/** What stands before the place of a page among the tickets that have no deadline. */
const UNDATED = 'undated '

/** First those that have a deadline, which is known of the promise alone, and then the others. */
export async function readAgentQueue(
  { isMine, after, limit = 50 }: InputOf<typeof getAgentQueue>,
  c: Reading,
): Promise<Page<AgentQueueCase>> {
  const open = {
    kind: 'TICKET',
    archived_at: null,
    status: TICKET_STATUSES.filter(status => !isTicketOver(status)),
    ...(isMine && { owner_email: c.caller.email }),
  }
  const rows: AgentQueueCase[] = []
  if (!after?.startsWith(UNDATED)) {
    const own = isMine ? await c.group('CrmRecord', { query: open, by: ['id'] }) : undefined
    const { rows: commitments, ...page } = await c.page('CrmServiceCommitment', {
      query: { ended_at: null, is_lead: null, record_id: own?.map(({ by: [id] }) => id) },
      where: [isDue],
      sort: 'due_at',
      after,
      limit,
    })
    const ids = commitments.map(({ record_id }) => record_id)
    const tickets = await c.list('CrmRecord', {
      query: { ...open, id: ids },
      projection: 'row',
      limit: ids.length || 1,
    })
    const ticketOf = new Map(tickets.map(ticket => [ticket.id, ticket]))
    for (const commitment of commitments) {
      const ticket = ticketOf.get(commitment.record_id)
      if (ticket) rows.push({ id: ticket.id, ticket, commitment })
    }
    if (page.hasMore) return { ...page, rows }
  }

  let place = after?.startsWith(UNDATED) ? after.slice(UNDATED.length) : null
  // Where nearly all have a deadline there are many to pass over. Whoever goes on then does so from there.
  for (let size = limit, passed = 0; ; size = Math.min(2 * size, MOST_AT_ONCE)) {
    const { rows: tickets, ...page } = await c.page('CrmRecord', {
      query: open,
      sort: 'created_date',
      projection: 'row',
      after: place,
      limit: size,
    })
    passed += tickets.length
    const promised = await promisedFor(tickets, c)
    for (const ticket of tickets) {
      const commitment = promised.get(ticket.id)
      if (!commitment?.due_at) rows.push({ id: ticket.id, ticket, commitment })
    }
    place = page.next
    if (!page.hasMore || rows.length >= limit || passed >= MOST_PASSED)
      return { ...page, next: place && UNDATED + place, rows }
  }
}

async function promisedFor(tickets: readonly RecordOf<'CrmRecord'>[], c: Reading): Promise<Map<string, Commitment>> {
  if (!tickets.length) return new Map()
  const query = { record_id: tickets.map(({ id }) => id), ended_at: null }
  const commitments = await c.list('CrmServiceCommitment', { query, limit: tickets.length })
  return new Map(commitments.map(commitment => [commitment.record_id, commitment]))
}
