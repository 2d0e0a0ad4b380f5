import type { Label } from '#common/automations/catalogue/copy.ts'

const yesNo = ['true', 'false']
const equal = ['is', 'is_not']
const filled = ['is_empty', 'is_not_empty']
const partly = ['contains', 'does_not_contain']
const text = [...partly, 'starts_with', 'ends_with', ...equal, ...filled, 'matches_regex']
const number = [...equal, 'greater_than', 'less_than', 'between']
const day = ['is_today', 'is_tomorrow', 'is_overdue', 'before', 'after', 'between', ...equal, 'is_set', 'is_not_set']
const changed = ['changed_from', 'changed_to']
const id = [...equal, ...filled]
const name = [...equal, ...partly, ...filled]

interface Entry {
  label: Label
  /** The first one is taken when somebody chooses the field. */
  operators: readonly string[]
  /** All that the field can be. */
  values?: readonly string[]
}

/** What conditions can look at, and how. */
export const conditionFieldCatalogue = {
  status: { label: 'Status', operators: [...equal, ...changed, ...filled] },
  priority: { label: 'Priority', operators: [...equal, ...changed, ...filled] },
  assignee: {
    label: 'Assignee',
    operators: ['is_set', 'is_not_set', 'is_me', ...equal, ...partly, ...changed, 'has_any', 'has_none'],
  },
  due_date: { label: 'Due date', operators: day },
  title: { label: 'Title', operators: text },
  description: { label: 'Description', operators: text },
  task_type: {
    label: 'Task type',
    operators: [...equal, ...changed],
    values: ['Task', 'Milestone', 'Bug', 'Request', 'Account', 'Asset', 'Document', 'Form Response', 'Meeting Note'],
  },
  tags: { label: 'Tags', operators: [...partly, ...filled, 'has_any', 'has_none'] },
  list: { label: 'List', operators: [...equal, ...changed, ...filled] },
  space: { label: 'Space', operators: [...equal, ...filled] },
  task_id: { label: 'Task', operators: equal },
  start_date: { label: 'Start date', operators: day },
  current_date: { label: 'Current date', operators: ['is', 'is_not', 'before', 'after', 'between'] },
  creator: { label: 'Creator', operators: [...equal, 'contains', 'is_me'] },
  watchers: { label: 'Watchers', operators: ['has_any', 'has_none', 'is_me', ...equal, ...partly] },
  followers: { label: 'Followers', operators: ['has_any', 'has_none', 'is_me', ...partly] },
  assignee_count: { label: 'Number of assignees', operators: number },
  completion: { label: 'Progress', operators: number },
  estimated_time: { label: 'Estimated time', operators: [...number, ...filled] },
  tracked_time: { label: 'Tracked time', operators: [...number, ...filled] },
  time_in_status: { label: 'Time in status', operators: ['greater_than', 'less_than', 'between', 'is'] },
  age_days: { label: 'Age in days', operators: number },
  subtask_count: { label: 'Number of subtasks', operators: number },
  checklist_count: { label: 'Number of checklists', operators: number },
  custom_field: {
    label: 'Custom field',
    operators: [
      ...equal,
      ...partly,
      'greater_than',
      'less_than',
      'between',
      'before',
      'after',
      ...filled,
      'is_set',
      'is_not_set',
      'matches_regex',
    ],
  },
  calculated_value: { label: 'Calculated value', operators: number },
  archived: { label: 'Is archived', operators: ['is'], values: yesNo },
  is_subtask: { label: 'Is a subtask', operators: ['is'], values: yesNo },
  has_subtasks: { label: 'Has subtasks', operators: ['is'], values: yesNo },
  has_attachments: { label: 'Has attachments', operators: ['is'], values: yesNo },
  reminder_exists: { label: 'Has a reminder', operators: ['is'], values: yesNo },
  is_recurring: { label: 'Repeats', operators: ['is'], values: yesNo },
  current_user_role: { label: 'Role of the current user', operators: [...equal, ...partly] },
  current_user_is_creator: { label: 'Current user is the creator', operators: ['is'], values: yesNo },
  current_user_is_assignee: { label: 'Current user is an assignee', operators: ['is'], values: yesNo },
  workspace: { label: 'Workspace', operators: name },
  channel: { label: 'Channel', operators: name },
  message_id: { label: 'Message', operators: id },
  thread_id: { label: 'Thread', operators: id },
  reaction: { label: 'Reaction', operators: name },
  form: { label: 'Form', operators: name },
  assignment_id: { label: 'Form request', operators: id },
  response_id: { label: 'Form response', operators: id },
  approval_status: { label: 'Approval status', operators: id, values: ['PENDING', 'APPROVED', 'REJECTED'] },
  payment_status: { label: 'Payment status', operators: id },
  amount: { label: 'Amount', operators: ['is', 'greater_than', 'less_than', 'between'] },
  currency: { label: 'Currency', operators: name },
  doc: { label: 'Document', operators: id },
  clip: { label: 'Clip', operators: id },
  member_email: { label: 'Member', operators: [...name, 'is_me'] },
  role: { label: 'Role', operators: id },
  source_type: { label: 'Source', operators: name },
} as const satisfies Record<string, Entry>

export type ConditionField = keyof typeof conditionFieldCatalogue

export interface ConditionFieldEntry extends Entry {
  value: string
}

/** All of them, in the order in which people are offered them. */
export const conditionFields: readonly ConditionFieldEntry[] = Object.entries(conditionFieldCatalogue).map(
  ([value, entry]) => ({ value, ...entry }),
)

/** What is known of a field. Of one that nobody knows, the first is as good as any. */
export const conditionFieldEntry = (field: string) =>
  conditionFields.find(({ value }) => value === field) ?? conditionFields[0]!
