import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/records/tickets/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { findQueue } from '#server/crm/configuration/shared/workflows.ts'
import { queueGone } from '#server/crm/records/errors.ts'
import { changeRecord, checkCustomer, createRecord, peopleOf } from '#server/crm/records/shared/changeRecord.ts'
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
  const { customer_id, queue_id, priority } = ticket
  await checkCustomer(customer_id, c)
  // That of a closed ticket may have been archived since, and nobody looks for new ones there.
  if (!(await findQueue(c, queue_id ?? null))) throw queueGone()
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
      ...peopleOf(ticket),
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
  { record_id, revision, operation }: InputOf<typeof functions.undoTicketComposition>,
  c: Changing,
) =>
  changeRecord(
    record_id,
    ({ split_from, merged_into, status_before_merge }) => {
      if (operation === 'SPLIT') {
        if (!split_from) throw compositionOver()
        return { archived_at: new Date().toISOString() }
      }
      if (!merged_into) throw compositionOver()
      return { merged_into: null, status_before_merge: null, status: status_before_merge ?? 'OPEN' }
    },
    c,
    revision,
  )
