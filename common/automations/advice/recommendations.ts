/*
 * Turns what is known of a workspace into suggestions of built-in packs. Three independent
 * functions look at counts of tasks, at the latest runs and approvals of rules, and at the names
 * of lists and spaces. Each writes its candidates in a fixed order, where one that does not apply
 * leaves `false`, then drops those and returns the rest. They share no state and do not compare
 * answers, so the same pack may be suggested more than once, for different reasons. Texts come in
 * the language asked for, or else in English.
 */
import { textIn } from '#common/automations/advice/copy.ts'
import type { RuleActivity } from '#common/automations/model/run.ts'
import type { BuiltInPackId, PackTeam } from '#common/automations/packs/builtInAutomationPacks.ts'
import type { Records } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** Why one of the built-in packs would suit this workspace. */
export interface AutomationRecommendation {
  /**
   * Tells recommendations apart where `packId` cannot: overdue work and archived tasks both lead
   * to `ops-handoff`.
   */
  id: string
  title: string
  description: string
  team: PackTeam
  packId: BuiltInPackId
  /**
   * Written down for each recommendation, not worked out: 3 overdue tasks and 300 both give
   * "High".
   */
  confidence: 'High' | 'Medium'
  reason: string
}

/** How many tasks of a workspace there are of each sort. Those that count as overdue are open. */
export interface TaskPatterns {
  overdue: number
  bugs: number
  inReview: number
  /**
   * A single one is enough for a recommendation, and it has a sentence of its own without a
   * number.
   */
  archived: number
  unassigned: number
}

/** What the tasks of a workspace ask for. */
export function taskPatternRecommendations(tasks: TaskPatterns, language: Language = 'en') {
  const t = textIn(language)
  const { overdue, bugs, inReview, archived, unassigned } = tasks
  // The order is the priority, since the list is cut at the end. Overdue and unassigned tasks
  // count from 3, bugs and reviews from 2, archived tasks from 1. With 3 overdue, 1 bug and 1
  // archived task, the overdue and archive entries remain and the other three are `false`.
  const found: (AutomationRecommendation | false)[] = [
    overdue >= 3 && {
      id: 'overdue-escalation',
      title: t('Overdue escalation'),
      description: t('{0} open tasks are overdue. Add a pack that escalates overdue work automatically.', overdue),
      team: 'Operations',
      packId: 'ops-handoff',
      confidence: 'High',
      reason: t('We found several overdue tasks in active work.'),
    },
    bugs >= 2 && {
      id: 'bug-triage',
      title: t('Bug triage coverage'),
      description: t('{0} bug tasks are active. Engineering triage rules would help keep them moving.', bugs),
      team: 'Engineering',
      packId: 'eng-triage',
      confidence: 'High',
      reason: t('Bug-heavy work benefits from triage and escalation automations.'),
    },
    inReview >= 2 && {
      id: 'review-workflow',
      title: t('Review workflow pack'),
      description: t(
        '{0} tasks are sitting in Review. Product review rules can add checklists and follow-up automatically.',
        inReview,
      ),
      team: 'Product',
      packId: 'product-review',
      confidence: 'Medium',
      reason: t('We found a repeated review state pattern.'),
    },
    archived >= 1 && {
      id: 'archive-cleanup',
      title: t('Archive hygiene'),
      description:
        archived === 1
          ? t('One archived task was found. Add archive and restore rules so nothing disappears silently.')
          : t('{0} archived tasks were found. Add archive and restore rules so nothing disappears silently.', archived),
      team: 'Operations',
      packId: 'ops-handoff',
      confidence: 'Medium',
      reason: t('Archive-heavy workflows benefit from restore and cleanup rules.'),
    },
    unassigned >= 3 && {
      id: 'assignment-recovery',
      title: t('Assignment recovery'),
      description: t(
        '{0} tasks are currently unassigned. Add ownership rules before work starts slipping.',
        unassigned,
      ),
      team: 'Support',
      packId: 'support-sla',
      confidence: 'High',
      reason: t('We found several tasks without owners.'),
    },
  ]
  // Five entries can apply but four are returned. When all five do, the last one, about unassigned
  // tasks, is left out, although its confidence is "High".
  return found.filter(each => !!each).slice(0, 4)
}

/**
 * Only these two fields are read, so callers need not load whole rules or their recent runs.
 */
type Watched = Pick<Records['AutomationRule'], 'approval_status'> & Pick<RuleActivity, 'last_run_status'>

