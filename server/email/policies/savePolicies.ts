import type { RecordOf } from '#common/core/records.ts'
import { policyId } from '#common/email/ids.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'

type Policies = Partial<Pick<RecordOf<'MailboxPolicy'>, 'vacation' | 'vacationSetAt' | 'forwarding' | 'toldAt'>>

/** Keeps what a mailbox does by itself. Its owner may write that first, or the server. */
export async function savePolicies(c: Changing, connectionId: string, policies: Policies) {
  const id = policyId(connectionId)
  await waitForTurn(c.queries, id)
  const [known] = await c.asSystem.list('MailboxPolicy', { query: { id } })
  if (known) await c.asSystem.update('MailboxPolicy', id, policies)
  else await c.asSystem.create('MailboxPolicy', { id, connectionId, ...policies })
}
