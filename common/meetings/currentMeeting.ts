import type { RecordOf } from '#common/core/records.ts'
import { hasTakenPlace } from '#common/meetings/isMeetingOver.ts'

/** Of all meetings of a series, the one that people mean now: where they are or should be, else the next one, else the last. */
export function currentMeeting(
  meetings: readonly RecordOf<'Meeting'>[],
  now = Date.now(),
  isLive?: (id: string) => boolean,
) {
  const sorted = meetings.toSorted((one, other) => (one.start_at ?? '').localeCompare(other.start_at ?? ''))
  return (
    sorted.find(({ id }) => isLive?.(id)) ??
    sorted.find(meeting => !meeting.start_at || !hasTakenPlace(meeting, now)) ??
    sorted.at(-1)
  )
}
