import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useMeetingAnswers } from '#client/meetings/shared/useMeetingAnswers.ts'
import { hasTakenPlace } from '#common/meetings/isMeetingOver.ts'

/** What is over by the minute need not be asked for again each minute. */
const HALF_HOUR = 30
/** Some of them the person may have declined. */
const READ = 20

/** The meetings that run or come next, without those that the person has declined. */
export function useNextMeetings() {
  const minute = useMinute()
  const from = new Date(Math.floor(minute / HALF_HOUR) * HALF_HOUR * 60_000).toISOString()
  const read = useRecords('Meeting', {
    where: [{ field: 'end_at', texts: [from, ''], isRange: true }],
    sort: 'start_at',
    limit: READ,
  })
  const { answerOf, isLoading } = useMeetingAnswers(read.records)
  const isWaiting = (read.isLoading && !read.records.length) || isLoading
  return {
    meetings: isWaiting
      ? []
      : read.records.filter(meeting => !hasTakenPlace(meeting, minute * 60_000) && answerOf(meeting) !== 'DECLINED'),
    answerOf,
    isLoading: isWaiting,
    error: read.error,
    reload: read.reload,
  }
}
