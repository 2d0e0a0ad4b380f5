import type { CallView } from '#common/calls/functions.ts'
import { canHelp } from '#common/calls/guests.ts'

/**
 * In whose browser a call is written down, by e-mail: that of whoever wanted it, or of somebody else once they have left.
 * Nobody's, if it is not.
 */
export function findNotetaker({ call, participants }: CallView) {
  if (!call.notetaker) return
  const able = participants.filter(
    ({ invite_status, user_email, cannot_write }) => invite_status === 'JOINED' && canHelp(user_email) && !cannot_write,
  )
  return (able.find(({ user_email }) => user_email === call.notetaker) ?? able[0])?.user_email
}
