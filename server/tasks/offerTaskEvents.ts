import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { CreationSource } from '#common/automations/model/event.ts'
import type { Cause, Changed } from '#common/core/history.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isSame } from '#common/tasks/mergeTaskEdit.ts'
import { offerEvent } from '#server/automations/shared/events.ts'
import { taskContext } from '#server/automations/shared/taskContext.ts'

type Change = Changed<'Task'>

/** What follows from other things, and what nobody does to a task by hand. */
const silent = new Set<string>([
  'comment_count',
  'latest_comment',
  'subtask_count',
  'completed_subtask_count',
  'completed_at',
  'reopened',
  'logged_seconds',
  'last_logged_at',
  'blocker_count',
  'original_due_date',
  'original_estimate_minutes',
  'is_on_map',
  'is_called_off',
  'backlog_order',
  'sprint_date_defaults',
  'sprint_date_warning',
] satisfies (keyof RecordOf<'Task'>)[])

/** Those who stand in one list and not in the other. */
const missing = (list: readonly unknown[] | null | undefined, from: readonly unknown[] | null | undefined) =>
  (list ?? []).some(each => !from?.some(other => isSame(each, other)))

const itemsOf = (lists: Change['action_items'], side: 'from' | 'to') => lists?.[side] ?? []

function isItemDone({ action_items }: Change) {
  const before = itemsOf(action_items, 'from').flatMap(({ items }) => items)
  const after = itemsOf(action_items, 'to').flatMap(({ items }) => items)
  return after.some(({ id, done }) => done && !before.some(each => each.id === id && each.done))
}

function isListDone({ action_items }: Change) {
  const isDone = ({ items }: { items: { done: boolean }[] }) => items.length > 0 && items.every(({ done }) => done)
  const before = itemsOf(action_items, 'from')
  return itemsOf(action_items, 'to').some(
    list => isDone(list) && !before.some(each => each.id === list.id && isDone(each)),
  )
}

const isNewList = ({ action_items }: Change) =>
  itemsOf(action_items, 'to').some(({ id }) => !itemsOf(action_items, 'from').some(each => each.id === id))

/** Which event a change of a task is. */
const events: { [Event in AutomationEventType]?: (changed: Change) => unknown } = {
  'task.updated': changed => Object.keys(changed).some(field => !silent.has(field)),
  'task.status_changed': ({ status }) => status,
  'task.priority_changed': ({ priority }) => priority,
  'task.type_changed': ({ task_type }) => task_type,
  'task.custom_field_changed': ({ custom_fields_values }) => custom_fields_values,
  'task.tag_changed': ({ tags }) => tags,
  'task.moved': ({ list_id }) => list_id,
  'task.completed': ({ is_completed }) => is_completed?.to,
  'task.subtask_completed': ({ is_completed }) => is_completed?.to,
  'task.reopened': ({ is_completed }) => is_completed && !is_completed.to,
  'task.archived': ({ is_archived }) => is_archived?.to,
  'task.unarchived': ({ is_archived }) => is_archived?.from && !is_archived.to,
  'task.assignee_changed': ({ assignee_emails }) => assignee_emails,
  'task.assignee_added': ({ assignee_emails: people }) => people && missing(people.to, people.from),
  'task.assignee_removed': ({ assignee_emails: people }) => people && missing(people.from, people.to),
  'task.follower_added': ({ followers }) => followers && missing(followers.to, followers.from),
  'task.follower_removed': ({ followers }) => followers && missing(followers.from, followers.to),
  'task.due_date_changed': ({ due_date }) => due_date,
  'task.start_date_changed': ({ start_date }) => start_date,
  'task.checklist_created': changed => changed.action_items && isNewList(changed),
  'task.checklist_item_completed': changed => changed.action_items && isItemDone(changed),
  'task.checklist_completed': changed => changed.action_items && isListDone(changed),
}
const entries = Object.entries(events) as [AutomationEventType, (changed: Change) => unknown][]
const ofNew: AutomationEventType[] = ['task.created', 'task.subtask_created']

/** Of what lies in a task, the task hears. */
const ofSubtasks: AutomationEventType[] = ['task.subtask_created', 'task.subtask_completed']
/** With a task goes all that lies in it, which is news of that one alone. */
const ofWhole: AutomationEventType[] = ['task.moved', 'task.archived']

/** How a new task came about, if no person has simply made it. */
function sourcesOf({ source_form_id }: RecordOf<'Task'>, cause: Cause | undefined) {
  const sources: CreationSource[] = []
  if (source_form_id) sources.push('form')
  if (cause?.rules?.length) sources.push('automation')
  if (cause?.isProgram) sources.push('api')
  return sources.length ? sources : undefined
}

/** Lets rules hear what becomes of tasks. */
export const offerTaskEvents = () =>
  offerEvent({
    of: 'Task',
    types: [...ofNew, ...entries.map(([type]) => type)],
    find({ action, changed }) {
      if (action === 'created') return ofNew
      return action === 'updated' ? entries.flatMap(([type, isOne]) => (isOne(changed) ? type : [])) : []
    },
    async read({ id, changed }, inside, type, cause) {
      const read = async (id: string | null | undefined) =>
        id ? (await inside.list('Task', { query: { id } }))[0] : undefined
      const task = await read(id)
      if (!task) return
      if (ofSubtasks.includes(type)) {
        const parent = await read(task.parent_task_id)
        return parent && { about: { kind: 'Task', id: parent.id }, context: taskContext(parent) }
      }
      if (ofWhole.includes(type) && task.parent_task_id) return
      const sources = type === 'task.created' ? sourcesOf(task, cause) : undefined
      return { about: { kind: 'Task', id }, context: taskContext(task), changed, sources }
    },
  })
