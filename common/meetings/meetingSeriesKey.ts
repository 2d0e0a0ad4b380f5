import type { RecordOf } from '#common/core/records.ts'

type InSeries = Partial<Pick<RecordOf<'Meeting'>, 'id' | 'workspace_id' | 'series_id' | 'series_master_id'>>

/** The same for all meetings of a series. */
export const meetingSeriesKey = (meeting: InSeries) => meeting.series_master_id || meeting.series_id || meeting.id || ''

/** One meeting of each series, in the order in which they first appear: the first one, or else the first preferred one. */
export function dedupeMeetingSeries<Meeting extends InSeries>(
  meetings: readonly Meeting[],
  preferredIds: ReadonlySet<string> = new Set(),
) {
  const isPreferred = ({ id }: Meeting) => !!id && preferredIds.has(id)
  const taken = new Map<string, Meeting>()
  for (const meeting of meetings) {
    const isSeries = !!(meeting.series_master_id || meeting.series_id)
    const key = JSON.stringify([meeting.workspace_id || '', isSeries, meetingSeriesKey(meeting)])
    const known = taken.get(key)
    if (!known || (!isPreferred(known) && isPreferred(meeting))) taken.set(key, meeting)
  }
  return [...taken.values()]
}
