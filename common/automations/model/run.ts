import type { EventContext } from '#common/automations/model/event.ts'
import type { AutomationTrigger, StepPresentation } from '#common/automations/model/rule.ts'
import type { Words } from '#common/core/text/words.ts'

/**
 * `PENDING` waits for its turn, `WAITING` for a time, an answer or an approval. `BLOCKED`: the run-as person may not do it.
 * `UNKNOWN`: a service has not said whether it did it, and only a person repeats it. A rejected approval ends a run as `COMPLETED`.
 */
export const RUN_STATUSES = [
  'SUCCESS',
  'FAILED',
  'SKIPPED',
  'RUNNING',
  'PENDING',
  'WAITING',
  'UNKNOWN',
  'BLOCKED',
  'CANCELLED',
  'COMPLETED',
] as const
export type AutomationRunStatus = (typeof RUN_STATUSES)[number]

/** `DELAY`: it went on after a wait. */
export const RUN_MODES = ['EVENT', 'MANUAL', 'TEST', 'DELAY', 'RERUN'] as const
export type AutomationRunMode = (typeof RUN_MODES)[number]

/** What a run has made or changed, such as `task` with its title. */
export interface AffectedEntity {
  type: string
  label?: string
  id?: string
  /** The step that has done so, as a path: `1.then.0`. */
  step?: string
}

export interface ActionResult {
  type: string
  params: Record<string, unknown>
  presentation?: StepPresentation
  status: AutomationRunStatus
  message?: string
  /** Whom it has asked, by e-mail: the one whom the rule names may be away, or gone. */
  asked?: string
  /** What it names has been deleted: until that is back, nothing helps but another choice in the rule. */
  isOutdated?: true
  /** Where the step stands in its list, and the lists and steps around it: `1.then`. Empty at the top. */
  index: number
  stepPath: string
  /** When this came of it. */
  at?: string
}

/** Somebody has looked at a run that stood still because its record had changed. */
export interface RunReview {
  outcome: 'RESUMED' | 'ENDED'
  by: string
  at: string
}

/** Conditions ask for a field that the person of the rule does not see, so that they are never met. */
export interface Unseen {
  /** By e-mail. */
  person: string
  field: Words
}

/** A run as people read it. */
export interface AutomationRun {
  id: string
  automation_rule_id: string
  status: AutomationRunStatus
  mode: AutomationRunMode
  actor_email: string | null
  created_date: string
  finished_at?: string | null
  error_message?: string | null
  skip_reasons_json: string[]
  unseen?: Unseen | null
  /** Somebody has had all of it done again since. */
  was_rerun?: boolean
  action_results_json: ActionResult[]
  affected_entities_json: AffectedEntity[]
  trigger_json: AutomationTrigger & { context_json: EventContext }
  /** The reader may not open what it was about, or nobody any more. */
  is_closed?: boolean
}

/** What the runs of a rule say about it. It comes with the rule, and is never stored in it. */
export interface RuleActivity {
  last_run_at?: string | null
  last_run_status?: AutomationRunStatus | null
  run_count: number
  recent_runs: { status: AutomationRunStatus }[]
}
