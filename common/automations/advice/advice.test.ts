/*
 * Pins down what the advice about automation rules comes to: scores and labels, run states, notes,
 * and recommended packs. The cases start from one approved, active rule that has never run and lay
 * their changes over it, so each shows only what matters to it.
 */
import { describe, expect, test } from 'vitest'
import { departmentRecommendations, taskPatternRecommendations } from '#common/automations/advice/recommendations.ts'
import { ruleAdviceNotes } from '#common/automations/advice/ruleAdviceNotes.ts'
import { ruleHealthScore, ruleRunState } from '#common/automations/advice/ruleHealth.ts'
import type { AutomationRunStatus, RuleActivity } from '#common/automations/model/run.ts'
import type { Records } from '#common/core/records.ts'

type Watched = Records['AutomationRule'] & RuleActivity
/**
 * The newest run comes first: `statuses[0]` becomes the last status. Without arguments this
 * describes a rule that has never run, with no date, no status and a count of 0.
 */
const runs = (...statuses: AutomationRunStatus[]): RuleActivity => ({
  run_count: statuses.length,
  last_run_at: statuses.length ? '2026-01-01T09:00:00.000Z' : null,
  last_run_status: statuses[0],
  recent_runs: statuses.map(status => ({ status })),
})
const rule: Watched = {
  name: 'Overdue',
  scope_type: 'WORKSPACE',
  run_as_user_email: '',
  trigger_json: { eventType: 'task.completed', filtersJson: {} },
  event: 'task.completed',
  actions_json: [],
  is_active: true,
  approval_status: 'APPROVED',
  last_edited_by: '',
  owner_email: '',
  ...runs(),
}

describe('how far people can rely on a rule', () => {
  // Only score and label are compared; whatever else the result holds may change freely.
  test.each<[string, Partial<Watched>, number, string]>([
    ['paused before it ever ran', { is_active: false }, 55, 'Paused'],
    ['new', {}, 60, 'Not proven yet'],
    ['well', runs('SUCCESS', 'SUCCESS', 'SUCCESS', 'SUCCESS'), 88, 'Excellent'],
    ['completed', runs('COMPLETED', 'COMPLETED'), 80, 'Healthy'],
    ['failing', runs('FAILED', 'FAILED', 'SUCCESS'), 27, 'At risk'],
    ['always failing', runs(...Array<'FAILED'>(8).fill('FAILED')), 10, 'At risk'],
    ['blocked', runs('BLOCKED'), 30, 'Blocked'],
  ])('%s', (_, change, score, label) => expect(ruleHealthScore({ ...rule, ...change })).toMatchObject({ score, label }))

  test('a run that somebody has cancelled counts as paused', () =>
    expect(ruleRunState({ ...rule, ...runs('CANCELLED') })).toBe('paused'))
})

test('a rule is told three things at most, the most urgent first', () => {
  const actions_json = Array(6).fill({ type: 'notify_assignee', params: {} })
  // Four notes apply here: pending, locked for this person, failed, and six actions. The last one,
  // an `info`, falls to the limit of three.
  const waiting = { ...rule, approval_status: 'PENDING', actions_json, ...runs('FAILED') } as const
  expect(ruleAdviceNotes(waiting, { canManageWorkspaceRules: false }).map(({ tone }) => tone)).toEqual([
    'warning',
    'warning',
    'danger',
  ])
})

test('packs are recommended once there are enough reasons', () => {
  // Each count is one below its threshold, so raising `overdue` from 2 to 3 brings exactly one
  // pack.
  const none = { overdue: 2, bugs: 1, inReview: 1, archived: 0, unassigned: 2 }
  expect(taskPatternRecommendations(none)).toEqual([])
  expect(taskPatternRecommendations({ ...none, overdue: 3 }).map(({ packId }) => packId)).toEqual(['ops-handoff'])
  // One name can speak for two departments: "devops" contains both "dev" and "ops".
  expect(departmentRecommendations(['DevOps']).map(({ id }) => id)).toEqual([
    'department-engineering',
    'department-ops',
  ])
})
