import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/email/outgoing/functions.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { emailBegun } from '#server/email/outgoing/errors.ts'
import { sendOutgoing } from '#server/email/outgoing/sendOutgoing.ts'

/** Only its author knows whether a message that has missed its time still fits. */
export async function sendOutgoingNow({ outgoing_id: id }: InputOf<typeof functions.sendOutgoingNow>, c: Changing) {
  const { workspace, account, email } = c.caller
  await c.asSystem.update('OutgoingEmail', id, ({ state, code, created_by }) => {
    if (created_by !== email) throw forbidden()
    if (state !== 'BLOCKED' || code !== 'EMAIL_OUTDATED') throw emailBegun()
    const notBefore = new Date().toISOString()
    return { state: 'QUEUED' as const, code: null, delivery: { mode: 'NOW' as const }, notBefore, waitingSince: null }
  })
  await c.start(sendOutgoing, { workspace, account, id })
}
