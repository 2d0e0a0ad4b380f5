import { ruleHealthScore, ruleRunState } from '#common/automations/advice/ruleHealth.ts'
import { stepOf } from '#common/automations/catalogue/actions.ts'
import { automationEvents, type AutomationEventType, eventOf } from '#common/automations/catalogue/events.ts'
import { isTaskTrigger } from '#common/automations/catalogue/triggers.ts'
import type { AutomationAction, ConditionGroup, ConditionMember } from '#common/automations/model/rule.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { foldLetters } from '#common/core/words.ts'

export const STATUS_FILTERS = [
  'all',
  'active',
  'paused',
  'attention',
  'waiting',
  'healthy',
  'skipped',
  'recently-run',
  'never-run',
] as const
export type StatusFilter = (typeof STATUS_FILTERS)[number]

export const RULE_SORTS = ['recent', 'alpha', 'owner', 'health'] as const
export type RuleSort = (typeof RULE_SORTS)[number]

export type Facet = 'triggers' | 'conditions' | 'actions'
export type FacetKeys = Record<Facet, readonly string[]>

export interface RuleFilters {
  search: string
  status: StatusFilter
  /** E-mail addresses. Empty for all. */
  owner: string
  editor: string
  facets: FacetKeys
  sort: RuleSort
}
export const noFilters: RuleFilters = {
  search: '',
  status: 'all',
  owner: '',
  editor: '',
  facets: { triggers: [], conditions: [], actions: [] },
  sort: 'recent',
}

const groupEvents = {
  progress: [
    'task.status_changed',
    'task.completed',
    'task.priority_changed',
    'task.subtask_completed',
    'task.archived',
    'task.unarchived',
    'task.reopened',
    'task.checklist_completed',
  ],
  ownership: [
    'task.assignee_changed',
    'task.assignee_added',
    'task.assignee_removed',
    'task.moved',
    'task.tag_changed',
    'task.follower_added',
    'task.follower_removed',
  ],
  dates: ['task.overdue', 'task.due_date_reached', 'task.due_date_changed'],
  comments: ['task.comment_created', 'task.comment_mentioned', 'task.checklist_item_completed'],
} as const satisfies Record<string, readonly AutomationEventType[]>

export const RULE_GROUPS = ['attention', 'progress', 'ownership', 'dates', 'comments', 'other'] as const
export type RuleGroup = (typeof RULE_GROUPS)[number]

const groupOfEvent = new Map<string, RuleGroup>(
  Object.entries(groupEvents).flatMap(([group, events]) => events.map(event => [event, group as RuleGroup] as const)),
)

const isUnsettled = (rule: AutomationRuleItem) => ['failed', 'unconfirmed'].includes(ruleRunState(rule))

const needsAttention = (rule: AutomationRuleItem, attention: ReadonlyMap<string, unknown>) =>
  isUnsettled(rule) || rule.approval_status !== 'APPROVED' || attention.has(rule.id)

function hasStatus(rule: AutomationRuleItem, status: StatusFilter, attention: ReadonlyMap<string, unknown>) {
  switch (status) {
    case 'all':
      return true
    case 'active':
      return rule.is_active
    case 'paused':
      return !rule.is_active
    case 'recently-run':
      return !!rule.last_run_at
    case 'never-run':
      return !rule.last_run_at
    case 'attention':
      return needsAttention(rule, attention)
    default:
      return ruleRunState(rule) === status
  }
}

const fieldsIn = (member: ConditionMember): string[] =>
  'conditions' in member ? member.conditions.flatMap(fieldsIn) : [member.field]

function addActions(actions: readonly AutomationAction[], keys: Record<Facet, Set<string>>) {
  for (const { type, params } of actions) {
    keys.actions.add(type)
    const { conditions, then, otherwise } = params as { conditions?: ConditionGroup } & Record<
      string,
      AutomationAction[]
    >
    for (const field of conditions ? fieldsIn(conditions) : []) keys.conditions.add(field)
    for (const path of [then, otherwise]) if (path) addActions(path, keys)
  }
}

/** All that a rule hears, looks at and does, its branches included. */
export function automationRuleInventory({ event, conditions_json, actions_json }: AutomationRuleItem) {
  const keys = {
    triggers: new Set<string>(event ? [event] : []),
    conditions: new Set(conditions_json ? fieldsIn(conditions_json) : []),
    actions: new Set<string>(),
  }
  addActions(actions_json, keys)
  return keys
}

