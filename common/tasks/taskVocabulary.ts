import { type Status, statusGroupOf } from '#common/tasks/statusVocabulary.ts'

const COMPLETION_WORDS = ['complete', 'completed', 'closed', 'done', 'finished', 'resolved']

interface Flags {
  completed?: unknown
  complete?: unknown
  is_complete?: unknown
  is_completed?: unknown
}
const isFlagged = ({ completed, complete, is_complete, is_completed }: Flags) =>
  [completed, complete, is_complete, is_completed].includes(true)

/** Whether nothing is left to do. The task itself says so, or else its status. */
export function taskIsComplete(task: Flags, status?: Status, key = '') {
  if (isFlagged(task)) return true
  const group = statusGroupOf(status)
  if (group) return group === 'done' || group === 'closed'
  const record = status && typeof status === 'object' ? status : {}
  return isFlagged(record) || Number(record.progress) >= 100 || COMPLETION_WORDS.includes(key)
}

export type DueBucket = 'overdue' | 'today' | 'next' | 'unscheduled'

interface Due {
  due_date?: string | null
  dueDate?: string | null
}

/** The day on which a task is due, such as "2024-05-01", or "". A day stays the same in every time zone. */
export function taskDueDateKey({ due_date, dueDate }: Due, toDayKey: (date: Date) => string) {
  const due = (due_date || dueDate || '').trim()
  const day = /^\d{4}-\d\d-\d\d(?=$|T|\s)/.exec(due)?.[0]
  const date = new Date(due)
  return day ?? (Number.isNaN(date.getTime()) ? '' : toDayKey(date))
}

export function taskDueBucket(task: Due, today: string, toDayKey: (date: Date) => string): DueBucket {
  const due = taskDueDateKey(task, toDayKey)
  if (!due) return 'unscheduled'
  return due < today ? 'overdue' : due === today ? 'today' : 'next'
}
