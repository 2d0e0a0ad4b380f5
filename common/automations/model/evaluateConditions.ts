import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import { isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import { matchesPattern } from '#common/automations/model/matchesPattern.ts'
import type { AutomationCondition, ConditionMember } from '#common/automations/model/rule.ts'
import { sameStatus } from '#common/automations/model/sameStatus.ts'
import { addDays } from '#common/core/days.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { foldLetters } from '#common/core/words.ts'
import { parseStoredFieldValue } from '#common/fields/fieldValues.ts'
import { normalizePriorityValue } from '#common/tasks/priorities.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'
import { sameTaskType } from '#common/tasks/types/taskTypes.ts'

type Task = NonNullable<ConditionFacts['task']>
type Value = string | number
/** What a field holds: nothing, one value, the same under several names, or many. */
type Held = Loose | Loose[]
type Loose = Value | null | undefined

const nameOf = (id: string | null | undefined, { names }: ConditionFacts) => (id ? [id, names?.[id]] : [])

const isTrue = (value: unknown) => String(!!value)

const numberOf = (value: Loose) => {
  const text = typeof value === 'string' ? toLatinDigits(value).trim() : value
  return text === '' || text == null ? NaN : Number(text)
}

/** The value of a custom field, whichever kind it is of. */
function customValue({ custom_fields_values = {} }: Task, key: string | null | undefined): Loose[] {
  const value = parseStoredFieldValue(
    key && Object.hasOwn(custom_fields_values, key) ? custom_fields_values[key] : null,
  )
  return [value].flat().map((each: unknown) => {
    if (typeof each === 'boolean') return String(each)
    if (!each || typeof each !== 'object') return each as Loose
    const { amount, email, value, label, name } = each as Record<string, Loose>
    return amount ?? email ?? value ?? label ?? name
  })
}

function calculate(task: Task, { fieldKey, valueFieldKey, calculation }: AutomationCondition) {
  const [one, other] = [fieldKey, valueFieldKey].map(key => numberOf(customValue(task, key)[0])) as [number, number]
  switch (calculation) {
    case 'add':
      return one + other
    case 'subtract':
      return one - other
    case 'multiply':
      return one * other
    case 'divide':
      return other ? one / other : null
    default:
      return null
  }
}

const people = ({ assignee_emails, assignee_email }: Task) => assignee_emails ?? [assignee_email]
const dayMs = 86_400_000

const taskFields: Record<string, (task: Task, facts: ConditionFacts, condition: AutomationCondition) => Held> = {
  status: task => task.status,
  priority: (task, { priorities }) => {
    const value = normalizePriorityValue(task.priority)
    return [value, priorities?.find(priority => priority.value === value)?.name]
  },
  assignee: people,
  due_date: task => task.due_date?.slice(0, 10),
  start_date: task => task.start_date?.slice(0, 10),
  task_type: task => task.task_type || 'task',
  tags: task => uniqueTagNames(task.tags),
  list: (task, facts) => nameOf(task.list_id, facts),
  space: (task, facts) => nameOf(task.space_id, facts),
  task_id: task => task.id,
  watchers: task => task.followers,
  followers: task => task.followers,
  assignee_count: task => people(task).filter(Boolean).length,
  completion: task => task.progress_percent ?? (task.is_completed ? 100 : 0),
  estimated_time: task => task.time_estimate_minutes,
  tracked_time: task => (task.tracked_time_minutes ?? 0) + Math.floor((task.logged_seconds ?? 0) / 60),
  time_in_status: (_, { minutesInStatus }, condition) => minutesInStatus?.[statusKey(condition.statusKey)] ?? 0,
  age_days: (task, { now }) => task.created_date && Math.floor((now.getTime() - Date.parse(task.created_date)) / dayMs),
  subtask_count: task => task.subtask_count ?? 0,
  checklist_count: task => task.action_items?.length ?? 0,
  custom_field: (task, _, { fieldKey, metaKey }) => customValue(task, fieldKey || metaKey),
  calculated_value: (task, _, condition) => calculate(task, condition),
  archived: task => isTrue(task.is_archived),
  is_subtask: task => isTrue(task.parent_task_id),
  has_subtasks: task => isTrue(task.subtask_count),
  has_attachments: task => isTrue(task.attachments?.length),
  reminder_exists: (_, { hasReminder }) => isTrue(hasReminder),
  is_recurring: (_, { isRecurring }) => isTrue(isRecurring),
  current_user_is_creator: (task, { actor }) => isTrue(actor && task.created_by === actor),
  current_user_is_assignee: (task, { actor }) => isTrue(actor && people(task).includes(actor)),
}

const eventFields: Record<string, (facts: ConditionFacts) => Held> = {
  current_date: ({ now, timeZone }) => clockIn(timeZone, now).day,
  current_user_role: ({ actorRole }) => actorRole,
  workspace: facts => nameOf(facts.context.workspace_id, facts),
  channel: facts => nameOf(facts.context.channel_id, facts),
  message_id: ({ context }) => context.message_id,
  thread_id: ({ context }) => context.thread_id,
  reaction: ({ context }) => context.reaction,
  form: facts => nameOf(facts.context.form_id, facts),
  assignment_id: ({ context }) => context.assignment_id,
  response_id: ({ context }) => context.response_id,
  approval_status: ({ context }) => context.approval_status,
  payment_status: ({ context }) => context.payment_status,
  amount: ({ context }) => (context.amount == null || context.amount === '' ? null : numberOf(context.amount)),
  currency: ({ context }) => context.currency,
  doc: ({ context }) => context.doc_id,
  clip: ({ context }) => [context.clip_id, context.recording_id],
  member_email: ({ context }) => context.member_email ?? context.assignee_email,
  role: facts => nameOf(facts.context.role_id, facts),
  source_type: ({ context }) => context.source_type,
}

/** What tasks and other things both have. */
const sharedFields: Record<string, { task: (task: Task) => Held; event: (facts: ConditionFacts) => Held }> = {
  title: { task: task => task.title, event: ({ context }) => context.title },
  description: { task: task => task.description, event: ({ context }) => context.description },
  creator: { task: task => task.created_by, event: ({ context }) => context.created_by },
}

/** Undefined: there is no task, so that nothing can be said of it. */
function read(condition: AutomationCondition, facts: ConditionFacts): Value[] | undefined {
  const { field } = condition
  const { task, context } = facts
  const own = (fields: object) => Object.hasOwn(fields, field)
  let held: Held
  if (own(eventFields)) held = eventFields[field]!(facts)
  else if (own(sharedFields)) {
    const isOfTask = !!task && (!!context.task_id || !context.title)
    held = isOfTask ? sharedFields[field]!.task(task) : sharedFields[field]!.event(facts)
  } else if (task && own(taskFields)) held = taskFields[field]!(task, facts, condition)
  else return
  return [held]
    .flat()
    .filter((value): value is Value => (typeof value === 'string' && !!value.trim()) || Number.isFinite(value))
}

/** What the history of a task calls these. */
const changedFields: Record<string, keyof Task> = {
  status: 'status',
  priority: 'priority',
  assignee: 'assignee_emails',
  task_type: 'task_type',
  list: 'list_id',
}

const fold = (value: Loose) => foldLetters(String(value ?? '')).trim()

function isSame(field: string, held: Value, wanted: Loose, { statuses }: ConditionFacts) {
  if (field === 'status') return sameStatus(held, wanted, statuses)
  if (field === 'task_type') return sameTaskType(String(held), String(wanted ?? ''))
  if (typeof held === 'number') return held === numberOf(wanted)
  return fold(held) === fold(wanted)
}

/** Part of a text, or one of many. An address or a tag is never meant by a part of another. */
function contains(field: string, held: Value, wanted: Loose) {
  const [text, part] = [fold(held), fold(wanted)]
  return !!part && (field === 'tags' || part.includes('@') ? text === part : text.includes(part))
}

/** Below zero: the first is less, or earlier. What can't be compared is neither. */
function compare(one: Loose, other: Loose) {
  const [day, otherDay] = [one, other].map(value => /^\d{4}-\d\d-\d\d/.exec(toLatinDigits(String(value ?? '')))?.[0])
  if (day && otherDay) return day < otherDay ? -1 : Number(day > otherDay)
  return numberOf(one) - numberOf(other)
}

function holds(condition: AutomationCondition, facts: ConditionFacts): boolean {
  const { field, op, value, secondaryValue } = condition
  const held = read(condition, facts)
  if (!held) return false
  const other = field === 'custom_field' && condition.valueSource === 'field' && facts.task
  const wanted = other ? customValue(other, condition.valueFieldKey) : [value]
  const some = (test: (held: Value, wanted: Loose) => boolean) =>
    held.some(each => wanted.some(other => test(each, other)))
  const today = () => clockIn(facts.timeZone, facts.now).day

  switch (op) {
    case 'is':
      return some((each, other) => isSame(field, each, other, facts))
    case 'is_not':
      return !some((each, other) => isSame(field, each, other, facts))
    case 'contains':
      return some((each, other) => contains(field, each, other))
    case 'does_not_contain':
      return !some((each, other) => contains(field, each, other))
    case 'starts_with':
      return some((each, other) => !!fold(other) && fold(each).startsWith(fold(other)))
    case 'ends_with':
      return some((each, other) => !!fold(other) && fold(each).endsWith(fold(other)))
    case 'matches_regex':
      return held.some(each => matchesPattern(String(each), String(value ?? '')))
    case 'greater_than':
    case 'after':
      return some((each, other) => compare(each, other) > 0)
    case 'less_than':
    case 'before':
      return some((each, other) => compare(each, other) < 0)
    case 'between':
      return held.some(each => compare(each, value) >= 0 && compare(each, secondaryValue) <= 0)
    case 'is_today':
      return held.includes(today())
    case 'is_tomorrow':
      return held.includes(addDays(today(), 1))
    case 'is_overdue':
      return !facts.task?.is_completed && !facts.task?.is_closed && held.some(each => compare(each, today()) < 0)
    case 'is_me':
      return held.some(each => fold(each) === fold(facts.me))
    case 'is_set':
    case 'is_not_empty':
    case 'has_any':
      return held.length > 0
    case 'is_not_set':
    case 'is_empty':
    case 'has_none':
      return !held.length
    case 'changed_from':
    case 'changed_to': {
      const name = changedFields[field]
      const change = name && (facts.changed as Record<string, { from: unknown; to: unknown }> | undefined)?.[name]
      if (!change) return false
      const task = { ...facts.task, [name]: op === 'changed_from' ? change.from : change.to }
      return holds({ ...condition, op: 'is' }, { ...facts, task })
    }
    default:
      return false
  }
}

/** Whether what has happened meets the conditions of a rule or a branch. Without any it always does. */
export function evaluateConditions(conditions: ConditionMember | null | undefined, facts: ConditionFacts): boolean {
  if (!conditions) return true
  if (!isConditionGroup(conditions)) return holds(conditions, facts)
  const { operator, conditions: members } = conditions
  if (!members.length) return true
  if (operator === 'OR') return members.some(each => evaluateConditions(each, facts))
  const all = members.every(each => evaluateConditions(each, facts))
  return operator === 'NOT' ? !all : all
}
