import type { CallView } from '#common/calls/functions.ts'
import { ORLEK_ASSISTANT_PARTICIPANT_EMAIL } from '#common/calls/guests.ts'
import type { Language } from '#common/core/text/language.ts'

/** What somebody in a call knows it by: its place, and where it lies between people alone all the others. */
export function nameOfCall({ call, participants }: CallView, email: string, language: Language) {
  if (!call.member_emails) return call.scope_label ?? ''
  const others = participants.filter(
    ({ user_email, invite_status }) =>
      ['INVITED', 'JOINED'].includes(invite_status) && ![email, ORLEK_ASSISTANT_PARTICIPANT_EMAIL].includes(user_email),
  )
  return new Intl.ListFormat(language).format(others.map(({ user_name }) => user_name))
}
