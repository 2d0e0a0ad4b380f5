import type { CreationSource, EventContext } from '#common/automations/model/event.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { Unseen } from '#common/automations/model/run.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** A rule as it stands in an editor, saved or not. */
export type TriedRule = Pick<
  AutomationRuleFields,
  'scope_type' | 'scope_id' | 'run_as_user_email' | 'trigger_json' | 'conditions_json' | 'actions_json'
>

/** A task that nobody has. */
export type SampleTaskFields = Partial<RecordOf<'Task'>>
export interface SampleTask {
  before: SampleTaskFields
  /** What the person has made of it. */
  after: SampleTaskFields
  /** How it came about. */
  source: CreationSource
  /** By the values of statuses. */
  statusMinutes: Record<string, number>
  closed: boolean
}

export type ChangeLabel =
  | 'Task name'
  | 'Task type'
  | 'Status'
  | 'Priority'
  | 'Progress'
  | 'Time estimate (minutes)'
  | 'Due date'
  | 'Start date'
  | 'Assignee'
  | 'Followers'
  | 'Tags'
  | 'Custom field'

/** What a step makes of one field. */
export interface SampleChange {
  label: ChangeLabel
  previousValue?: unknown
  nextValue?: unknown
  /** Why it can not do so. */
  error?: string
}

/** Why a rule would run, or not: because of its first step, the event, its filters or its conditions. */
export interface SampleTaskResult {
  reason: 'matched' | 'action' | 'event' | 'filter' | 'condition'
  change?: SampleChange
}

/** Says for each task whether the rule would run, and what it would change first. Nothing happens. */
export const previewSampleTasks = read<
  (input: { rule: TriedRule; samples: SampleTask[]; today: string }) => { results: SampleTaskResult[] }
>({ isDirect: true })

/** A step with the texts that it would write, and why it could not be done, if that is known before. */
export type TriedStep = AutomationAction & { problem?: Record<Language, string> }

export interface AutomationTestResult {
  /** The rule can do all that it says. */
  success: boolean
  /** It would have run. */
  wouldExecute: boolean
  /** Why not. */
  reasons: Record<Language, string>[]
  unseen?: Unseen
  sampleContext: EventContext
  /** What it would do, with the branches that it would take. */
  actionResults: TriedStep[]
}

/** Tries a rule on a task of the workspace, or on an event that nobody has caused. Nothing happens. */
export const testAutomationRule = read<
  (input: { rule: TriedRule; sample_task_id?: string | null; sample_context?: EventContext | null }) => {
    result: AutomationTestResult
  }
>({ isDirect: true })

/** Makes a rule of what somebody says, and asks about what stays unclear. */
export const suggestAutomationRule = read<
  (input: { text: string; language: Language }) => {
    draftRule: Partial<Pick<AutomationRuleFields, 'name' | 'trigger_json' | 'conditions_json' | 'actions_json'>>
    questions: string[]
  }
>({ isDirect: true })
