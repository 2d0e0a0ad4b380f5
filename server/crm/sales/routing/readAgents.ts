import type { RecordOf } from '#common/core/records.ts'
import type { AgentAvailability } from '#common/crm/sales/routing/records.ts'
import type { AgentState } from '#common/crm/sales/routing/routeTicket.ts'
import { openStatuses } from '#common/crm/work/myWork.ts'
import { findLeaveNow } from '#server/attendance/shared/findLeave.ts'
import type { Reading } from '#server/core/feature.ts'
import { readPresence } from '#server/core/live/presence.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'

const said = { AVAILABLE: 'AVAILABLE', BUSY: 'LIMITED', AWAY: 'UNAVAILABLE' } as const

/** Whoever begins to work says with that that they are there, whatever they had said before. */
function availabilityOf(
  state: RecordOf<'AvailabilityRecord'> | undefined,
  work: RecordOf<'AttendanceRecord'> | undefined,
): { availability: AgentAvailability; availabilityAt?: string } {
  const begun = work?.clock_in_at ?? ''
  if (state && (state.said_at ?? state.updated_date) >= begun)
    return { availability: said[state.status], availabilityAt: state.updated_date }
  if (!begun) return { availability: 'UNKNOWN' }
  const lastOk = state?.last_ok_at ?? ''
  return { availability: 'AVAILABLE', availabilityAt: lastOk > begun ? lastOk : begun }
}

/** How it is with these people right now, by their addresses, and how many open tickets they have, whoever may read those. */
export async function readAgents(emails: readonly string[], c: Reading): Promise<Map<string, AgentState>> {
  const people = await listCrmPeople(c, emails)
  const limit = emails.length
  const employee_email = [...emails]
  const [presence, leave, states, work, tickets, turns] = await Promise.all([
    readPresence(
      c.queries,
      people.map(({ id }) => id),
    ),
    findLeaveNow(c, emails),
    c.asSystem.list('AvailabilityRecord', { query: { employee_email }, limit }),
    c.asSystem.list('AttendanceRecord', { query: { employee_email, status: 'CLOCKED_IN' }, limit }),
    c.asSystem.group('CrmRecord', {
      query: { kind: 'TICKET', archived_at: null, status: [...openStatuses.TICKET], owner_email: [...emails] },
      by: ['owner_email'],
    }),
    c.asSystem.list('CrmAgentTurn', { query: { email: [...emails] }, limit }),
  ])
  const away = new Set(leave.map(({ user_email }) => user_email))
  const stateOf = new Map(states.map(state => [state.employee_email, state]))
  const workOf = new Map(work.map(each => [each.employee_email, each]))
  const countOf = new Map(tickets.map(({ by: [email], count }) => [email, count]))
  const turnOf = new Map(turns.map(({ email, got_at }) => [email, got_at]))
  return new Map(
    people.map(({ email }) => {
      const { isOnline = false, lastSeenAt } = presence[email] ?? {}
      const declared = availabilityOf(stateOf.get(email), workOf.get(email))
      return [
        email,
        {
          isThere: true,
          isOnline,
          ...(lastSeenAt && { lastSeenAt: new Date(lastSeenAt).toISOString() }),
          ...declared,
          ...(away.has(email) && { availability: 'UNAVAILABLE' as const }),
          open: countOf.get(email) ?? 0,
          lastGotAt: turnOf.get(email),
        },
      ]
    }),
  )
}