const facets = ['triggers', 'conditions', 'actions'] as const

function fitsFacets(rule: AutomationRuleItem, chosen: FacetKeys) {
  const wanted = facets.filter(facet => chosen[facet].length)
  if (!wanted.length) return true
  const keys = automationRuleInventory(rule)
  return wanted.every(facet => chosen[facet].some(key => keys[facet].has(key)))
}

/** What is found when somebody types "set status": the words as people read them, without the marks that turn their direction. */
const fold = (text: string) => foldLetters(text.replace(/[\u2066-\u2069]/g, ''))

/** The rules that pass all filters. `sentenceOf` says what people read of one, which a search looks through too. */
export function filterRules(
  rules: readonly AutomationRuleItem[],
  { search, status, owner, editor, facets: chosen }: RuleFilters,
  sentenceOf: (rule: AutomationRuleItem) => string,
  attention: ReadonlyMap<string, unknown>,
) {
  const wanted = fold(search.trim())
  return rules.filter(
    rule =>
      hasStatus(rule, status, attention) &&
      (!owner || rule.owner_email === owner) &&
      (!editor || rule.last_edited_by === editor) &&
      fitsFacets(rule, chosen) &&
      (!wanted || fold(rule.name).includes(wanted) || fold(sentenceOf(rule)).includes(wanted)),
  )
}

function sortRules(rules: AutomationRuleItem[], sort: RuleSort) {
  if (sort === 'alpha') return rules.toSorted((one, other) => one.name.localeCompare(other.name))
  if (sort === 'owner') return rules.toSorted((one, other) => one.owner_email.localeCompare(other.owner_email))
  if (sort === 'recent')
    return rules.toSorted((one, other) => (other.last_run_at ?? '').localeCompare(one.last_run_at ?? ''))
  const scores = new Map(rules.map(rule => [rule, ruleHealthScore(rule).score]))
  return rules.toSorted((one, other) => scores.get(other)! - scores.get(one)!)
}

/**
 * Somebody has to look at it: one of its runs is among those that need this, it waits for an approval, or for what can not happen any
 * more (`outdated`).
 */
export const isUrgent = (
  { id, is_active, approval_status }: AutomationRuleItem,
  attention: ReadonlyMap<string, unknown>,
  outdated?: ReadonlySet<string>,
) => is_active && (attention.has(id) || !!outdated?.has(id) || approval_status !== 'APPROVED')

/** Rules in the groups in which people look for them. What needs somebody stands first. */
export function groupRules(
  rules: readonly AutomationRuleItem[],
  sort: RuleSort,
  attention: ReadonlyMap<string, unknown>,
  outdated?: ReadonlySet<string>,
) {
  const groups = new Map<RuleGroup, AutomationRuleItem[]>(RULE_GROUPS.map(group => [group, []]))
  for (const rule of rules) {
    groups
      .get(isUrgent(rule, attention, outdated) ? 'attention' : (groupOfEvent.get(rule.event) ?? 'other'))!
      .push(rule)
  }
  return [...groups].flatMap(([group, found]) => (found.length ? [{ group, rules: sortRules(found, sort) }] : []))
}

/** Under which heading an event counts. Of those that any task can follow, only tasks themselves do. */
function areaOf(event: string) {
  if (isTaskTrigger(event)) return 'tasks'
  const { family, scopes } = eventOf(event) ?? {}
  return scopes?.includes('LIST') ? undefined : family
}
const areas = new Set(automationEvents.map(areaOf))

/** A step counts for its family, and for the app that it needs. */
function areasOf(type: string) {
  const { family, app } = stepOf(type) ?? {}
  return [...new Set([family, app])].filter(area => areas.has(area) && area !== 'tasks')
}

/** For which parts of the product rules are used, the most used first. */
export function countUsage(rules: readonly AutomationRuleItem[]) {
  const counts = new Map<string, number>()
  const add = (area?: string) => area && counts.set(area, (counts.get(area) ?? 0) + 1)
  for (const { event, actions_json } of rules) {
    add(areaOf(event))
    for (const { type } of actions_json) areasOf(type).forEach(add)
  }
  return [...counts].map(([area, count]) => ({ area, count })).toSorted((one, other) => other.count - one.count)
}
