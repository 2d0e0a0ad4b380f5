/*
 * Cuts a period into parts and counts in them what happened to the rows. The parts follow each
 * other without gaps and in order, which is what lets a day be found by the starts alone. Days are
 * compared as strings, so they must all be written as "2026-03-25".
 */
import { type CalendarSystem, createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import type { EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import { openOnDay } from '#common/planning/openOnDay.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningBucket } from '#common/planning/planningReport.ts'

/** More parts than this nobody could tell apart. */
const MOST_BUCKETS = 120
const spans = { day: 1, week: 7, month: 30 }

/** Cuts a period into the days, weeks or months of a calendar: the last eight weeks if there is none. */
function cutPeriod(
  { from, to, bucket }: PlanningQuery,
  today: Day,
  calendar: CalendarSystem,
): { from: Day; to: Day }[] {
  const { weekStart, nextMonth } = createCalendarPeriods('en', calendar)
  // Without an end the period runs to today, or is the single day `from` if that is still to come.
  const last = to || (from && from > today ? from : today)
  const first = from || addDays(weekStart(last), -49)
  const days = daysBetween(first, last) + 1
  const wanted = bucket ?? (days <= 31 ? 'day' : days <= 200 ? 'week' : 'month')
  // Takes the finest size that is no finer than wanted and stays within the limit. Days wanted for
  // 200 days become weeks, as 200 / 7 is about 29. If nothing fits, it is months.
  const size = (['day', 'week', 'month'] as const).find(
    each => spans[each] >= spans[wanted] && days / spans[each] <= MOST_BUCKETS,
  )
  const nextStart = {
    day: (day: Day) => addDays(day, 1),
    week: (day: Day) => addDays(weekStart(day), 7),
    month: nextMonth,
  }
  const parts: { from: Day; to: Day }[] = []
  for (let start = first; start <= last && parts.length < MOST_BUCKETS;) {
    const next = nextStart[size ?? 'month'](start)
    const end = addDays(next, -1)
    // The first and the last part may be shorter than the others, as neither reaches beyond the
    // period.
    parts.push({ from: start, to: end < last ? end : last })
    start = next
  }
  return parts
}

/** What came, what was finished and what was left in each part of a period. */
export function countBuckets(
  rows: readonly EvaluatedRow[],
  query: PlanningQuery,
  { today, calendar }: { today: Day; calendar: CalendarSystem },
): PlanningBucket[] {
  const buckets = cutPeriod(query, today, calendar).map(part => ({
    ...part,
    created: 0,
    completed: 0,
    late: 0,
    open: 0,
    due: 0,
    seconds: 0,
  }))
  const starts = buckets.map(({ from }) => from)
  const bucketOf = (day: Day) => {
    if (!day || day > (buckets.at(-1)?.to ?? '')) return
    // A day before the first start gives index -1, so no bucket, and `add` passes over it.
    return buckets[starts.findLastIndex(start => start <= day)]
  }
  const add = (day: Day, what: 'created' | 'completed' | 'late' | 'due' | 'seconds', amount = 1) => {
    const bucket = bucketOf(day)
    if (bucket) bucket[what] += amount
  }
  for (const { row, logs, delay } of rows) {
    add(row.created_day, 'created')
    add(row.due_date, 'due')
    add(row.completed_day, 'completed')
    // Late ones are counted in `completed` as well, in the same bucket.
    if ((delay ?? 0) > 0) add(row.completed_day, 'late')
    for (const { day, seconds } of logs) add(day, 'seconds', seconds)
    // Nobody knows yet what will be open.
    for (const bucket of buckets) if (bucket.from <= today && openOnDay(row, bucket.to)) bucket.open++
  }
  return buckets
}
