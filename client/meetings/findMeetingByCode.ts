import type { RecordOf } from '#common/core/records.ts'
import { currentMeeting } from '#common/meetings/currentMeeting.ts'
import { isMeetingCode } from '#common/meetings/isMeetingCode.ts'

type Meeting = RecordOf<'Meeting'>

const withoutHyphens = (code = '') => code.toLowerCase().replaceAll('-', '')

/** The code or token in what somebody has typed or pasted: by itself, or at the end of a link. */
export function readMeetingWord(typed: string) {
  const text = typed.trim().toLowerCase()
  const parts = text.split(/[?#]/, 1)[0]!.split('/').filter(Boolean)
  const named = /[?&]meeting=([^&#]+)/.exec(text)?.[1]
  return named ?? parts.find(isMeetingCode) ?? parts.at(-1) ?? ''
}

/** The code as links have it, also where somebody has left out the hyphens. */
export const codeFrom = (word: string) => (/^[a-z]{10}$/.test(word) ? word.replace(/^(.{3})(.{4})/, '$1-$2-') : word)

/** The meeting that somebody means by a code, a token, an id or a link. Those of a series share theirs. */
export function findMeetingByCode(
  meetings: readonly Meeting[],
  typed: string,
  isLive: (id: string) => boolean,
  now: number,
) {
  const word = readMeetingWord(typed)
  const meant = meetings.filter(
    ({ id, meeting_code, public_guest_token }) =>
      !!word &&
      (id.toLowerCase() === word ||
        withoutHyphens(meeting_code) === withoutHyphens(word) ||
        public_guest_token?.toLowerCase() === word),
  )
  return currentMeeting(meant, now, isLive)
}
