import type { TeamMember } from '#client/attendance/team/teamMembers.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { type WorkPeriod, workPeriods } from '#common/calendar/workTime.ts'
import type { RecordOf } from '#common/core/records.ts'

const HOUR_MS = 3_600_000

export interface Bar extends WorkPeriod {
  kind: 'planned' | 'worked' | 'leave'
}

type Spans = readonly { start_at: string; end_at: string | null }[]

/** What lies of these within a period. What has no end goes on until now. */
const within = (spans: Spans, { start, end }: WorkPeriod, now: number) =>
  spans.flatMap(({ start_at, end_at }) => {
    const bar = {
      start: Math.max(start, Date.parse(start_at)),
      end: Math.min(end, end_at ? Date.parse(end_at) : now),
    }
    return bar.end > bar.start ? bar : []
  })

const closed = (spans: Spans) => spans.flatMap(({ start_at, end_at }) => (end_at ? { start_at, end_at } : []))

/** When somebody is to work on a day, when they have, and when they are away. */
export function dayBars(
  { shifts, absences, worked = [] }: Pick<TeamMember, 'shifts' | 'absences' | 'worked'>,
  day: WorkPeriod,
  schedule: RecordOf<'WorkspaceSchedule'> | undefined,
  timeZone: string,
  now: number,
): Bar[] {
  const planned: WorkPeriod[] = []
  // Nobody has said when the others work.
  if (schedule || shifts.length)
    for (const { start, end } of workPeriods(normalizeWorkspaceSchedule(schedule, timeZone), new Date(day.start), {
      shifts: closed(shifts),
    })) {
      if (start >= day.end) break
      planned.push({ start, end: Math.min(end, day.end) })
    }
  return [
    ...planned.map(bar => ({ ...bar, kind: 'planned' as const })),
    ...within(absences, day, now).map(bar => ({ ...bar, kind: 'leave' as const })),
    ...within(worked, day, now).map(bar => ({ ...bar, kind: 'worked' as const })),
  ]
}

/** The hours that a line has to show: all in which somebody works, and the usual ones. Leave lasts as long as the line. */
export function shownHours(bars: readonly Bar[], day: WorkPeriod, now: number): WorkPeriod {
  const isToday = now >= day.start && now < day.end
  const work = bars.filter(({ kind }) => kind !== 'leave')
  const start = Math.min(day.start + 9 * HOUR_MS, ...(isToday ? [now] : []), ...work.map(bar => bar.start))
  const end = Math.max(day.start + 18 * HOUR_MS, ...(isToday ? [now] : []), ...work.map(bar => bar.end))
  return {
    start: day.start + Math.floor((start - day.start) / HOUR_MS) * HOUR_MS,
    end: day.start + Math.ceil((end - day.start) / HOUR_MS) * HOUR_MS,
  }
}

/** Where an instant lies on a line, in percent. */
export const placeOn = ({ start, end }: WorkPeriod, at: number) =>
  Math.round(((Math.min(Math.max(at, start), end) - start) / (end - start)) * 10_000) / 100

/** The hours that are written above it: about six, and none so close to now that the two would touch. */
export function hourMarks(line: WorkPeriod, now: number) {
  const hours = (line.end - line.start) / HOUR_MS
  const step = Math.max(1, Math.ceil(hours / 6)) * HOUR_MS
  const marks: number[] = []
  for (let at = line.start + step / 2 - ((step / 2) % HOUR_MS); at < line.end; at += step)
    if (Math.abs(at - now) > (line.end - line.start) / 12) marks.push(at)
  return marks
}
