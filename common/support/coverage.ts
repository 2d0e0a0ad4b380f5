import type { WorkSchedule } from '#common/calendar/workSchedule.ts'
import { afterWorkTime, isWorkTime, workTimeBetween } from '#common/calendar/workTime.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SupportPriority } from '#common/support/codes.ts'

/** By when staff have to answer a case, and to be done with it. */
export interface Coverage {
  firstResponseDueAt: string | null
  resolutionDueAt: string | null
  /** No time runs while the customer has to answer. */
  resolutionPaused: boolean
  /** It came while nobody worked. */
  receivedOutsideHours: boolean
}

/** In hours of work. */
const targets: Record<SupportPriority, { response: number; resolution: number }> = {
  URGENT: { response: 1, resolution: 9 },
  HIGH: { response: 4, resolution: 18 },
  NORMAL: { response: 9, resolution: 45 },
  LOW: { response: 18, resolution: 90 },
}
const hour = 3_600_000

type Timed = Pick<RecordOf<'SupportCase'>, 'created_date' | 'waiting_since' | 'waited_ms'>

export function coverageOf(
  { created_date, waiting_since, waited_ms = 0 }: Timed,
  priority: SupportPriority,
  schedule: WorkSchedule,
): Coverage {
  const opened = new Date(created_date)
  const { response, resolution } = targets[priority]
  const due = (ms: number) => afterWorkTime(schedule, opened, ms)?.toISOString() ?? null
  return {
    firstResponseDueAt: due(response * hour),
    resolutionDueAt: due(resolution * hour + waited_ms),
    resolutionPaused: !!waiting_since,
    receivedOutsideHours: !isWorkTime(schedule, opened),
  }
}

/** How long a customer has let staff wait until now, in time of work. */
export const waitedUntil = (
  { waiting_since, waited_ms = 0 }: Omit<Timed, 'created_date'>,
  now: Date,
  schedule: WorkSchedule,
) => waited_ms + (waiting_since ? workTimeBetween(schedule, new Date(waiting_since), now) : 0)
