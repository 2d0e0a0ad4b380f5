import { actionEntries, type ActionFamily } from '#common/automations/catalogue/actions.ts'
import { conditionFieldCatalogue } from '#common/automations/catalogue/conditionFields.ts'
import { type Label, textIn } from '#common/automations/catalogue/copy.ts'
import { eventLabels, type EventFamily } from '#common/automations/catalogue/events.ts'
import type { CreationSource } from '#common/automations/model/event.ts'
import type { Language } from '#common/core/text/language.ts'
import { taskTypeLabel } from '#common/tasks/types/taskTypes.ts'

const labelsOf = (entries: Readonly<Record<string, { label: Label }>>) =>
  Object.entries(entries).map(([key, { label }]) => [key, label] as const)

const operators: Readonly<Record<string, Label>> = {
  is: 'is',
  is_not: 'is not',
  changed_from: 'changed from',
  changed_to: 'changed to',
  contains: 'contains',
  does_not_contain: 'does not contain',
  starts_with: 'starts with',
  ends_with: 'ends with',
  matches_regex: 'matches the pattern',
  greater_than: 'is more than',
  less_than: 'is less than',
  between: 'is between',
  before: 'is before',
  after: 'is after',
  is_today: 'is today',
  is_tomorrow: 'is tomorrow',
  is_overdue: 'is overdue',
  is_set: 'is set',
  is_not_set: 'is not set',
  is_empty: 'is empty',
  is_not_empty: 'is not empty',
  is_me: 'is me',
  has_any: 'has people',
  has_none: 'has no people',
}

const tokens: ReadonlyMap<string, Label> = new Map([
  ...Object.entries(operators),
  ...Object.entries(eventLabels),
  ...labelsOf(actionEntries),
  ...labelsOf(conditionFieldCatalogue),
])

/** How people call an event, a step, a field of a condition or a comparison. */
export function automationTokenLabel(key: string, language: Language, fallback?: string) {
  const label = tokens.get(key)
  return label ? textIn(language)(label) : (fallback ?? key)
}

const families: Readonly<Record<EventFamily | ActionFamily, Label>> = {
  tasks: 'Tasks',
  assignment: 'People',
  dates: 'Dates',
  comments: 'Comments',
  checklists: 'Checklists',
  signals: 'On request',
  chat: 'Chat',
  forms: 'Forms',
  docs: 'Documents',
  members: 'Members',
  clips: 'Clips',
  vault: 'Vault',
  rollcall: 'Attendance',
  notify: 'Notify',
  update: 'Change',
  create: 'Create',
  move: 'Move',
  timing: 'Wait',
  logic: 'Decide',
  services: 'Other services',
}

export const familyLabel = (family: EventFamily | ActionFamily | (string & {}), language: Language) =>
  Object.hasOwn(families, family) ? textIn(language)(families[family as EventFamily]) : family

const values: Readonly<Record<string, Label>> = {
  true: 'Yes',
  false: 'No',
  empty: 'Empty',
  set: 'Set',
  today: 'Today',
  tomorrow: 'Tomorrow',
  overdue: 'Overdue',
  PENDING: 'Pending',
  APPROVED: 'Approved',
  REJECTED: 'Rejected',
}

/** How people call a value that a field has by itself. What they have named themselves stays as it is. */
export const automationValueLabel = (value: string, language: Language) =>
  Object.hasOwn(values, value) ? textIn(language)(values[value]!) : value && taskTypeLabel(value, language, [])

const sources: Readonly<Record<CreationSource, Label>> = {
  user: 'A person',
  automation: 'An automation',
  form: 'A form',
  api: 'Another program',
}

export const creationSourceLabel = (source: string, language: Language) =>
  Object.hasOwn(sources, source) ? textIn(language)(sources[source as CreationSource]) : source
