import type { AutomationGovernance } from '#common/automations/advice/ruleAdviceNotes.ts'
import type { AutomationRunStatus, RuleActivity, Unseen } from '#common/automations/model/run.ts'
import type { AutomationSchedule, ScheduleProgress } from '#common/automations/schedule.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Rule = RecordOf<'AutomationRule'>

/** A rule with what its runs say about it. */
export interface AutomationRuleItem extends Rule, RuleActivity {
  /** How far it has come with its schedule, since the first day of that. */
  progress?: ScheduleProgress
}

/** A rule that runs by the clock, and when it does so next. */
export interface ScheduledRuleEntry {
  id: string
  name: string
  /** The revision of the rule. */
  version: string
  schedule: AutomationSchedule
  /** Missing where no day fits any more. */
  next: string | null
  /** On how many days it has run. */
  runs: number
  paused_until?: string | null
}

/** The latest run of a rule, where that waits for something or has not done what it should. */
export interface RunEntry {
  automation_rule_id: string
  /** Null: none has begun, and none could. */
  run_id: string | null
  status: AutomationRunStatus
  at: string
  /** How many runs of the rule there are of this sort. */
  count: number
  /** What went wrong. */
  message?: Record<Language, string> | null
  unseen?: Unseen | null
  /** Until when it waits, if that is known. */
  until?: string | null
  /** It stands still: its rule is off, somebody has paused it, or its record is archived. */
  is_held?: boolean
  /** What it is about, as far as the person may read that. */
  title?: string
}

export interface AutomationOverview {
  upcoming: ScheduledRuleEntry[]
  waiting: RunEntry[]
  attention: RunEntry[]
}

/** All rules for whoever manages them, and for others their own. */
export const listAutomationRules = read<
  (input: object) => {
    items: AutomationRuleItem[]
    overview: AutomationOverview
    governance: AutomationGovernance
    packs: RecordOf<'AutomationPack'>[]
  }
>({ persistMs: 24 * 3_600_000 })

/** One rule, for whoever owns it or manages all of them. */
export const getAutomationRule = read<(input: { rule_id: string }) => Rule>()

/** `base`: the revision that the person has looked at. What was changed since is not approved unseen. */
export const approveAutomationRule = change<(input: { rule_id: string; base: string }) => Rule>()
export const rejectAutomationRule = change<(input: { rule_id: string; base: string }) => Rule>()

/** Hands a rule on. With somebody who may not manage automations it runs as them, once it is approved again. */
export const transferAutomationOwnership = change<(input: { rule_id: string; next_owner_email: string }) => Rule>()

/** What people have done with the rules of the workspace, the newest first. */
export const listAutomationAudits = read<(input: object) => { items: RecordOf<'AutomationAudit'>[] }>()

/** The latest runs of all these rules, the newest first. */
export const listAutomationHistory = read<(input: object) => { items: RunEntry[] }>()
