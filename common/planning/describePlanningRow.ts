import type { Day } from '#common/core/days.ts'
import type { PlanningRow } from '#common/planning/planningData.ts'
import { planningDayDiff } from '#common/planning/planningDays.ts'
import type { PlanningView } from '#common/planning/planningQuery.ts'

/** Beside the task and not with all its fields copied: there may be very many. */
export interface EvaluatedRow {
  row: PlanningRow
  /** Those of its hours that are asked for. */
  logs: PlanningRow['logs']
  /** Seconds that were logged in the period by those who are asked for, and in all. */
  seconds: number
  allSeconds: number
  /** With what the task holds besides, if all of its time is asked for. Null if there is none. */
  spentSeconds: number | null
  allSpentSeconds: number
  /** The same of all that lies in it. */
  descendantSeconds: number
  descendantSpentSeconds: number
  /** What is the matter with it. */
  flags: string[]
  /** All by which a report can be narrowed to it, the flags among them. */
  signals: string[]
  /** How far it should be by today, in percent. */
  expected: number | null
  /** Days until it is due. */
  remaining: number | null
  /** Days by which it came late, and by which it is or was behind its first plan. */
  delay: number | null
  slip: number | null
  /** By how much it took longer than was said. */
  errorMinutes: number | null
}

interface Asked {
  today: Day
  /** How many days are soon, or a long time without anything. */
  threshold: number
  /** Only the hours of some people or days are asked for. */
  isNarrowed: boolean
  view?: PlanningView
}

const secondsOf = (logs: PlanningRow['logs']) => logs.reduce((sum, { seconds }) => sum + seconds, 0)

/** What the dates and hours of a task say about it. `logs` are those of its hours that are asked for. */
export function describePlanningRow(
  row: PlanningRow,
  logs: PlanningRow['logs'],
  { today, threshold, isNarrowed, view }: Asked,
): EvaluatedRow {
  const { start_date, due_date, completed, original_estimate, tracked_seconds, progress } = row
  const seconds = secondsOf(logs)
  const allSeconds = logs.length === row.logs.length ? seconds : secondsOf(row.logs)
  const tracked = isNarrowed ? null : tracked_seconds
  const allSpentSeconds = allSeconds + (tracked_seconds ?? 0)

  const remaining = planningDayDiff(today, due_date)
  const span = planningDayDiff(start_date, due_date)
  const elapsed = planningDayDiff(start_date, today)
  const expected = span && span > 0 && elapsed !== null ? Math.min(100, Math.max(0, (elapsed * 100) / span)) : null
  const planned = row.original_due || due_date
  const delay = planningDayDiff(planned, row.completed_day)

  const flags: string[] = []
  const note = (flag: string, is: boolean) => is && flags.push(flag)

  if (!completed || view === 'quality') {
    note('no_owner', !row.assignees.length)
    note('no_start', !start_date)
    note('no_due', !due_date)
    note('no_estimate', row.estimate === null)
    note('no_progress', !completed && progress === null)
    const isIncomplete = flags.length > 0
    note('never_logged', !row.logs.length && !tracked_seconds)
    note('incomplete', isIncomplete || (view === 'quality' && flags.length > 0))
  }

  if (!completed) {
    const lastLog = row.logs.reduce((last, { day }) => (day > last ? day : last), '') || row.created_day
    const isAfter = (day: Day) => (planningDayDiff(day, today) ?? -1) >= threshold
    const toStart = planningDayDiff(today, start_date) ?? -1
    note('no_log', isAfter(lastLog))
    note('quiet', isAfter(row.activity_day))
    note('starting', toStart >= 0 && toStart <= threshold)
    note('due_soon', remaining !== null && remaining >= 0 && remaining <= threshold)
    note('blocked', row.blocked)
    note('behind', progress !== null && expected !== null && progress < expected)
    const estimated = (original_estimate ?? 0) * 60
    if (estimated > 0 && allSpentSeconds > estimated) flags.push('over_estimate')
    else note('effort_pace', progress !== null && estimated > 0 && (allSpentSeconds * 100) / estimated > progress)

    const isAtRisk = ['blocked', 'behind', 'over_estimate', 'effort_pace'].some(flag => flags.includes(flag))
    if (remaining !== null && remaining < 0) flags.push('overdue')
    else if (isAtRisk) flags.push('at_risk')
    else flags.push(due_date && progress !== null && expected !== null ? 'on_track' : 'unknown')
  }

  const signals = row.isGone ? [] : [...flags, completed ? 'completed' : 'open']
  if (completed && delay !== null) signals.push(delay > 0 ? 'late' : 'timely')
  if (!completed && !flags.includes('overdue')) signals.push('other_open')
  if (seconds > 0) signals.push('logged')
  if (!completed && row.estimate !== null) signals.push('estimated')
  if (!completed && row.points !== null) signals.push('pointed')

  const hasError = completed && !!original_estimate && original_estimate > 0 && allSpentSeconds > 0
  return {
    row,
    logs,
    seconds,
    allSeconds,
    spentSeconds: logs.length || tracked !== null ? seconds + (tracked ?? 0) : null,
    allSpentSeconds,
    descendantSeconds: 0,
    descendantSpentSeconds: 0,
    flags,
    signals,
    expected,
    remaining,
    delay,
    slip: planningDayDiff(planned, row.completed_day || due_date),
    errorMinutes: hasError ? allSpentSeconds / 60 - original_estimate : null,
  }
}
