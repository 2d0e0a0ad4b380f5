import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { ActionResult, AffectedEntity, AutomationRunStatus, RunReview } from '#common/automations/model/run.ts'
import { change, read } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { Language } from '#common/core/text/language.ts'

export type Said = Record<Language, string>

/** A rule that people begin by hand for a record, as they read it before. */
export interface RequestedRule {
  id: string
  name: string
  /** With which the person has read its steps. */
  revision: string
  actions: AutomationAction[]
  /** Of each step in the order of `flattenActions`, if it writes to the customer: from where and to whom it would do so now. */
  ways: (MessageWay | null)[]
}

export interface MessageWay {
  /** Nothing if the person has no line or mailbox for that. */
  from: string | null
  /** Nothing if the customer can't be reached, or has not agreed to such messages. */
  to: { name: string; address: string } | null
}

/** One step of a rule that has come, or is to come, for a record. */
export interface FollowUp extends Pick<ActionResult, 'type' | 'status' | 'index' | 'stepPath' | 'at' | 'presentation'> {
  message: Said | null
  /** What it has made, as far as the reader may open that. */
  affected: AffectedEntity[]
}

/** What a rule has done about a record. */
export interface RecordRun {
  id: string
  rule_id: string
  /** What the rule was called then. */
  name: string
  /** The version of the rule with which it began. */
  version: number
  /** Somebody has paused it. */
  is_paused: boolean
  /** It stands until somebody fills in a field, or has seen what has changed, or until the morning. */
  halted: 'field' | 'review' | 'night' | null
  /** How many of its steps it would still do, if it is `halted`. */
  left: number
  /** Those of them that make tasks, with the lists for these, as far as the reader may open them. */
  coming: { title: string; list: string }[]
  event: AutomationEventType
  /** Whose record it was when it began. */
  customer_id: string | null
  status: AutomationRunStatus
  created_date: string
  finished_at: string | null
  /** Why it could not go on. */
  error_message: Said | null
  /** When it goes on by itself, if it waits for a time. */
  due: string | null
  /** What people have decided when the record had changed, the first of it first. */
  reviews: RunReview[]
  steps: FollowUp[]
}

/** What rules have done and still do about a record, the newest first, for all who read it. Those that had nothing to do are left out. */
export const listRecordRuns = read<
  (input: {
    record_id: string
    /** Only what follows from this. */
    event?: AutomationEventType
    after?: string | null
  }) => Page<RecordRun>
>()

export interface OneRun {
  record_id: string
  run_id: string
}

/** Does a step again that has failed. `was_done`: what somebody has found out, if nobody knew it. */
export const retryFollowUp =
  change<(input: OneRun & Pick<FollowUp, 'index' | 'stepPath'> & { was_done?: boolean }) => OneRun>()

/** Lets a rule go on that was `halted`: it looks again at what it hangs on. */
export const resumeFollowUps = change<(input: OneRun) => OneRun>()

/** Lets what a rule would do stand still, or go on. A pause of the whole rule changes nothing about that. */
export const pauseFollowUps = change<(input: OneRun & { is_paused: boolean }) => OneRun>()

/** Ends what a rule still waits for, or would do. What it has done stays. */
export const stopFollowUps = change<(input: OneRun) => OneRun>()