/** What the runs of its rules ask for. */
export function runPatternRecommendations(rules: readonly Watched[], language: Language = 'en') {
  const t = textIn(language)
  // This counts rules, not runs: only the latest status of each matters. A rule skipped ten times
  // in a row adds 1, and one that was skipped earlier but has succeeded since adds nothing.
  const skipped = rules.filter(rule => rule.last_run_status === 'SKIPPED').length
  const failed = rules.filter(rule => rule.last_run_status === 'FAILED').length
  // Approval is counted apart from runs, so a pending rule whose last run failed adds to both
  // `failed` and `pending`.
  const pending = rules.filter(rule => rule.approval_status === 'PENDING').length
  // Each pattern needs two rules, so one rule in trouble brings no advice about the workspace. Two
  // failed rules and one pending rule give only `run-pattern-failed`.
  const found: (AutomationRecommendation | false)[] = [
    skipped >= 2 && {
      id: 'run-pattern-skipped',
      title: t('Several rules are waiting on matches'),
      description: t(
        '{0} automations were skipped recently. Review trigger filters and workflow coverage so rules match real work more often.',
        skipped,
      ),
      team: 'Operations',
      packId: 'ops-handoff',
      confidence: 'High',
      reason: t('Recent runs show a repeated skipped pattern.'),
    },
    failed >= 2 && {
      id: 'run-pattern-failed',
      title: t('Some automations need attention'),
      description: t(
        '{0} automations failed recently. Engineering-style templates may help standardize follow-up and triage paths.',
        failed,
      ),
      team: 'Engineering',
      packId: 'eng-triage',
      confidence: 'High',
      reason: t('Multiple automation failures were found in recent runs.'),
    },
    pending >= 2 && {
      id: 'run-pattern-pending',
      title: t('Automation review queue is growing'),
      description: t(
        '{0} rules are pending approval. Product-style review packs can help formalize approval-driven workflows.',
        pending,
      ),
      team: 'Product',
      packId: 'product-review',
      confidence: 'Medium',
      reason: t('Several rules are waiting on approval before they can run live.'),
    },
  ]
  // There are just three entries above, so the limit drops nothing until a fourth is added.
  return found.filter(each => !!each).slice(0, 3)
}

/** What the names of its lists and spaces say about the work that is done there. */
export function departmentRecommendations(places: readonly string[], language: Language = 'en') {
  const t = textIn(language)
  // The words looked for below are in lower case, and have to be, because names are compared in
  // lower case.
  const names = places.map(name => name.toLowerCase())
  // One word in one name is enough, and it may stand anywhere inside a longer word: "eng" is found
  // in "Engineering". Short words therefore match widely. Without any names the answer is false.
  const speaksOf = (...words: string[]) => names.some(name => words.some(word => name.includes(word)))
  // A name may count for several departments. "Product support" brings both `department-support`
  // and `department-product`, in the order written here and not in that of the places.
  const found: (AutomationRecommendation | false)[] = [
    speaksOf('support', 'sla') && {
      id: 'department-support',
      title: t('Support department match'),
      description: t(
        'Support-flavored spaces or lists were detected. SLA and handoff packs should fit this workspace well.',
      ),
      team: 'Support',
      packId: 'support-sla',
      confidence: 'Medium',
      reason: t('List and space naming suggests support-style workflows.'),
    },
    speaksOf('bug', 'eng', 'dev') && {
      id: 'department-engineering',
      title: t('Engineering department match'),
      description: t(
        'Engineering-style lists or spaces were detected. Triage and incident response automations are likely a good fit.',
      ),
      team: 'Engineering',
      packId: 'eng-triage',
      confidence: 'Medium',
      reason: t('We detected engineering-oriented naming patterns.'),
    },
    speaksOf('product', 'review') && {
      id: 'department-product',
      title: t('Product workflow match'),
      description: t('Product/review spaces were detected. Review and onboarding packs can help standardize handoffs.'),
      team: 'Product',
      packId: 'product-review',
      confidence: 'Medium',
      reason: t('Review and product naming patterns were found.'),
    },
    speaksOf('ops', 'handoff', 'archive') && {
      id: 'department-ops',
      title: t('Operations workflow match'),
      description: t(
        'Operations-style workspaces were detected. Handoff and archive hygiene automations would likely help.',
      ),
      team: 'Operations',
      packId: 'ops-handoff',
      confidence: 'Medium',
      reason: t('Operational naming patterns were found in your workspace.'),
    },
  ]
  // Not cut, unlike the other two lists: whoever calls this gets up to four.
  return found.filter(each => !!each)
}
