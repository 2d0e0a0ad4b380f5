import { normalizeEmails } from '#common/access/principals.ts'

// Some people want to be asked before they close a task of which they have changed something, but not its status or its
// people.

export const TASK_EDIT_REMINDER_FIELDS = ['status', 'assignees'] as const
export type ReminderField = (typeof TASK_EDIT_REMINDER_FIELDS)[number]

/** What each person sets for themselves. */
export interface TaskEditReminder {
  enabled: boolean
  fields: ReminderField[]
}

export function normalizeEditReminderSetting(stored: unknown): TaskEditReminder {
  const { enabled, fields } = Object(stored) as { enabled?: unknown; fields?: unknown }
  const chosen = Array.isArray(fields) ? fields : ['status']
  return { enabled: enabled === true, fields: TASK_EDIT_REMINDER_FIELDS.filter(field => chosen.includes(field)) }
}

type Task = { id?: string } & Record<string, unknown>

const aliases: Record<string, string> = { name: 'title', assignee_emails: 'assignees', assignee_email: 'assignees' }
/** A patch also holds what the server keeps, or what only goes along. */
const ignored = /^(__.*|is_completed|is_closed|is_called_off|updated_date|record_revision|followers)$/

/** The same for values that look the same to people, such as nothing and an empty text. */
function comparable(value: unknown): unknown {
  if (value === null || value === undefined || value === '') return null
  if (Array.isArray(value)) return value.map(comparable)
  if (typeof value !== 'object') return value
  const entries = Object.entries(value).map(([key, each]) => [key, comparable(each)] as const)
  return Object.fromEntries(
    entries.filter(([, each]) => each !== null).sort(([one], [other]) => (one < other ? -1 : 1)),
  )
}

const valueOf = (task: Task, field: string) =>
  JSON.stringify(
    field === 'assignees' ? normalizeEmails(task.assignee_emails as string[]).toSorted() : comparable(task[field]),
  )

/** Notes what somebody changes of a task while it is open. */
export function createEditReviewTracker() {
  const changed = new Set<string>()
  const saves = new Set<Promise<unknown>>()

  return {
    /** A save has begun. Answers what to call when it has ended, however it did. */
    beginSave() {
      let end!: () => void
      const save = new Promise<void>(resolve => (end = resolve))
      saves.add(save)
      return () => {
        saves.delete(save)
        end()
      }
    },

    /** Also for saves that begin meanwhile. */
    async waitForSaves() {
      while (saves.size) await Promise.all(saves)
    },

    record(before: Task, after: Task, patch: object) {
      if (!before.id || before.id !== after.id) return
      for (const name of Object.keys(patch)) {
        const field = aliases[name] ?? name
        if (!ignored.test(field) && valueOf(before, field) !== valueOf(after, field)) changed.add(field)
      }
    },

    /** What the person wants to be reminded of, and has left as it was. */
    fieldsToReview: ({ enabled, fields }: TaskEditReminder) =>
      enabled && changed.size ? fields.filter(field => !changed.has(field)) : [],
  }
}

/** After so many days without any change, the status of a task may have been forgotten. */
const QUIET_DAYS = 14

interface OwnTask {
  assignee_emails?: readonly string[]
  due_date?: string | null
  updated_date: string
}

/** Whether somebody who wants to be reminded is asked about the status of an unfinished task when they open it. */
export function isStatusDoubtful(task: OwnTask, { enabled, fields }: TaskEditReminder, email: string, today: string) {
  if (!enabled || !fields.includes('status') || !normalizeEmails(task.assignee_emails).includes(email)) return false
  const isOverdue = !!task.due_date && task.due_date.slice(0, 10) < today
  return isOverdue || Date.parse(today) - Date.parse(task.updated_date) > QUIET_DAYS * 86_400_000
}
