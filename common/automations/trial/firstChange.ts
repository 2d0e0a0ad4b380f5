import { stepOf } from '#common/automations/catalogue/actions.ts'
import type { TaskTrial } from '#common/automations/catalogue/featureRules.ts'
import { automationOptionErrors } from '#common/automations/model/optionErrors.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { ChangeLabel, SampleChange, SampleTaskFields } from '#common/automations/trial/functions.ts'

const labels: { [Field in keyof SampleTaskFields]?: ChangeLabel } = {
  title: 'Task name',
  task_type: 'Task type',
  status: 'Status',
  priority: 'Priority',
  progress_percent: 'Progress',
  time_estimate_minutes: 'Time estimate (minutes)',
  due_date: 'Due date',
  start_date: 'Start date',
  assignee_emails: 'Assignee',
  followers: 'Followers',
  tags: 'Tags',
  custom_fields_values: 'Custom field',
}

/** What a step would make of a task. Nothing for those that reach beyond it, or need to be counted out by the server. */
export function firstChange({ type, params }: AutomationAction, around: TaskTrial): SampleChange | undefined {
  if (params.taskTarget && params.taskTarget !== 'current') return
  const change = stepOf(type)?.change?.(params, around)
  const label = change && labels[change.field]
  if (!label) return
  const { field, value } = change
  const [error] = automationOptionErrors(type, params)
  const before = around.task[field]
  // Of the custom fields, a step changes one.
  const [own] = field === 'custom_fields_values' ? Object.entries(value as object) : []
  const [previousValue, nextValue] = own ? [Object(before)[own[0]] as unknown, own[1] as unknown] : [before, value]
  return { label, previousValue, nextValue, ...(error && { error }) }
}
