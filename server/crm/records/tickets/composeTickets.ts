import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import type * as functions from '#common/crm/records/tickets/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import {
  changeRecord,
  checkCustomer,
  checkQueue,
  createRecord,
  peopleOf,
} from '#server/crm/records/shared/changeRecord.ts'
import { checkFields } from '#server/crm/records/shared/checkFields.ts'
import { compositionOver, ticketMerged } from '#server/crm/records/tickets/errors.ts'

/** The ticket as it is, and stays until this change is over. */
async function hold(id: string, c: Changing, revision?: string): Promise<RecordOf<'CrmRecord'>> {
  const record = await changeRecord(id, () => ({}), c, revision)
  if (record.kind !== 'TICKET') throw wrongInput('Only tickets are split and merged.')
  return record
}

export async function splitTicket(
  { record_id, title, description }: InputOf<typeof functions.splitTicket>,
  c: Changing,
) {
  const ticket = await hold(record_id, c)
  checkFields(c, 'TICKET', { description })
  const { customer_id, queue_id, priority } = ticket
  await checkCustomer(customer_id, c)
  await checkQueue(queue_id, c) // that of a closed ticket may have been archived since
  return createRecord(
    {
      kind: 'TICKET',
      title,
      description,
      status: 'OPEN',
      split_from: record_id,
      customer_id,
      queue_id,
      priority,
      ...(await peopleOf(ticket, c)),
    },
    c,
  )
}

export async function mergeTicket(input: InputOf<typeof functions.mergeTicket>, c: Changing) {
  const { record_id, revision, target_id, target_revision } = input
  if (record_id === target_id) throw wrongInput('A ticket is merged into another one.')
  // In one order for all: two who merge the same tickets into each other would wait for each other, or close both.
  const revisions = { [record_id]: revision, [target_id]: target_revision }
  for (const id of Object.keys(revisions).toSorted()) {
    const { merged_into, title } = await hold(id, c, revisions[id])
    if (merged_into) throw ticketMerged(title)
  }
  return changeRecord(
    record_id,
    ({ status }) => ({ status: 'CLOSED', merged_into: target_id, status_before_merge: status }),
    c,
  )
}

export const undoTicketComposition = (
  { record_id, revision, operation, queue_id }: InputOf<typeof functions.undoTicketComposition>,
  c: Changing,
) =>
  changeRecord(
    record_id,
    async ({ split_from, merged_into, status_before_merge, ...ticket }) => {
      if (operation === 'SPLIT') {
        if (!split_from) throw compositionOver()
        return { archived_at: new Date().toISOString() }
      }
      if (!merged_into) throw compositionOver()
      const opened = { status: status_before_merge ?? 'OPEN', queue_id: queue_id ?? ticket.queue_id }
      if (queue_id || !isTicketOver(opened.status)) await checkQueue(opened.queue_id, c)
      return { merged_into: null, status_before_merge: null, ...opened }
    },
    c,
    revision,
  )
