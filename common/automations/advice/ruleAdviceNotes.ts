/*
 * Gathers short notes for somebody who looks at a rule, from its approval, its latest run, its
 * number of actions and its trigger, and from what that person may do. Candidates stand in a fixed
 * order, those that do not apply are dropped, and the first few are returned. How the latest run
 * counts is left to `ruleRunState`, so that the notes and the health of a rule agree on it.
 */
import { textIn } from '#common/automations/advice/copy.ts'
import { ruleRunState } from '#common/automations/advice/ruleHealth.ts'
import type { RuleActivity } from '#common/automations/model/run.ts'
import type { Records } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

export interface AutomationGovernance {
  canManageWorkspaceRules: boolean
}

export interface RuleAdviceNote {
  tone: 'info' | 'warning' | 'danger'
  text: string
}

/**
 * At most five notes can apply at once: one on approval, one on the lock, one on the run, one on
 * the actions and one on the due-date sweep.
 */
const most = 3

/** What somebody who looks at a rule should know, the most urgent first. */
export function ruleAdviceNotes(
  rule: Records['AutomationRule'] & RuleActivity,
  governance?: AutomationGovernance | null,
  language: Language = 'en',
): RuleAdviceNote[] {
  const t = textIn(language)
  const { approval_status, actions_json, trigger_json } = rule
  // Of its states only failed, skipped and never-run bring a note; others, such as paused, add
  // nothing.
  const state = ruleRunState(rule)
  // Without `governance` nothing is known of the person's rights, and the note on the lock is left
  // out.
  const mayNotManage = !!governance && !governance.canManageWorkspaceRules
  // The place in this list decides what survives the cut, not the tone. A pending rule that failed
  // shows its `warning` before the `danger`, and new notes belong where their urgency puts them.
  const notes: (RuleAdviceNote | false)[] = [
    approval_status === 'PENDING' && {
      tone: 'warning',
      text: t('Waiting for approval before this rule can prove itself in live work.'),
    },
    approval_status === 'REJECTED' && {
      tone: 'danger',
      text: t('This rule is rejected. Only a workspace admin can approve it again before it can run live.'),
    },
    approval_status !== 'APPROVED' &&
      mayNotManage && {
        tone: 'warning',
        text: t('Manual run is locked for non-admins until the rule is approved again.'),
      },
    state === 'failed' && {
      tone: 'danger',
      text: t('Latest run failed. Open run history and inspect the failed action or destination.'),
    },
    state === 'skipped' && {
      tone: 'warning',
      text: t('Latest run skipped. Filters or conditions are narrower than the current workflow.'),
    },
    state === 'never-run' && {
      tone: 'info',
      text: t('This rule is not proven yet. Use Test or Run now once to verify the first execution path.'),
    },
    actions_json.length >= 5 && {
      tone: 'info',
      text: t(
        'This rule has {0} actions. Strong, but worth watching in run history for noisy chains.',
        actions_json.length,
      ),
    },
    trigger_json.eventType === 'task.overdue' && {
      tone: 'info',
      text: t('This rule depends on the scheduled due-date sweep, so it fires from time passing, not only from edits.'),
    },
    trigger_json.eventType === 'task.due_date_reached' && {
      tone: 'info',
      text: t('This rule is driven by the scheduled due-date sweep and should be used for date-arrival behavior.'),
    },
  ]
  return notes.filter(note => !!note).slice(0, most)
}
