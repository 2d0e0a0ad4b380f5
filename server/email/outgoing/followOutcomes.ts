import type { Changing, Followed } from '#server/core/feature.ts'
import { newsOfEmail } from '#server/email/outgoing/tellOfOutgoing.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

/** Whether what people were told of an email that had not left is settled by this, whoever has done it. */
function isSettled({ state, code, takenOverBy }: Followed<'OutgoingEmail'>['changed']) {
  if (takenOverBy?.to || state?.to === 'CANCELLED') return true
  if (state?.to === 'ACCEPTED') return state.from === 'UNKNOWN' || !!code?.from
  return state?.to === 'QUEUED' && state.from === 'BLOCKED'
}

export async function followOutcomes(changes: Followed<'OutgoingEmail'>[], c: Changing) {
  const id = changes.flatMap(change => (isSettled(change.changed) ? change.id : []))
  if (!id.length) return
  const emails = await c.asSystem.list('OutgoingEmail', { query: { id }, projection: 'row', limit: id.length })
  await settleForAll(c, emails.map(newsOfEmail))
}
