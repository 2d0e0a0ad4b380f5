import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Leaves out the next run of a schedule. `base`: the revision that the person has seen, by which it is known which one is meant. */
export const skipNextAutomationRun = change<(input: { rule_id: string; base: string }) => RecordOf<'AutomationRule'>>()

/** Lets a scheduled rule rest until then, or go on. */
export const pauseAutomationUntil =
  change<(input: { rule_id: string; base: string; until: string | null }) => RecordOf<'AutomationRule'>>()
