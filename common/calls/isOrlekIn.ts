import type { CallView } from '#common/calls/functions.ts'
import { ORLEK_ASSISTANT_PARTICIPANT_EMAIL } from '#common/calls/guests.ts'

/** Whether the assistant takes part in a call, or is on its way there. */
export const isOrlekIn = ({ participants }: CallView) =>
  participants.some(
    ({ user_email, invite_status }) => user_email === ORLEK_ASSISTANT_PARTICIPANT_EMAIL && invite_status === 'JOINED',
  )
