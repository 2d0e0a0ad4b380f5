import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/email/outgoing/functions.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { takeOver } from '#server/email/compose/queueEmail.ts'
import { asDraft } from '#server/email/outgoing/asDraft.ts'
import { emailBegun } from '#server/email/outgoing/errors.ts'

/** Only its author takes a message back, and only before the mail server gets it: of both, one comes first. */
export async function cancelOutgoing({ outgoing_id }: InputOf<typeof functions.cancelOutgoing>, c: Changing) {
  const { draftId = null } = await c.asSystem.update(
    'OutgoingEmail',
    outgoing_id,
    ({ state, created_by, takenOverBy }) => {
      if (created_by !== c.caller.email) throw forbidden()
      if ((state !== 'QUEUED' && state !== 'BLOCKED') || takenOverBy) throw emailBegun()
      return { state: 'CANCELLED' as const }
    },
  )
  const [draft] = draftId ? await c.list('EmailDraft', { query: { id: draftId } }) : []
  if (draft) {
    await c.asSystem.update('EmailDraft', draft.id, asDraft)
    await takeOver(c, draft, false)
  }
  return { draftId: draft ? draft.id : null }
}
