import { normalizeEmail } from '#common/access/principals.ts'
import { addDays } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { CountedMeeting, MeetingChoice, MeetingFigures } from '#common/meetings/meetingFigures.ts'
import type { Reading } from '#server/core/feature.ts'
import { listAnswers, listMeetingTimes, type MeetingTime } from '#server/meetings/queries.ts'
import { seesAllWork } from '#server/planning/shared/seesAllWork.ts'

const DAYS = 7
const MOST_ORGANIZERS = 8
const MOST_LISTED = 200
const ANSWERS = ['ACCEPTED', 'INVITED', 'DECLINED'] as const

/** At least a quarter of an hour, and half an hour where nobody has said. */
function minutesOf({ start_at, end_at, duration_minutes }: MeetingTime) {
  const length = Math.round((Date.parse(end_at ?? '') - Date.parse(start_at)) / 60_000)
  return Number.isNaN(length) ? (duration_minutes ?? 30) : Math.max(15, length)
}

async function readWeek(timeZone: string, c: Reading) {
  const { account, workspace } = c.caller
  const email = normalizeEmail(c.caller.email)
  const today = clockIn(timeZone, new Date()).day
  const [from, to] = [today, addDays(today, DAYS)].map(day => instantIn(timeZone, day, '00:00').toISOString())
  const all = await listMeetingTimes(c.queries, {
    ...(seesAllWork(c) ? { workspace } : { account }),
    from: from!,
    to: to!,
  })
  const answers = await listAnswers(c.queries, [...new Set(all.map(({ series }) => series))])
  const answersOf = groupBy(answers, ({ meeting_id }) => meeting_id)
  const answerOf = ({ series }: MeetingTime) =>
    answersOf.get(series)?.find(({ user_email }) => normalizeEmail(user_email) === email)?.status
  const meetings = all
    .filter(meeting => answerOf(meeting) !== 'DECLINED')
    .map(meeting => ({
      ...meeting,
      day: clockIn(timeZone, new Date(meeting.start_at)).day,
      minutes: minutesOf(meeting),
      isAccepted: normalizeEmail(meeting.organizer_email) === email || answerOf(meeting) === 'ACCEPTED',
    }))
  const shown = new Set(meetings.map(({ series }) => series))
  return { today, meetings, answers: answers.filter(({ meeting_id }) => shown.has(meeting_id)) }
}

export async function readMeetingFigures({ timeZone }: { timeZone: string }, c: Reading): Promise<MeetingFigures> {
  const { today, meetings, answers } = await readWeek(timeZone, c)
  return {
    days: Array.from({ length: DAYS }, (_, at) => {
      const day = addDays(today, at)
      const held = meetings.filter(meeting => meeting.day === day)
      return {
        day,
        meetings: held.length,
        minutes: held.reduce((sum, { minutes }) => sum + minutes, 0),
        accepted: held.filter(({ isAccepted }) => isAccepted).length,
      }
    }),
    responses: ANSWERS.map(status => ({
      status,
      count: answers.filter(answer => answer.status === status).length,
    })).filter(({ count }) => count),
    organizers: [...groupBy(meetings, ({ organizer_email }) => organizer_email)]
      .map(([email, { length }]) => ({ email, count: length }))
      .toSorted((one, other) => other.count - one.count)
      .slice(0, MOST_ORGANIZERS),
  }
}

/** The meetings behind one of these numbers, in their order. */
export async function readCountedMeetings(
  { timeZone, ...choice }: { timeZone: string } & MeetingChoice,
  c: Reading,
): Promise<{ meetings: CountedMeeting[]; total: number }> {
  const { day, organizer, response, accepted } = choice
  const week = await readWeek(timeZone, c)
  const chosen = week.meetings.filter(
    meeting =>
      (!day || meeting.day === day) &&
      (!organizer || meeting.organizer_email === organizer) &&
      (!accepted || meeting.isAccepted),
  )
  const first = new Map(chosen.toReversed().map(meeting => [meeting.series, meeting]))
  const found = response
    ? week.answers.flatMap(({ meeting_id, user_email, status }) => {
        const meeting = first.get(meeting_id)
        return meeting && status === response ? { ...meeting, person: user_email } : []
      })
    : chosen.map(meeting => ({ ...meeting, person: undefined }))
  return {
    total: found.length,
    meetings: found.slice(0, MOST_LISTED).map(({ id, title, people, organizer_email, start_at, minutes, person }) => ({
      id,
      ...(people.includes(c.caller.account) && { title }),
      organizer: organizer_email,
      start_at,
      minutes,
      ...(person && { person }),
    })),
  }
}
