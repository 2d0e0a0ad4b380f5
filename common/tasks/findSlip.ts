import type { Patch, RecordOf } from '#common/core/records.ts'

const SLIP_MS = 10 * 60_000

/** What a task had before somebody opened it again, if it is done again so soon that this was only a slip. */
export const findSlip = (patch: Patch<'Task'>, { is_completed, reopened }: RecordOf<'Task'>) =>
  patch.is_completed && !is_completed && reopened && Date.now() - Date.parse(reopened.at) < SLIP_MS
    ? reopened
    : undefined
