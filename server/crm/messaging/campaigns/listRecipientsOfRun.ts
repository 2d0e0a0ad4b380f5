import type { InputOf } from '#common/core/functions.ts'
import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import type * as functions from '#common/crm/messaging/campaigns/functions.ts'
import type { CampaignRecipient } from '#common/crm/messaging/campaigns/recipients.ts'
import type { Reading } from '#server/core/feature.ts'
import { findHolders, findRecipients, type RecipientRow } from '#server/crm/messaging/campaigns/queries.ts'

const PAGE = 50

const toRecipient = (row: RecipientRow, isSeen: boolean): CampaignRecipient => ({
  id: row.nr,
  canonicalCustomerId: row.customer,
  customerName: row.name,
  customerKind: row.kind,
  destination: isSeen ? row.value : null,
  contactOwner: row.owner,
  reason: row.reason,
  needsChoice: row.asks,
  state: row.state,
  changed_at: row.changed,
  // A mail server often names the address that it refuses.
  problem: isSeen ? row.problem : null,
  parts: row.parts,
  variant: row.variant,
  answered_at: row.answered,
  reported: row.reported,
  opted_out_at: row.opted_out,
})

/** Whoever reads a run sees all in it, but nothing that is closed to them. */
export async function listRecipientsOfRun(
  { run_id, ...asked }: InputOf<typeof functions.listRecipientsOfRun>,
  c: Reading,
) {
  const isSeen = seesContacts(c.caller)
  const rows = await findRecipients(c.queries, run_id, { ...asked, findsContacts: isSeen, limit: PAGE + 1 })
  const clashing = rows.flatMap(({ reason, key }) => (reason === 'DESTINATION_CONFLICT' ? key : []))
  const holders = clashing.length ? await findHolders(c.queries, run_id, clashing) : []
  const sharedWith = ({ nr, key, reason }: RecipientRow) =>
    reason === 'DESTINATION_CONFLICT' && {
      sharedWith: holders.filter(each => each.key === key && each.nr !== nr).map(({ name }) => name),
    }
  return {
    rows: rows.slice(0, PAGE).map(row => ({ ...toRecipient(row, isSeen), ...sharedWith(row) })),
    next: rows.length > PAGE ? rows[PAGE - 1]!.nr : null,
  }
}
