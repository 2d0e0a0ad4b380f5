import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { ActionResult, AffectedEntity, AutomationRunStatus } from '#common/automations/model/run.ts'
import type { RunTranslations } from '#common/automations/runs/functions.ts'
import { read } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'

/** One step of a rule that has come, or is to come, for a record. */
export interface FollowUp extends Pick<ActionResult, 'type' | 'status' | 'message' | 'index' | 'stepPath' | 'at'> {
  /** What it has made, as far as the reader may open that. */
  affected: AffectedEntity[]
}

/** What a rule has done about a record. */
export interface RecordRun {
  id: string
  rule_id: string
  /** What the rule was called then. */
  name: string
  event: AutomationEventType
  status: AutomationRunStatus
  created_date: string
  finished_at: string | null
  /** Why it could not go on. */
  error_message: string | null
  /** When it goes on by itself, if it waits for a time. */
  due: string | null
  steps: FollowUp[]
}

/** What rules have done and still do about a record, the newest first, for all who read it. Those that had nothing to do are left out. */
export const listRecordRuns = read<
  (input: {
    record_id: string
    /** Only what follows from this. */
    event?: AutomationEventType
    after?: string | null
  }) => Page<RecordRun> & { translations: RunTranslations }
>()
