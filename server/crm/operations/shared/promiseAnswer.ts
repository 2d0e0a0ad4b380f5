import type { RecordOf } from '#common/core/records.ts'
import { captureCalendar, noServiceGoals, type ServiceCalendar } from '#common/crm/operations/serviceGoals.ts'
import type { Changing } from '#server/core/feature.ts'
import { findCommitment, noteEvent, storeCommitment } from '#server/crm/operations/commitments.ts'

interface AnswerPromise {
  /** How soon somebody answers, in the minutes of the calendar. */
  minutes: number
  serviceCalendar: ServiceCalendar
  /** Where the hours count if the workspace has not said it. */
  timezone: string
}

/**
 * Promises a new lead an answer, counted since it came. It is kept once the lead is not new any more; whoever has it by then hears if it
 * is late. What was promised before stays.
 */
export async function promiseAnswer(
  c: Changing,
  lead: RecordOf<'CrmRecord'>,
  { minutes, serviceCalendar, timezone }: AnswerPromise,
) {
  if (lead.status !== 'NEW' || lead.archived_at || (await findCommitment(c, lead.id))) return
  const from = lead.created_date
  const [schedule] = await c.asSystem.list('WorkspaceSchedule', { limit: 1 })
  const { serviceCalendar: _, ...none } = noServiceGoals
  const commitment = await storeCommitment(c, {
    record_id: lead.id,
    is_lead: true,
    episode: 1,
    goals: { ...none, responseGoalMinutes: minutes },
    calendars: [captureCalendar(serviceCalendar, schedule, { timezone, at: from })],
    runs: [{ from, calendar: 0 }],
    told: [],
  })
  await noteEvent(c, commitment, 'STARTED')
}
