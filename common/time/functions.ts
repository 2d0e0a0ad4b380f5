import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Pay } from '#common/time/taskPay.ts'
import type { Timesheet, TimesheetEntries, TimesheetSearch } from '#common/time/timesheet.ts'

type Entry = RecordOf<'TimeEntry'>

export interface Stopped {
  /** A timer that has run for longer than anybody works. Nothing is stored: its person has to say how long it was. */
  forgotten?: RecordOf<'RunningTimer'>
}

/** Begins to count the caller's time on a task. What they were working on until now is stored. */
export const startTimer = change<
  (input: { task_id: string; is_billable?: boolean }) => Stopped & { active: RecordOf<'RunningTimer'> }
>({ cooldownMs: 0 })

/** Stores the time since the caller's timer was started. If none is running any more, there is nothing to store. */
export const stopTimer = change<(input: { workspace_id: string }) => Stopped & { entry: Entry | null }>({
  cooldownMs: 0,
})

/** Adds time that somebody has worked without a timer: the caller, or with `view_team_timesheets` also a colleague. */
export const addTimeEntry = change<
  (input: {
    task_id: string
    start_at: string
    end_at: string
    is_billable: boolean
    note: string
    user_email?: string
  }) => Entry
>({ cooldownMs: 0 })

/** Takes back an entry of the caller's own, or one that they have added for somebody. */
export const removeTimeEntry = change<(input: { entry_id: string }) => { removed: boolean }>()

/** The time on a task, the newest first: the caller's own, and that of others for those who may see timesheets. */
export const getTimeEntries = read<(input: { task_id: string }) => { entries: Entry[]; isWhole: boolean }>()

/**
 * What was worked in a period, and what it earns. Others' time is for those with `view_team_timesheets`. `isUnpaid`: shows only tasks of
 * which nobody has said what they pay.
 */
export const getTimesheet = read<(input: TimesheetSearch & { offset: number; isUnpaid?: boolean }) => Timesheet>({
  isDirect: true,
})

/** The single entries of a period, the newest first, in pages. */
export const getTimesheetEntries = read<
  (input: TimesheetSearch & { after?: string; limit?: number }) => TimesheetEntries
>({
  isDirect: true,
})

/** Says what the work on a task earns, of which there may be some already. The task may be gone, or closed to the caller. */
export const saveTaskPay = change<(input: Pay & { task_id: string }) => RecordOf<'TaskPay'>>()
