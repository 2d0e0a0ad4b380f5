import { type AdviceTone, automationRunStatusLabel } from '#common/automations/advice/automationRunStatusLabel.ts'
import { textIn } from '#common/automations/advice/copy.ts'
import type { AutomationRunStatus, RuleActivity } from '#common/automations/model/run.ts'
import type { Records } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Watched = Pick<Records['AutomationRule'], 'is_active'> & RuleActivity

export type RuleRunState = 'paused' | 'never-run' | 'failed' | 'waiting' | 'skipped' | 'healthy' | 'unconfirmed'

const states: Record<AutomationRunStatus, RuleRunState> = {
  FAILED: 'failed',
  UNKNOWN: 'failed',
  BLOCKED: 'failed',
  PENDING: 'waiting',
  RUNNING: 'waiting',
  WAITING: 'waiting',
  CANCELLED: 'paused',
  SKIPPED: 'skipped',
  SUCCESS: 'healthy',
  COMPLETED: 'healthy',
}

/** How a rule is doing, by its latest run. */
export function ruleRunState({ is_active, last_run_at, last_run_status }: Watched): RuleRunState {
  if (!is_active) return 'paused'
  if (!last_run_at) return 'never-run'
  return (last_run_status && states[last_run_status]) || 'unconfirmed'
}

const unfinished = new Set(['PENDING', 'RUNNING', 'WAITING', 'UNKNOWN', 'BLOCKED', 'CANCELLED'])

export interface RuleHealth {
  /** From 10 to 100. */
  score: number
  label: string
  tone: AdviceTone
  reasons: string[]
}

/** How far people can rely on a rule, and why. */
export function ruleHealthScore(rule: Watched, language: Language = 'en'): RuleHealth {
  const t = textIn(language)
  const { is_active, run_count, last_run_status: last, recent_runs } = rule
  if (!is_active) {
    const reason = t('Rule is paused, so it is not currently proving itself in live work.')
    return { score: 55, label: t('Paused'), tone: 'muted', reasons: [reason] }
  }
  if (!run_count) {
    const reason = t('This rule has not run yet, so we do not have real execution confidence.')
    return { score: 60, label: t('Not proven yet'), tone: 'warning', reasons: [reason] }
  }
  if (last && unfinished.has(last)) {
    const reasons = [t('This execution has no confirmed successful outcome yet.')]
    return { score: last === 'BLOCKED' ? 30 : 55, ...automationRunStatusLabel(last, language), reasons }
  }

  const count = (status: AutomationRunStatus) => recent_runs.filter(run => run.status === status).length
  const [failed, skipped, succeeded] = [count('FAILED'), count('SKIPPED'), count('SUCCESS')]
  const ending = (runs: number) => (runs === 1 ? '' : 's')
  const reasons = [
    last === 'FAILED' && t('The most recent run failed.'),
    last === 'SKIPPED' && t('The most recent run was skipped.'),
    failed && t('{0} recent run{1} failed.', failed, ending(failed)),
    skipped && t('{0} recent run{1} skipped due to filters or conditions.', skipped, ending(skipped)),
    succeeded && t('{0} recent run{1} succeeded.', succeeded, ending(succeeded)),
  ].filter(reason => typeof reason === 'string')
  const latest = last === 'FAILED' ? 35 : last === 'SKIPPED' ? 15 : 0
  const score = Math.min(100, Math.max(10, 80 - latest - 10 * failed - 4 * skipped + 2 * succeeded))
  if (score >= 85) return { score, label: t('Excellent'), tone: 'success', reasons }
  if (score >= 70) return { score, label: t('Healthy'), tone: 'info', reasons }
  if (score >= 50) return { score, label: t('Needs tuning'), tone: 'warning', reasons }
  return { score, label: t('At risk'), tone: 'danger', reasons }
}
