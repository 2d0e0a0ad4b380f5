import { createHash } from 'node:crypto'
import type { InputOf } from '#common/core/functions.ts'
import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { serviceAction, ServicePreview } from '#common/crm/operations/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import {
  beginCommitment,
  changeCommitment,
  findCommitment,
  noteEvent,
  readOffer,
} from '#server/crm/operations/commitments.ts'
import { noGoals, reviewedOther, ticketOver } from '#server/crm/operations/errors.ts'
import { isOver } from '#server/crm/operations/followTickets.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

type Ticket = RecordOf<'CrmRecord'>

export async function previewService({ record_id }: { record_id: string }, c: Reading): Promise<ServicePreview> {
  return review(c, await c.get('CrmRecord', record_id))
}

async function review(c: Reading, ticket: Ticket) {
  const { goals, calendar, queue_id } = await readOffer(c, ticket, new Date().toISOString())
  const reviewHash = createHash('sha256')
    .update(JSON.stringify([queue_id, goals, calendar]))
    .digest('base64url')
  return { ...goals, calendar, reviewHash }
}

/** What somebody decides about the service time of a ticket, with their reason. */
export async function decide({ record_id, action, evidence, reviewHash }: InputOf<typeof serviceAction>, c: Changing) {
  let event: RecordOf<'CrmServiceEvent'> | undefined
  await changeRecord(
    record_id,
    async ticket => {
      if (ticket.kind !== 'TICKET' || isOver(ticket.status)) throw ticketOver()
      const now = new Date().toISOString()
      const last = await findCommitment(c, record_id)
      const current = last?.ended_at ? undefined : last
      if (action === 'RECORD_RESPONSE') {
        if (current && !current.responded_at) await changeCommitment(c, current, { responded_at: now }, now)
        event = await noteEvent(c, current ?? { record_id }, 'RESPONSE_RECORDED', { evidence })
        return {}
      }
      if ((await review(c, ticket)).reviewHash !== reviewHash) throw reviewedOther()
      if (current) await rebase(c, current, ticket, now)
      const promised = current ?? (await enroll(c, ticket, last))
      event = await noteEvent(c, promised, current ? 'REBASED' : 'ENROLLED', { evidence })
      return {}
    },
    c,
  )
  return event!
}

/** The time that has passed stays, by the hours that held then. */
async function rebase(c: Changing, current: RecordOf<'CrmServiceCommitment'>, ticket: Ticket, now: string) {
  const { queue_id, goals, calendar } = await readOffer(c, ticket, now)
  const { calendars, runs } = current
  const known = calendars.findIndex(each => isSame(each, calendar))
  await changeCommitment(
    c,
    current,
    {
      queue_id,
      goals,
      calendars: known < 0 ? [...calendars, calendar] : calendars,
      runs: [
        ...runs.slice(0, -1),
        { ...runs.at(-1)!, until: now },
        { from: now, calendar: known < 0 ? calendars.length : known },
      ],
    },
    now,
  )
}

/** The customer has waited since the ticket was opened, and may have had an answer. */
async function enroll(c: Changing, ticket: Ticket, last?: RecordOf<'CrmServiceCommitment'>) {
  const [changes, answers] = await Promise.all([
    c.asSystem.histories('CrmRecord', { query: { id: ticket.id }, limit: 500 }),
    c.asSystem.list('CrmServiceEvent', {
      query: { record_id: ticket.id, kind: 'RESPONSE_RECORDED' },
      sort: 'created_date',
    }),
  ])
  const opened = changes.find(({ changed }) => isOver(changed.status?.from))?.created_date ?? ticket.created_date
  const responded_at = answers.find(({ created_date }) => created_date >= opened)?.created_date
  const commitment = await beginCommitment(c, ticket, opened, last, { responded_at })
  if (!commitment) throw noGoals()
  return commitment
}
