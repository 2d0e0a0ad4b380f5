import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Entry = RecordOf<'TimeEntry'>

/** Begins to count the caller's time on a task. What they were working on until now is stored. */
export const startTimer = change<
  (input: { task_id: string; is_billable?: boolean }) => { active: RecordOf<'RunningTimer'> }
>({ cooldownMs: 0 })

/** Stores the time since the caller's timer was started. If none is running any more, there is nothing to store. */
export const stopTimer = change<(input: { workspace_id: string }) => { entry: Entry | null }>({ cooldownMs: 0 })

/** Adds time that the caller has worked without a timer. */
export const addTimeEntry = change<
  (input: { task_id: string; start_at: string; end_at: string; is_billable: boolean; note: string }) => Entry
>({ cooldownMs: 0 })

/** Takes back an entry of the caller's own. */
export const removeTimeEntry = change<(input: { entry_id: string }) => { removed: boolean }>()

/** The time on a task, the newest first: the caller's own, and that of others for those who may see timesheets. */
export const getTimeEntries = read<(input: { task_id: string }) => { entries: Entry[]; isWhole: boolean }>()
