import type { ActionType } from '#common/automations/catalogue/actions.ts'
import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { AutomationRun } from '#common/automations/model/run.ts'
import { change, read } from '#common/core/functions.ts'

/** What rules of this workspace can hear and do. Editors offer nothing else. */
export const listAutomationOffers = read<(input: object) => { events: AutomationEventType[]; actions: ActionType[] }>({
  ttlMs: 60_000,
})

/** What the server has noted in English, with the same in Persian and Turkish. */
export type RunTranslations = Record<string, readonly [persian: string, turkish: string] | undefined>

/** The newest runs of a rule. Of what the reader may not open, they hear only that it was. */
export const listAutomationRuns =
  read<(input: { rule_id: string }) => { items: AutomationRun[]; translations: RunTranslations }>()

/** Runs a rule by hand, on a task if it needs one. */
export const runAutomationNow = change<(input: { rule_id: string; task_id?: string | null }) => { run_id: string }>()

/** Runs the rule that a field of the type `button` names, on the task that holds the field. */
export const pressFieldButton = change<(input: { task_id: string; field_id: string }) => { run_id: string }>()

/** The same once more from the beginning, with the rule as it is now. */
export const rerunAutomation = change<(input: { run_id: string }) => { run_id: string }>()

/**
 * Does one step again that has failed. If nobody knows whether it was done, somebody has to say so first: one that `was_done` is not repeated, and
 * the run goes on after it.
 */
export const retryAutomationAction =
  change<
    (input: { run_id: string; action_index: number; step_path: string; was_done?: boolean }) => { run_id: string }
  >()
