import { normalizeEmails } from '#common/access/principals.ts'
import { automationTaskChange } from '#common/automations/model/actionRules.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { ChangeLabel, SampleChange, SampleTaskFields } from '#common/automations/trial/functions.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

interface Surroundings {
  today: Day
  /** As whom the rule runs. */
  me: string
  /** Who tries it, and so causes the event. */
  actor: string
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** What a step would make of a task. Nothing for those that reach beyond it, or need to be counted out by the server. */
export function firstChange(
  { type, params }: AutomationAction,
  task: SampleTaskFields,
  { today, me, actor }: Surroundings,
): SampleChange | undefined {
  if (params.taskTarget && params.taskTarget !== 'current') return
  const known = automationTaskChange(type, params)
  if (known) {
    const { field, label, value: nextValue, error } = known
    return {
      label: label as ChangeLabel,
      previousValue: task[field as keyof SampleTaskFields],
      nextValue,
      ...(error && { error }),
    }
  }

  const change = (label: ChangeLabel, previousValue: unknown, nextValue: unknown) => ({
    label,
    previousValue,
    nextValue,
  })
  const due = (day: Day | null) => change('Due date', task.due_date, day)
  const start = (day: Day | null) => change('Start date', task.start_date, day)
  const [assignees, followers] = [normalizeEmails(task.assignee_emails), normalizeEmails(task.followers)]
  const assign = (emails: readonly unknown[]) => change('Assignee', assignees, normalizeEmails(emails as string[]))
  const follow = (emails: readonly unknown[]) => change('Followers', followers, normalizeEmails(emails as string[]))
  const tags = uniqueTagNames(task.tags)
  const tag = (next: unknown[]) => change('Tags', tags, uniqueTagNames(next))
  const { email } = params
  const days = Number(params.days ?? 1)
  const lines = textOf(params.tagsText).split('\n')
  switch (type) {
    case 'set_status':
      return change('Status', task.status, params.status)
    case 'set_priority':
      return change('Priority', task.priority, params.priority)
    case 'set_progress':
      return change('Progress', task.progress_percent, params.progress)
    case 'set_due_date_today':
      return due(today)
    case 'set_due_date_tomorrow_8':
      return due(addDays(today, 1))
    case 'set_due_date_in_days':
      return due(addDays(today, days))
    case 'clear_due_date':
      return due(null)
    case 'set_start_date_today':
      return start(today)
    case 'set_start_date_in_days':
      return start(addDays(today, days))
    case 'clear_start_date':
      return start(null)
    case 'set_date_relative': {
      if (params.businessDays || params.source === 'custom_field' || params.target === 'custom_field') return
      const from =
        params.source === 'due_date' ? task.due_date : params.source === 'start_date' ? task.start_date : today
      const day = from ? addDays(from.slice(0, 10), days) : null
      return params.target === 'start_date' ? start(day) : due(day)
    }
    case 'assign_to_email':
      return assign([email])
    case 'assign_to_creator':
      return assign([task.created_by])
    case 'assign_to_me':
      return assign([me])
    case 'add_assignee':
      return assign([...assignees, email])
    case 'remove_assignee':
      return assign(assignees.filter(each => each !== email))
    case 'clear_assignee':
      return assign([])
    case 'assign_round_robin':
      return assign([(params.emails as string[] | undefined)?.[0]])
    case 'assign_people': {
      const sources: Record<string, readonly unknown[] | undefined> = {
        selected: params.emails as string[] | undefined,
        creator: [task.created_by],
        followers,
        actor: [actor],
        initiator: [actor],
      }
      const people = normalizeEmails(sources[textOf(params.source) || 'selected'] as string[])
      if (params.operation === 'add') return assign([...assignees, ...people])
      return assign(params.operation === 'remove' ? assignees.filter(each => !people.includes(each)) : people)
    }
    case 'add_follower_email':
      return follow([...followers, email])
    case 'remove_follower_email':
      return follow(followers.filter(each => each !== email))
    case 'follow_task':
      return follow([...followers, me])
    case 'add_tag':
      return tag([...tags, params.tag])
    case 'add_multiple_tags':
      return tag([...tags, ...lines])
    case 'remove_tag':
      return tag(tags.filter(each => each !== params.tag))
    case 'remove_multiple_tags':
      return tag(tags.filter(each => !lines.includes(each)))
    case 'update_custom_field': {
      const { custom_fields_values: values = {} } = task
      const next = params.valueSource === 'field' ? values[textOf(params.valueFieldKey)] : params.value
      return change('Custom field', values[textOf(params.fieldKey)], next)
    }
    default:
  }
}
