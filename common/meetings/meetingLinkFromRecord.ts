import type { RecordOf } from '#common/core/records.ts'
import { isMeetingCode } from '#common/meetings/isMeetingCode.ts'

/** The path under which a meeting code, or else the token of a guest, opens a meeting. */
export function meetingLinkFromCode(codeOrToken: string) {
  const word = codeOrToken.trim().toLowerCase()
  return word && `/${isMeetingCode(word) ? 'm' : 'join'}/${encodeURIComponent(word)}`
}

/** What the link of a meeting follows from. */
export type LinkedMeeting = Partial<
  Pick<RecordOf<'Meeting'>, 'id' | 'meeting_code' | 'public_guest_token' | 'guest_url' | 'meeting_url'>
>

const codeIn = (link: string) => link.split(/[?#]/, 1)[0]!.split('/').find(isMeetingCode)

/**
 * Where a meeting opens: a path of the application, or an address elsewhere. People hand on the whole address, see
 * `meetingShareAddress`.
 */
export function meetingLinkFromRecord({ id, meeting_code = '', public_guest_token, ...meeting }: LinkedMeeting) {
  const links = [meeting.guest_url, meeting.meeting_url].filter(link => !!link) as string[]
  const code = isMeetingCode(meeting_code.trim()) ? meeting_code : links.map(codeIn).find(Boolean)
  const word = code || public_guest_token
  if (word) return meetingLinkFromCode(word)
  return id ? `/Meet?meeting=${encodeURIComponent(id)}` : (links[0] ?? '')
}
