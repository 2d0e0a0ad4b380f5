import type { WorkIntervals } from '#common/calendar/workTime.ts'
import type { Day } from '#common/core/days.ts'
import { read } from '#common/core/functions.ts'

/**
 * For how many hours each colleague works from one day to another, both among them, by e-mail: see `workTime.ts`. Where the workspace
 * has never said when it works, only those are there who have shifts.
 */
export const workCapacity = read<
  (input: { from: Day; to: Day; timeZone: string; person?: string }) => { hours: Record<string, number> }
>({ isDirect: true })

/** The caller's own shifts and leave in this workspace, for `workPeriods`. */
export const myWorkIntervals = read<(input: { from: string; to: string }) => WorkIntervals>({ isDirect: true })
