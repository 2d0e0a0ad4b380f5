import type { RecordOf } from '#common/core/records.ts'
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

/**
 * The meeting that somebody means by a code, a token, an id or a link. Those of a series share theirs: it is the one that is
 * live, or else runs, or else comes next.
 */
export function findMeetingByCode(
  meetings: readonly Meeting[],
  typed: string,
  isLive: (id: string) => boolean,
  now: string,
) {
  const word = readMeetingWord(typed)
  const meant = meetings.filter(
    ({ id, meeting_code, public_guest_token }) =>
      !!word &&
      (id.toLowerCase() === word ||
        withoutHyphens(meeting_code) === withoutHyphens(word) ||
        public_guest_token?.toLowerCase() === word),
  )
  const isRunning = ({ start_at, end_at }: Meeting) => !!start_at && start_at <= now && (!end_at || end_at > now)
  const next = meant
    .filter(({ start_at }) => !!start_at && start_at > now)
    .toSorted((one, other) => one.start_at!.localeCompare(other.start_at!))
  return meant.find(({ id }) => isLive(id)) ?? meant.find(isRunning) ?? next[0] ?? meant[0]
}
