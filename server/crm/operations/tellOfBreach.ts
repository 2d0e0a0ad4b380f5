import type { RecordOf } from '#common/core/records.ts'
import { escalationsOf, type PlannedEscalation } from '#common/crm/operations/serviceTime.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import { findPresentKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import {
  changeCommitment,
  newsOfBreach,
  noteEvent,
  type Watched,
  watchService,
} from '#server/crm/operations/commitments.ts'
import { textIn } from '#server/crm/operations/copy.ts'
import { addressOfRecord } from '#server/crm/records/shared/addressOfRecord.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type Ticket = RecordOf<'CrmRecord'>
type Step = PlannedEscalation['step']

const HOUR_MS = 3_600_000

/** Looks at a ticket when a deadline ends, or somebody is to hear that it has: all may be well by then. */
export const watchTicket = (watched: Watched, { change }: Working) =>
  change(async system => {
    const { workspace, commitment: id, at } = watched
    // Nobody could read it there: they are told once it is open again.
    if (await isSuspended(system.queries, workspace))
      return system.start(watchService, watched, { after: new Date(Date.now() + HOUR_MS) })
    const c = system.as(systemOf(workspace))
    const [planned] = await c.asSystem.list('CrmServiceCommitment', { query: { id } })
    if (planned?.next_at !== at) return
    await c.asSystem.update('CrmRecord', planned.record_id, async ticket => {
      const commitment = await c.asSystem.get('CrmServiceCommitment', id)
      // Something else is planned since, or nothing any more. Nobody looks for a question in the archive.
      if (commitment.next_at !== at || ticket.archived_at) return {}
      // The clock of the database may be ahead of this one.
      const now = new Date(Math.max(Date.now(), Date.parse(at))).toISOString()
      const due = escalationsOf(commitment).filter(({ scheduledAt }) => scheduledAt <= now)
      const told = []
      for (const { step, scheduledAt: scheduled_at } of due) {
        const { readers, isWhole } = await findReaders(c, ticket, step)
        if (readers.length) await tell(c, ticket, step, readers)
        told.push({
          step_id: step.id,
          metric: step.metric,
          scheduled_at,
          told_at: now,
          is_told: readers.length > 0,
          is_suppressed: !isWhole,
        })
      }
      await changeCommitment(c, commitment, { told: [...commitment.told, ...told] }, now)
      for (const { metric, is_suppressed, is_told } of told)
        await noteEvent(c, commitment, 'ESCALATED', { metric, is_suppressed, is_told })
      return {}
    })
  })

/**
 * The accounts of those whom a step names. Nobody gets to read a ticket by that: if none of them may, whoever has it hears of the
 * deadline in their place.
 */
async function findReaders(c: Changing, ticket: Ticket, { recipient, userEmails }: Step) {
  const keepers = async () => (await findPresentKeepers(c, ticket)).map(({ id }) => id)
  if (recipient === 'OWNER') {
    const readers = await keepers()
    return { readers, isWhole: readers.length > 0 }
  }
  const colleagues = await openColleagues(c.queries, c.caller.workspace)
  const readers: string[] = []
  for (const email of userEmails) {
    const person = await colleagues.find(email)
    const found = person ? await c.as(person).list('CrmRecord', { query: { id: ticket.id } }) : []
    if (found.length) readers.push(person!.account)
  }
  return {
    readers: readers.length ? readers : await keepers(),
    isWhole: readers.length === userEmails.length,
  }
}

const missed = {
  FIRST_RESPONSE: 'No answer in time: {0}',
  NEXT_REPLY: 'No answer in time: {0}',
  RESOLUTION: 'Not resolved in time: {0}',
  HANDOFF: 'Not handed on in time: {0}',
} as const

const tell = (c: Changing, { id, kind, workspace_id }: Ticket, { metric }: Step, to: string[]) =>
  c.start(notify, {
    to,
    event: 'reminders',
    type: 'CRM_SERVICE_BREACHED',
    title: inEachLanguage(language => textIn(language)('Service deadline breached')),
    message: inEachLanguage(language => textIn(language)(missed[metric], QUOTE)),
    quoted: { entity: 'CrmRecord', id },
    url: addressOfRecord({ id, kind }),
    workspace: workspace_id ?? undefined,
    group: newsOfBreach(id, metric),
  })
