import { hasTargets } from '#common/crm/operations/serviceGoals.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import {
  findCommitment,
  noteEvent,
  readOffer,
  storeCommitment,
  type Unpromised,
} from '#server/crm/operations/commitments.ts'
import { findAnswerSince, holdTicket } from '#server/crm/operations/shared/replies.ts'

/**
 * Promises a reply to whoever has written about a ticket that was promised nothing until then. It gets no other goals: counted since it was
 * opened, it would be late at once.
 */
export const promiseReplies = ({ workspace, record_id, since }: Unpromised, { change }: Working) =>
  change(async system => {
    const c = system.as(systemOf(workspace))
    const ticket = await holdTicket(c, record_id)
    if (!ticket || isTicketOver(ticket.status)) return
    const last = await findCommitment(c, record_id)
    const { calendar, ...offer } = await readOffer(c, ticket, since)
    const goals = { ...offer.goals, responseGoalMinutes: null, resolutionGoalMinutes: null }
    if ((last && !last.ended_at) || !hasTargets(goals)) return
    if (await findAnswerSince(since, record_id, c)) return
    const commitment = await storeCommitment(c, {
      record_id,
      episode: (last?.episode ?? 0) + 1,
      ...offer,
      goals,
      calendars: [calendar],
      runs: [{ from: since, calendar: 0 }],
      told: [],
      waiting_since: since,
    })
    await noteEvent(c, commitment, 'STARTED')
  })
