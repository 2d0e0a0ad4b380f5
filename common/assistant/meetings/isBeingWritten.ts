import type {} from '#common/assistant/meetings/records.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whatever has not ended by then never will: the server was stopped in the middle. */
const PATIENCE_MS = 10 * 60_000

/** Whether somebody is having the report of a call written right now. */
export const isBeingWritten = (
  run: Pick<RecordOf<'MeetingAgentRun'>, 'status' | 'updated_date'> | undefined,
  now = Date.now(),
) => run?.status === 'RUNNING' && Date.parse(run.updated_date) > now - PATIENCE_MS
