import { isRecord } from '#common/core/isRecord.ts'
import type { Records } from '#common/core/records.ts'
import {
  taskAttachmentChangeCopy,
  taskCollectionChangeCopy,
  taskContentChangeCopy,
} from '#common/core/text/activity/taskChanges.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { sayDuration } from '#common/core/text/durations.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import { changedCustomFields, customFieldText } from '#common/fields/customFieldText.ts'
import { locationText } from '#common/maps/locationText.ts'
import { textIn } from '#common/tasks/activity/copy.ts'
import { describeTaskPriority, type TaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'

interface Around {
  language: Language
  /** Those that the task can have. */
  statuses: readonly StatusRecord[]
  /** By e-mail. */
  nameOf: (email: string) => string
  /** By the id of the list. */
  listNameOf?: (id: string) => string | undefined
  typeNameOf?: (type: string) => string
  /** By its id. */
  sprintNameOf?: (id: string) => string | undefined
  /** Among which the task chooses. */
  priorities?: readonly TaskPriority[]
  /** The task's custom fields. */
  customFields?: readonly CustomField[]
}

type FieldName = Parameters<ReturnType<typeof textIn>>[0]

const fieldNames: { [field: string]: FieldName | undefined } = {
  title: 'title',
  status: 'status',
  priority: 'priority',
  start_date: 'start date',
  due_date: 'due date',
  end_date: 'end date',
  time_estimate_minutes: 'time estimate',
  tracked_time_minutes: 'tracked time',
  location: 'location',
  progress_percent: 'progress',
  task_type: 'task type',
  sprint_id: 'sprint',
  story_points: 'story points',
  calendar_start_at: 'time in the calendar',
}

export function activityFieldLabel(field: string, language: Language) {
  const name = fieldNames[field]
  return name ? textIn(language)(name as 'title') : field.replaceAll('_', ' ')
}

/** Whatever a field may hold, as people read it. */
export function formatActivityValue(value: unknown, language: Language): string {
  const t = textIn(language)
  const format = (inner: unknown) => formatActivityValue(inner, language)
  if (value === null || value === undefined || value === '') return t('none')
  if (typeof value === 'boolean') return value ? t('yes') : t('no')
  if (Array.isArray(value)) return value.map(format).join(t(', ')) || t('none')
  if (!isRecord(value)) return String(value as string | number)
  const label = value.text ?? value.title ?? value.name ?? value.file_name
  if (label) {
    const isDone = value.completed ?? value.done ?? value.is_completed
    const state = typeof isDone === 'boolean' ? ` (${isDone ? t('completed') : t('open')})` : ''
    return String(label as string | number) + state + (Array.isArray(value.items) ? `: ${format(value.items)}` : '')
  }
  const parts = Object.entries(value).map(([key, inner]) => `${activityFieldLabel(key, language)}: ${format(inner)}`)
  return parts.join(language === 'fa' ? '؛ ' : '; ') || t('none')
}

/** What somebody did to a task, in words that follow their name: "changed the status from To Do to Done". */
export function describeChange({ action, field, from, to }: Records['ActivityLog'], around: Around): string {
  const { language, statuses, nameOf, listNameOf } = around
  const t = textIn(language)
  if (action === 'task.created') return t('created this task')
  const told =
    taskCollectionChangeCopy(field, from, to, { language, resolveName: nameOf }) ||
    (field !== 'custom_fields_values' && taskContentChangeCopy(field, to, language))
  if (told) return told

  switch (field) {
    case 'attachments':
      return taskAttachmentChangeCopy(from, to, language)
    case 'list_id': {
      const list = typeof to === 'string' && listNameOf?.(to)
      return list ? t('moved this task to {0}', list) : t('moved this task')
    }
    case 'parent_task_id':
      return to ? t('made this a subtask') : t('made this a task of its own')
    case 'sprint_id': {
      if (!to) return t('moved this task to the backlog')
      const sprint = typeof to === 'string' && around.sprintNameOf?.(to)
      if (sprint) return t('planned this task for {0}', sprint)
      return from ? t('moved this task to another sprint') : t('planned this task for a sprint')
    }
    case 'sprint_backlog':
      return to ? t('moved this task to the backlog') : t('planned this task for a sprint')
    case 'sent_to':
      return t('sent this task to {0}', String(to))
    case 'is_archived':
      return to ? t('archived this task') : t('took this task out of the archive')
    case 'is_private':
      return to ? t('made this task private') : t('made this task visible to everyone in its list')
    case 'member_emails':
    case 'allowed_user_emails': {
      const [had, has] = [from, to].map(value => (Array.isArray(value) ? value.map(String) : []))
      const names = (emails: string[]) => emails.map(nameOf).join(t(', '))
      const added = has!.filter(email => !had!.includes(email))
      if (added.length) return t('shared this task with {0}', names(added))
      return t('stopped sharing this task with {0}', names(had!.filter(email => !has!.includes(email))))
    }
  }

  if (field === 'custom_fields_values') {
    const changed = changedCustomFields(around.customFields ?? [], from, to).map(({ field, from, to }) => {
      const show = (value: unknown) => customFieldText(field, value, language, nameOf)
      return sayChange(field.name, show(from), show(to), language)
    })
    return changed.join(language === 'fa' ? '؛ ' : '; ') || taskContentChangeCopy(field, to, language)
  }

  const show = (value: unknown) => {
    if (isMissing(value)) return ''
    if (field === 'status')
      return localizedStatusLabel(findStatusOption(statuses, { status: value }) ?? String(value), language)
    if (field === 'priority') return describeTaskPriority(value, language, around.priorities).label
    if (field.endsWith('_date') && typeof value === 'string') return formatDate(value, language)
    if (field === 'calendar_start_at')
      return formatDate(String(value), language, { dateStyle: 'medium', timeStyle: 'short' })
    if (field === 'task_type') return around.typeNameOf?.(String(value)) ?? String(value)
    if (field === 'progress_percent') return formatNumber(Number(value) / 100, language, { style: 'percent' })
    if (field.endsWith('_minutes')) return sayDuration(Number(value), language)
    if (field === 'location') return locationText(value)
    return formatActivityValue(value, language)
  }
  return sayChange(activityFieldLabel(field, language), show(from), show(to), language)
}

const isMissing = (value: unknown) =>
  value === null || value === undefined || value === '' || (Array.isArray(value) && !value.length)

function sayChange(name: string, from: string, to: string, language: Language) {
  const t = textIn(language)
  if (!to) return t('cleared the {0}', name)
  return from ? t('changed the {0} from {1} to {2}', name, from, to) : t('set the {0} to {1}', name, to)
}
