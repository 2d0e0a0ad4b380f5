/*
 * Shapes work rows and meeting figures into the one set of rows that widgets and charts read. The
 * meetings may be missing, in which case the work rows still come out in full and the meeting
 * parts are empty or zero.
 */
import type { Day } from '#common/core/days.ts'
import { paletteColor, type WorkRows } from '#common/dashboards/figures/workRows.ts'
import type { MeetingFigures } from '#common/meetings/meetingFigures.ts'

/** What any row of a dashboard may have. Its series stand in fields of their own. */
export interface DashboardRow {
  key?: string
  id?: string
  name?: string
  day?: string
  value?: number | null
  color?: string
}

/**
 * Tells whether at least one row has a number above zero in one of the series. Missing, null and
 * negative values do not count: [{ value: 0 }, { value: null }] gives false, and one more row with
 * 3 gives true.
 */
export const hasNumbers = (rows: readonly DashboardRow[], series: readonly string[] = ['value']) =>
  rows.some(row => series.some(key => Number((row as Record<string, unknown>)[key]) > 0))

interface MeetingWords {
  answers: Record<MeetingFigures['responses'][number]['status'], string>
  nameOf: (email: string) => string
  nameDay: (day: Day) => string
}

const answerColors = { ACCEPTED: 'var(--chart-done)', INVITED: 'var(--chart-plain)', DECLINED: 'var(--rd-danger)' }

/** The tasks of a dashboard and its meetings, which are counted by themselves and may come later. */
export function withMeetings(rows: WorkRows, meetings: MeetingFigures | undefined, words: MeetingWords) {
  const { days = [], responses = [], organizers = [] } = meetings ?? {}
  // By day, so that each calendar day finds its meetings in one step.
  const held = new Map(days.map(day => [day.day, day]))
  return {
    ...rows,
    calendarDays: rows.calendarDays.map(day => {
      // A day without an entry gets 0 for both, just as when nothing has been counted yet; the
      // zeros alone do not tell the two apart.
      const { meetings = 0, minutes = 0 } = held.get(day.key) ?? {}
      return { ...day, meetings, minutes }
    }),
    responseRows: responses.map(({ status, count }) => ({
      key: status,
      name: words.answers[status],
      value: count,
      color: answerColors[status],
    })),
    organizerRows: organizers.map(({ email, count }, at) => ({
      key: email,
      name: words.nameOf(email),
      value: count,
      color: paletteColor(at),
    })),
    acceptedRows: days.map(({ day, accepted }) => ({ key: day, day: words.nameDay(day), value: accepted })),
  }
}

export type DashboardRows = ReturnType<typeof withMeetings>
